using SkiaSharp;

namespace Engine.Interface;

/// White letters in the atlas, from which plain texts are put together. Each is painted once for its font, its size and the
/// quarter of a pixel at which it begins.
static class Letters
{
    /// In pixels. Titles are few, and would take much room.
    internal const float LargestSize = 48;

    const int Quarters = 4, Most = 6000;

    static readonly Dictionary<(SKFont Font, ushort Glyph, int Quarter), (Tile? Tile, Vector2 Corner)> known = [];
    static readonly SKPaint paint = new() { IsAntialias = true, Color = SKColors.White };
    static readonly ushort[] one = new ushort[1];
    static readonly float[] width = new float[1];
    static readonly SKRect[] bounds = new SKRect[1];

    /// Texts that were put together from older ones must be so anew.
    internal static int Generation { get; private set; }

    /// Before texts are put together: makes room when there are too many. True when it did.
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

    /// The place is that of the letter's origin on its line, in pixels from the corner of the text.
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

    /// Without a tile where there is nothing to see, as between words.
    static (Tile?, Vector2) Paint(SKFont font, ushort glyph, int quarter)
    {
        one[0] = glyph;
        font.GetGlyphWidths(one, width, bounds, paint);
        var box = bounds[0];
        if (box.Width <= 0 || box.Height <= 0)
            return default;
        // A free pixel on each side smoothes the edges of what is turned.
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
