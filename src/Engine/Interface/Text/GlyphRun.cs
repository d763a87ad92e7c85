using SkiaSharp;

namespace Engine.Interface;

/// <summary>A sequence of characters in the same font, as positioned glyphs.</summary>
sealed class GlyphRun
{
    readonly SKFont font;
    readonly FontFace face;
    readonly ushort[] glyphs;
    readonly SKPoint[] points;
    readonly uint[] letters;
    readonly bool isReversed;

    /// <summary>Shapes the characters and adds their widths to <paramref name="edges"/>, each at the end of its character.</summary>
    internal GlyphRun(string text, int start, int end, FontFace face, float size, float spacing, float[] edges)
    {
        Start = start;
        End = end;
        this.face = face;
        font = face.At(size);
        using var buffer = new HarfBuzzSharp.Buffer();
        buffer.AddUtf16(text.AsSpan(), start, end - start);
        buffer.GuessSegmentProperties();
        if (face.Language != null)
            buffer.Language = face.Language;
        var result = face.Shaper!.Shape(buffer, font);
        points = result.Points;
        letters = result.Clusters;
        glyphs = Array.ConvertAll(result.Codepoints, glyph => (ushort)glyph);
        isReversed = letters.Length > 1 && letters[0] > letters[^1];

        var added = 0f;
        for (var i = 0; i < glyphs.Length; i++)
        {
            var advance = (i + 1 < glyphs.Length ? points[i + 1].X : result.Width) - points[i].X;
            var beginsLetter = i == 0 || letters[i] != letters[i - 1];
            edges[Math.Min((int)letters[i], end - 1) + 1] += advance + (beginsLetter ? spacing : 0);
            if (beginsLetter && i > 0)
                added += spacing;
            // Adds the letter spacing to the position of the previous glyph. This is done one round late, because all advances are
            // calculated from the original positions.
            if (i > 0 && spacing != 0)
                points[i - 1].X += added - (beginsLetter ? spacing : 0);
        }
        if (spacing != 0 && points.Length > 0)
            points[^1].X += added;
    }

    internal int Start { get; }

    internal int End { get; }

    /// <summary>True if the font lacks some of the characters.</summary>
    internal bool HasGaps => glyphs.AsSpan().Contains((ushort)0);

    internal void Draw(SKCanvas canvas, int start, int end, float x, float baseline, SKPaint paint)
    {
        var (first, last) = isReversed ? (IndexBelow(end), IndexBelow(start)) : (IndexFrom(start), IndexFrom(end));
        if (first >= last)
            return;
        using var builder = new SKTextBlobBuilder();
        builder.AddPositionedRun(glyphs.AsSpan(first, last - first), font, points.AsSpan(first, last - first));
        using var blob = builder.Build();
        if (blob != null)
            canvas.DrawText(blob, x - points[first].X, baseline, paint);
    }

    /// <summary>Adds the glyphs as tiles of the atlas. All arguments except <paramref name="scale"/> are in units of the text.</summary>
    internal void Place(List<Letter> into, int start, int end, Vector2 place, float scale)
    {
        var (first, last) = isReversed ? (IndexBelow(end), IndexBelow(start)) : (IndexFrom(start), IndexFrom(end));
        if (first >= last)
            return;
        var scaled = face.At(font.Size * scale);
        place.X -= points[first].X;
        for (var i = first; i < last; i++)
            Letters.Add(into, scaled, glyphs[i], (place + new Vector2(points[i].X, points[i].Y)) * scale);
    }

    int IndexFrom(int letter)
    {
        var index = 0;
        while (index < letters.Length && letters[index] < letter)
            index++;
        return index;
    }

    int IndexBelow(int letter)
    {
        var index = 0;
        while (index < letters.Length && letters[index] >= letter)
            index++;
        return index;
    }
}
