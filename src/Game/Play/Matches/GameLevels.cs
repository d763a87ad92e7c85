using Veyra.Config;
using static Veyra.Config.ConfigEnum;

namespace Veyra.Play.Matches;

/// The three levels of a game, as screens name them.
static class GameLevels
{
    internal static (string Name, Color Color) Of(GameLevel level) => level switch
    {
        GameLevel.Easy => ("#简单", ColorEx.FromHex("#47CA8D")), GameLevel.Medium => ("#困难", ColorEx.FromHex("#FFA73F")),
        _ => ("#极限", ColorEx.FromHex("#D02323")),
    };

    /// All else is driven.
    internal static bool IsLootRun(int dungeon) => ConfigLoader.DungeonMap.GetValueOrDefault(dungeon)?.playeType == PlayType.TreasureHunt;

    /// 0 when it isn't played like that there.
    internal static int In(DungeonEntrance entrance, GameLevel level) =>
        level switch { GameLevel.Easy => entrance.easy, GameLevel.Medium => entrance.medium, _ => entrance.hard };

    /// The door and the level that lead to a game.
    internal static (int Entrance, GameLevel Level) Find(int dungeon)
    {
        foreach (var row in ConfigLoader.DungeonEntranceMap.Values)
            foreach (var level in Enum.GetValues<GameLevel>())
                if (In(row, level) == dungeon)
                    return (row.id, level);
        return (ConfigLoader.DungeonEntranceMap.Keys.FirstOrDefault(), GameLevel.Easy);
    }
}
