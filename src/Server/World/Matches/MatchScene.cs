using Veyra.Protocol;
using Veyra.Server.Accounts;

namespace Veyra.Server.World;

/// <summary>Base class for scenes in which a match is played. Players who lose their connection can return for some minutes.</summary>
abstract class MatchScene(Universe universe, SceneKey key, Match match) : Scene(universe, key, SceneTypeEnumProto.Dungeon)
{
    /// <summary>Seconds for which an offline player can return.</summary>
    internal const double LongestAway = 5 * 60;

    internal Match Match => match;

    /// <summary>Seconds for which the empty scene stays: none if nobody belongs to the match any more.</summary>
    protected override double Patience => match.People.Any() ? LongestAway : 0;

    internal override bool Admits(Role role) => match.Camps.Exists(camp => Array.Exists(camp, member => member.RoleId == role.Id));

    internal override SceneTypeProto Type => new()
    {
        SceneType = Kind, DungeonInfo = new DungeonBaseProto { DungeonId = match.Game.id, MatchServer = 1, RoomId = match.Number },
    };
}
