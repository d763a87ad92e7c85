using Engine.Assets;

namespace Veyra.Play.Map;

/// The streets of a scene, as straight stretches between places.
public sealed class StreetNet : DataAsset
{
    /// X and z.
    public Vector2[] Places { get; init; } = [];

    /// For each, the numbers of its two places.
    public int[] Stretches { get; init; } = [];

    /// <summary>Stretches through parks, which only walkers use.</summary>
    public int[] Paths { get; init; } = [];

    /// <summary>Returns which of these stretches passes nearest, and where it does.</summary>
    internal (int From, int To, Vector2 Place) Nearest(Vector2 place, int[] stretches)
    {
        var least = float.MaxValue;
        var nearest = (0, 0, place);
        for (var i = 0; i < stretches.Length; i += 2)
        {
            var from = Places[stretches[i]];
            var to = Places[stretches[i + 1]];
            var along = to - from;
            var passing = from + along * Math.Clamp(Vector2.Dot(place - from, along) / along.LengthSquared(), 0, 1);
            if (Vector2.DistanceSquared(place, passing) is var distance && distance < least)
            {
                least = distance;
                nearest = (stretches[i], stretches[i + 1], passing);
            }
        }
        return nearest;
    }
}
