using Veyra.Config;
using Veyra.Protocol;
using Veyra.Server.Authored;

namespace Veyra.Server.World;

/// <summary>A copy of the empty city where players wait at the starting line until there are enough for a match.</summary>
sealed class Hall(Universe universe, SceneKey key, Dungeon game, MissionFile mission, Terrain city)
    : Scene(universe, key, SceneTypeEnumProto.Match)
{
    internal override Terrain Terrain => city;

    internal override SceneTypeProto Type => new()
        { SceneType = Kind, DungeonInfo = new DungeonBaseProto { DungeonId = game.id, MatchServer = 1 } };

    internal override Vector3 FindFirstPlace() =>
        mission.units.Select(static unit => unit.position).FirstOrDefault(IsFree, mission.main.activatePos);
}
