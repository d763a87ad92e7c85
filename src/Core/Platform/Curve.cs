using System.Numerics;

namespace Core;

/// <summary>
/// A value that changes over time, defined by keys. Smooth curves don't overshoot the keys. Outside the keys, the value of the nearest key
/// applies.
/// </summary>
public sealed class Curve
{
    public static readonly Curve Linear = new([new(0, 0), new(1, 1)]);

    readonly Vector2[] keys;
    readonly float[]? slopes;

    /// <summary>Creates a curve. Each key is a time and a value; keys must be sorted by time.</summary>
    public Curve(Vector2[] keys, bool isSmooth = false)
    {
        for (var i = 1; i < keys.Length; i++)
            if (keys[i].X < keys[i - 1].X)
                throw new ArgumentException(
                    $"The keys of a curve must follow each other in time; {keys[i].X} comes after {keys[i - 1].X}.");
        this.keys = keys;
        slopes = isSmooth ? Slopes(keys) : null;
    }

    public float Duration => keys.Length == 0 ? 0 : keys[^1].X;

    public float Evaluate(float time)
    {
        if (keys.Length == 0)
            return 0;
        if (time <= keys[0].X)
            return keys[0].Y;
        if (time >= keys[^1].X)
            return keys[^1].Y;
        var next = 1;
        while (keys[next].X <= time)
            next++;
        var (a, b) = (keys[next - 1], keys[next]);
        var length = b.X - a.X;
        var t = (time - a.X) / length;
        if (slopes == null)
            return a.Y + (b.Y - a.Y) * t;
        var (t2, t3) = (t * t, t * t * t);
        return (2 * t3 - 3 * t2 + 1) * a.Y + (t3 - 2 * t2 + t) * length * slopes[next - 1]
            + (3 * t2 - 2 * t3) * b.Y + (t3 - t2) * length * slopes[next];
    }

    /// <summary>Returns the slope at each key: the harmonic mean of the slopes on both sides, and zero at extremes and ends.</summary>
    static float[] Slopes(Vector2[] keys)
    {
        var slopes = new float[keys.Length];
        for (var i = 1; i < keys.Length - 1; i++)
        {
            var before = (keys[i].Y - keys[i - 1].Y) / MathF.Max(keys[i].X - keys[i - 1].X, 1e-6f);
            var after = (keys[i + 1].Y - keys[i].Y) / MathF.Max(keys[i + 1].X - keys[i].X, 1e-6f);
            slopes[i] = before * after <= 0 ? 0 : 2 * before * after / (before + after);
        }
        return slopes;
    }
}
