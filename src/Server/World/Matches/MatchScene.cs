using Veyra.Protocol;

namespace Veyra.Server.World;

/// Where a match is played. Whoever loses his connection has some minutes to come back.
abstract class MatchScene(Universe universe, SceneKey key, Match match) : Scene(universe, key, SceneTypeEnumProto.Dungeon)
{
    internal const double LongestAway = 5 * 60;

    internal Match Match => match;

    protected override double Patience => LongestAway;

    internal override SceneTypeProto Type => new()
    {
        SceneType = Kind, DungeonInfo = new DungeonBaseProto { DungeonId = match.Game.id, MatchServer = 1, RoomId = match.Number },
    };
}
