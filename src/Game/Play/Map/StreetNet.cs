using Engine.Assets;

namespace Veyra.Play.Map;

/// <summary>The streets of a scene, as straight sections between points.</summary>
public sealed class StreetNet : DataAsset
{
    /// <summary>Points as X and Z in metres.</summary>
    public Vector2[] Places { get; init; } = [];

    /// <summary>Streets: two indices of points for each section.</summary>
    public int[] Stretches { get; init; } = [];

    /// <summary>Paths through parks for players on foot, in the same format.</summary>
    public int[] Paths { get; init; } = [];

    /// <summary>Runways of airfields, in the same format.</summary>
    public int[] Runways { get; init; } = [];

    /// <summary>Returns the section that is nearest to a place, and the nearest point on it.</summary>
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
