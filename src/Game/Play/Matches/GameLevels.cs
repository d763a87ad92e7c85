using Veyra.Config;
using static Veyra.Config.ConfigEnum;

namespace Veyra.Play.Matches;

/// <summary>Difficulty levels of matches: their names, and the matches at each entrance.</summary>
static class GameLevels
{
    internal static (string Name, Color Color) Of(GameLevel level) => level switch
    {
        GameLevel.Easy => ("#简单", ColorEx.FromHex("#47CA8D")), GameLevel.Medium => ("#困难", ColorEx.FromHex("#FFA73F")),
        _ => ("#极限", ColorEx.FromHex("#D02323")),
    };

    /// <summary>Whether a match is a loot run. All others are races and deliveries.</summary>
    internal static bool IsLootRun(int dungeon) => ConfigLoader.DungeonMap.GetValueOrDefault(dungeon)?.playeType == PlayType.TreasureHunt;

    /// <summary>Returns the match at an entrance for a level; 0 if there is none.</summary>
    internal static int In(DungeonEntrance entrance, GameLevel level) =>
        level switch { GameLevel.Easy => entrance.easy, GameLevel.Medium => entrance.medium, _ => entrance.hard };

    /// <summary>Returns the entrance and the level of a match.</summary>
    internal static (int Entrance, GameLevel Level) Find(int dungeon)
    {
        foreach (var row in ConfigLoader.DungeonEntranceMap.Values)
            foreach (var level in Enum.GetValues<GameLevel>())
                if (In(row, level) == dungeon)
                    return (row.id, level);
        return (ConfigLoader.DungeonEntranceMap.Keys.FirstOrDefault(), GameLevel.Easy);
    }
}
