using Veyra.Protocol;

namespace Veyra.Server.World;

/// Where everybody begins.
sealed class City(Universe universe, Tables tables) : Scene(universe, new(Here), SceneTypeEnumProto.City)
{
    internal const int Here = 1;

    /// Where new people arrive in the smallest city.
    internal static readonly Vector3 FirstPlace = new(-172.4f, 0.4f, -222);

    /// The beginning of a row that leads along a pavement.
    readonly Vector3 first = tables.SpawnPoints.GetValueOrDefault(Here)?.position ?? FirstPlace;
    readonly Vector3 further = Vector3.Transform(Vector3.UnitZ * Apart,
        Angles.ToRotation(tables.SpawnPoints.GetValueOrDefault(Here)?.rotation ?? default));

    internal override Terrain Terrain { get; } = tables.TerrainOf("City");

    protected override double Patience => double.PositiveInfinity;

    /// The next one stands further up the pavement, behind nobody's back as long as there are few: he would hide him from his own eyes.
    internal override Vector3 FindFirstPlace()
    {
        const int places = 20, stride = 4;
        return Enumerable.Range(0, places).Select(i => first + further * (i * stride % places + i * stride / places))
            .FirstOrDefault(IsFree, first);
    }
}
