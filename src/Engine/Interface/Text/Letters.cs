using SkiaSharp;

namespace Engine.Interface;

/// <summary>
/// Keeps white glyphs in the atlas, from which plain text is composed. Each glyph is painted once for each font, size and quarter of a
/// pixel at which it may start.
/// </summary>
static class Letters
{
    /// <summary>Largest font size in pixels for glyphs in the atlas. Larger text is rare and would take too much space.</summary>
    internal const float LargestSize = 48;

    /// <summary>Number of positions within a pixel for which glyphs are painted separately.</summary>
    const int Quarters = 4;

    /// <summary>Number of glyphs above which the cache is cleared.</summary>
    const int Most = 6000;

    static readonly Dictionary<(SKFont Font, ushort Glyph, int Quarter), (Tile? Tile, Vector2 Corner)> known = [];
    static readonly SKPaint paint = new() { IsAntialias = true, Color = SKColors.White };
    static readonly ushort[] one = new ushort[1];
    static readonly float[] width = new float[1];
    static readonly SKRect[] bounds = new SKRect[1];

    /// <summary>Incremented when the atlas was cleared. Text composed earlier has to be composed again.</summary>
    internal static int Generation { get; private set; }

    /// <summary>
    /// Clears the cache if it has too many glyphs, and returns true in that case. Must be called before text is composed.
    /// </summary>
    internal static bool Tidy()
    {
        if (known.Count <= Most)
            return false;
        foreach (var (tile, _) in known.Values)
            if (tile is { } used)
                Atlas.Release(used);
        known.Clear();
        Generation++;
        return true;
    }

    /// <summary>Adds a glyph. <paramref name="place"/> is its origin on the baseline, in pixels from the corner of the text.</summary>
    internal static void Add(List<Letter> to, SKFont font, ushort glyph, Vector2 place)
    {
        var quarters = (int)MathF.Floor(place.X * Quarters + 0.5f);
        var quarter = quarters & Quarters - 1;
        if (!known.TryGetValue((font, glyph, quarter), out var letter))
            known[(font, glyph, quarter)] = letter = Paint(font, glyph, quarter);
        if (letter.Tile is { } tile)
            to.Add(new Letter(tile.Texture, tile.Source,
                letter.Corner + new Vector2((quarters - quarter) / Quarters, MathF.Floor(place.Y + 0.5f))));
    }

    /// <summary>Paints a glyph. Returns no tile if it is empty, as for spaces.</summary>
    static (Tile?, Vector2) Paint(SKFont font, ushort glyph, int quarter)
    {
        one[0] = glyph;
        font.GetGlyphWidths(one, width, bounds, paint);
        var box = bounds[0];
        if (box.Width <= 0 || box.Height <= 0)
            return default;
        // A free pixel on each side smooths the edges of rotated text.
        var corner = new Vector2(MathF.Floor(box.Left) - 1, MathF.Floor(box.Top) - 1);
        var (across, down) = ((int)MathF.Ceiling(box.Right - corner.X) + 2, (int)MathF.Ceiling(box.Bottom - corner.Y) + 1);
        var canvas = Easel.Begin(across, down);
        using var builder = new SKTextBlobBuilder();
        builder.AddPositionedRun(one, font, [new SKPoint(0, 0)]);
        using var blob = builder.Build();
        canvas.DrawText(blob, (float)quarter / Quarters - corner.X, -corner.Y, paint);
        var tile = Atlas.Take(across, down);
        Easel.End(tile);
        return (tile, corner);
    }
}
