using Veyra.Protocol;

namespace Veyra.Server.World;

/// <summary>The main scene, in which every player begins.</summary>
sealed class City(Universe universe, Tables tables) : Scene(universe, new(Here), SceneTypeEnumProto.City)
{
    internal const int Here = 1;

    /// <summary>Where new players arrive if the table has no place for the city.</summary>
    internal static readonly Vector3 FirstPlace = new(-172.4f, 0.4f, -222);

    /// <summary>Where the first new player arrives. The places of the others follow in a row along the pavement.</summary>
    readonly Vector3 first = tables.SpawnPoints.GetValueOrDefault(Here)?.position ?? FirstPlace;
    readonly Vector3 further = Vector3.Transform(Vector3.UnitZ * Apart,
        Angles.ToRotation(tables.SpawnPoints.GetValueOrDefault(Here)?.rotation ?? default));

    internal override Terrain Terrain { get; } = tables.TerrainOf("City");

    protected override double Patience => double.PositiveInfinity;

    /// <summary>
    /// Returns the next free place on the pavement. The first players stand several places apart, so that nobody's back blocks the view of
    /// the next one.
    /// </summary>
    internal override Vector3 FindFirstPlace()
    {
        const int places = 20, stride = 4;
        return Enumerable.Range(0, places).Select(i => first + further * (i * stride % places + i * stride / places))
            .FirstOrDefault(IsFree, first);
    }
}
