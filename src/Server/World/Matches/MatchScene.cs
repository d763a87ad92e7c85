using Veyra.Protocol;
using Veyra.Server.Accounts;

namespace Veyra.Server.World;

/// Where a match is played. Whoever loses his connection has some minutes to come back.
abstract class MatchScene(Universe universe, SceneKey key, Match match) : Scene(universe, key, SceneTypeEnumProto.Dungeon)
{
    internal const double LongestAway = 5 * 60;

    internal Match Match => match;

    /// <summary>It ends at once when nobody belongs to the match any more.</summary>
    protected override double Patience => match.People.Any() ? LongestAway : 0;

    internal override bool Admits(Role role) => match.Camps.Exists(camp => Array.Exists(camp, member => member.RoleId == role.Id));

    internal override SceneTypeProto Type => new()
    {
        SceneType = Kind, DungeonInfo = new DungeonBaseProto { DungeonId = match.Game.id, MatchServer = 1, RoomId = match.Number },
    };
}
