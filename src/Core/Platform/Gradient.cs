namespace Core;

/// <summary>A colour that changes over time. Outside the keys, the colour of the nearest key applies.</summary>
public sealed class Gradient((float Time, Color Color)[] keys)
{
    public Color Evaluate(float time)
    {
        if (keys.Length == 0)
            return Color.White;
        var next = 0;
        while (next < keys.Length && keys[next].Time <= time)
            next++;
        if (next == 0 || next == keys.Length)
            return keys[Math.Max(next - 1, 0)].Color;
        var (a, b) = (keys[next - 1], keys[next]);
        return Color.Lerp(a.Color, b.Color, (time - a.Time) / (b.Time - a.Time));
    }
}
