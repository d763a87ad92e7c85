using Veyra.Config;

namespace Veyra.Play.Start;

/// <summary>Finds the texts and pictures that loading screens show about the match that was found, or that the player has chosen.</summary>
static class ChosenDungeon
{
    internal static CopyLoading? Row => ConfigLoader.CopyLoadingMap.GetValueOrDefault(
        StoreManager.MatchInfo.Data.DungeonId is > 0 and var found ? found : TouchGoldManager.ChooseDungeonId);
}
