using Veyra.Config;

namespace Veyra.Play.Start;

/// What the loading screens say of the dungeon that the player goes to.
[StandIn("loot runs, which the leader of a team chooses")]
static class ChosenDungeon
{
    internal static CopyLoading? Row => ConfigLoader.CopyLoadingMap.GetValueOrDefault(PlayerPrefsUtil.GetIntValue("LastDungeonId", 1));
}
