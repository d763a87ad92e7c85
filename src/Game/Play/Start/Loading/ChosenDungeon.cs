using Veyra.Config;

namespace Veyra.Play.Start;

/// What the loading screens say of the dungeon that the player goes to.
static class ChosenDungeon
{
    internal static CopyLoading? Row => ConfigLoader.CopyLoadingMap.GetValueOrDefault(TouchGoldManager.ChooseDungeonId);
}
