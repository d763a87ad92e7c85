using System.Text.Json;

namespace City.Neighbours;

/// <summary>
/// Finds the places at which people take cover: standing behind trees and the corners of high things, and crouching behind low ones.
/// </summary>
static class Covers
{
    /// <summary>
    /// Distance in metres from the middle of a low thing to a person behind it: at its ends (x), and at its long sides (y).
    /// </summary>
    static readonly Dictionary<string, Vector2> low = new()
    {
        ["Planter"] = new(1.2f, 0.95f), ["Bin"] = new(0.75f), [Yard.Crates.Name] = new(1.3f, 0.95f), [Yard.Barrels.Name] = new(1.05f),
        [Yard.Barrier.Name] = new(0, 0.75f),
    };

    const float Trunk = 0.55f;

    internal static string Find(CityPlan city) =>
        JsonSerializer.Serialize(city.Things.Where(static thing => thing.Place.Y < 1).SelectMany(static thing =>
        low.TryGetValue(thing.Model, out var reach) ? Around(thing, reach, isHigh: false)
        : thing.Model == Yard.Freight.Name ? Corners(thing, new Vector2(Yard.FreightSize.X, Yard.FreightSize.Z) / 2)
        : Array.Exists(Tree.Street, tree => tree.Name == thing.Model) ? Around(thing, new(Trunk), isHigh: true) : []));

    static IEnumerable<object> Around(Thing thing, Vector2 reach, bool isHigh)
    {
        for (var side = 0; side < 4; side++)
            if ((side % 2 == 0 ? reach.Y : reach.X) is > 0 and var away)
                yield return At(thing, side, new Vector2(0, -away), isHigh, side % 2 == 0);
    }

    /// <summary>Returns places at both ends of each side of a high thing. One step to the side leads out of cover.</summary>
    static IEnumerable<object> Corners(Thing thing, Vector2 half)
    {
        const float inside = 0.25f, beside = 0.35f;
        for (var side = 0; side < 4; side++)
        {
            var (along, away) = side % 2 == 0 ? (half.X, half.Y) : (half.Y, half.X);
            foreach (var end in new[] { -1, 1 })
                yield return At(thing, side, new Vector2(end * (along - inside), -away - beside), isHigh: true, end < 0);
        }
    }

    /// <summary>
    /// Returns the data of one place. The person there faces the thing; <paramref name="side"/> is the index of its side, from 0 to 3.
    /// </summary>
    static object At(Thing thing, int side, Vector2 offset, bool isHigh, bool isLeft)
    {
        var turn = thing.Turn + side * 90;
        var place = thing.Place + Vector3.Transform(new Vector3(offset.X, 0, offset.Y), Angles.ToRotation(new Vector3(0, turn, 0)));
        return new
        {
            X = MathF.Round(place.X, 2), place.Y, Z = MathF.Round(place.Z, 2), Turn = MathF.Round(turn % 360), IsHigh = isHigh,
            IsLeft = isLeft,
        };
    }
}
