using System.Text.Json;

namespace City.Neighbours;

/// Where one can hide from somebody: behind the trunks of trees, upright, and behind what stands there knee-high.
static class Covers
{
    /// Metres from the middle of each thing to who hides behind it.
    static readonly Dictionary<string, float> low = new() { ["Planter"] = 0.95f, ["Bin"] = 0.75f };

    const float Trunk = 0.55f;

    internal static string Find(CityPlan city) => JsonSerializer.Serialize(city.Things.SelectMany(static thing =>
        low.TryGetValue(thing.Model, out var reach) ? Around(thing, reach, isHigh: false)
        : Array.Exists(Tree.Street, tree => tree.Name == thing.Model) ? Around(thing, Trunk, isHigh: true) : []));

    static IEnumerable<object> Around(Thing thing, float reach, bool isHigh)
    {
        for (var side = 0; side < 4; side++)
        {
            var turn = thing.Turn + side * 90;
            var (sin, cos) = MathF.SinCos(turn * Angles.ToRadians);
            yield return new
            {
                X = MathF.Round(thing.Place.X - sin * reach, 2), thing.Place.Y, Z = MathF.Round(thing.Place.Z - cos * reach, 2),
                Turn = MathF.Round(turn % 360), IsHigh = isHigh, IsLeft = side % 2 == 0,
            };
        }
    }
}
