using SkiaSharp;

namespace Engine.Interface;

/// One paragraph as glyphs in their places, on one endless line.
sealed class ShapedText
{
    readonly ushort[] glyphs;
    readonly SKPoint[] points;
    readonly uint[] letters;
    readonly bool isReversed;

    /// Where each letter begins when they follow each other; one more for the end.
    readonly float[] edges;

    internal ShapedText(string text, FontFace face, float size, float spacing)
    {
        (Text, Face, Size) = (text, face, size);
        edges = new float[text.Length + 1];
        if (text.Length == 0 || face.Shaper == null)
        {
            (glyphs, points, letters) = ([], [], []);
            return;
        }
        using var buffer = new HarfBuzzSharp.Buffer();
        buffer.AddUtf16(Clean(text));
        buffer.GuessSegmentProperties();
        var result = face.Shaper.Shape(buffer, face.At(size));
        (points, letters) = (result.Points, result.Clusters);
        glyphs = Array.ConvertAll(result.Codepoints, glyph => (ushort)glyph);
        isReversed = letters.Length > 1 && letters[0] > letters[^1];

        var added = 0f;
        for (var i = 0; i < glyphs.Length; i++)
        {
            var advance = (i + 1 < glyphs.Length ? points[i + 1].X : result.Width) - points[i].X;
            var beginsLetter = i == 0 || letters[i] != letters[i - 1];
            edges[Math.Min((int)letters[i], text.Length - 1) + 1] += advance + (beginsLetter ? spacing : 0);
            if (beginsLetter && i > 0)
                added += spacing;
            // The advance above still needs the next point as it was.
            if (i > 0 && spacing != 0)
                points[i - 1].X += added - (beginsLetter ? spacing : 0);
        }
        if (spacing != 0)
            points[^1].X += added;
        for (var i = 1; i < edges.Length; i++)
            edges[i] += edges[i - 1];
    }

    internal string Text { get; }

    internal FontFace Face { get; }

    internal float Size { get; }

    internal float Width => edges[^1];

    internal float WidthOf(int start, int end) => edges[end] - edges[start];

    /// The boundary between two letters that lies nearest.
    internal int LetterAt(float x, int start, int end)
    {
        var letter = start;
        while (letter < end && (edges[letter] + edges[letter + 1]) / 2 - edges[start] < x)
            letter++;
        return letter;
    }

    /// How many letters from here fit into a width; at least one.
    internal int CountThatFit(int start, float width)
    {
        var low = start + 1;
        var high = Text.Length;
        while (low < high)
        {
            var middle = (low + high + 1) / 2;
            if (edges[middle] - edges[start] <= width)
                low = middle;
            else
                high = middle - 1;
        }
        // Both halves of a letter stay together.
        return (low < Text.Length && char.IsLowSurrogate(Text[low]) ? low + 1 : low) - start;
    }

    internal void Draw(SKCanvas canvas, int start, int end, float x, float baseline, SKPaint paint)
    {
        var (first, last) = isReversed ? (IndexBelow(end), IndexBelow(start)) : (IndexFrom(start), IndexFrom(end));
        if (first >= last)
            return;
        var shift = new SKPoint(x - points[first].X, baseline);
        using var builder = new SKTextBlobBuilder();
        builder.AddPositionedRun(glyphs.AsSpan(first, last - first), Face.At(Size), points.AsSpan(first, last - first));
        using var blob = builder.Build();
        if (blob != null)
            canvas.DrawText(blob, shift.X, shift.Y, paint);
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

    /// Control characters have no shape.
    static string Clean(string text)
    {
        foreach (var letter in text)
            if (char.IsControl(letter))
                return string.Create(text.Length, text, static (to, from) =>
                {
                    for (var i = 0; i < to.Length; i++)
                        to[i] = char.IsControl(from[i]) ? ' ' : from[i];
                });
        return text;
    }
}
