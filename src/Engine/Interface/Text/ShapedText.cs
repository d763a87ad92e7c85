using System.Globalization;
using System.Text;
using SkiaSharp;

namespace Engine.Interface;

/// <summary>
/// A paragraph as positioned glyphs on a single line. Characters that the font lacks are taken from other installed fonts.
/// </summary>
sealed class ShapedText
{
    readonly List<GlyphRun> runs = [];

    /// <summary>Position at which each character starts, followed by the total width.</summary>
    readonly float[] edges;

    internal ShapedText(string text, FontFace face, float size, float spacing)
    {
        Text = text;
        edges = new float[text.Length + 1];
        if (text.Length == 0 || face.Shaper == null)
            return;
        var clean = Clean(text);
        runs.Add(new GlyphRun(clean, 0, text.Length, face, size, spacing, edges));
        if (runs[0].HasGaps)
        {
            runs.Clear();
            Array.Clear(edges);
            var start = 0;
            foreach (var (end, other) in Split(clean, face))
            {
                runs.Add(new GlyphRun(clean, start, end, other, size, spacing, edges));
                start = end;
            }
        }
        for (var i = 1; i < edges.Length; i++)
            edges[i] += edges[i - 1];
    }

    internal string Text { get; }

    internal float Width => edges[^1];

    internal float WidthOf(int start, int end) => edges[end] - edges[start];

    /// <summary>Returns the boundary between two characters that is nearest to a position.</summary>
    internal int LetterAt(float x, int start, int end)
    {
        var letter = start;
        while (letter < end && (edges[letter] + edges[letter + 1]) / 2 - edges[start] < x)
            letter++;
        return letter;
    }

    /// <summary>Returns how many characters from this position fit into a width, but at least one.</summary>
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
        // Never ends between the two halves of a surrogate pair.
        return (low < Text.Length && char.IsLowSurrogate(Text[low]) ? low + 1 : low) - start;
    }

    internal void Draw(SKCanvas canvas, int start, int end, float x, float baseline, SKPaint paint)
    {
        foreach (var run in runs)
        {
            var first = Math.Max(start, run.Start);
            var last = Math.Min(end, run.End);
            if (first < last)
                run.Draw(canvas, first, last, x + WidthOf(start, first), baseline, paint);
        }
    }

    internal void Place(List<Letter> into, int start, int end, Vector2 place, float scale)
    {
        foreach (var run in runs)
        {
            var first = Math.Max(start, run.Start);
            var last = Math.Min(end, run.End);
            if (first < last)
                run.Place(into, first, last, place with { X = place.X + WidthOf(start, first) }, scale);
        }
    }

    /// <summary>
    /// Returns the positions at which the font changes. Combining marks stay with their character. Spaces between words in a fallback font
    /// stay in that font, because the words may run from right to left.
    /// </summary>
    static IEnumerable<(int End, FontFace Face)> Split(string text, FontFace own)
    {
        var current = own;
        var at = 0;
        var lastWord = 0;
        foreach (var letter in text.EnumerateRunes())
        {
            var face = own.Knows(letter) ? own : MachineFonts.FaceWith(letter) ?? own;
            if (face != current && !(current.Knows(letter) && Joins(letter)) && !IsInvisible(letter))
            {
                if (at > 0)
                    yield return (face == own ? lastWord : at, current);
                current = face;
            }
            at += letter.Utf16SequenceLength;
            if (!Rune.IsWhiteSpace(letter))
                lastWord = at;
        }
        yield return (at, current);
    }

    static bool Joins(Rune letter) => Rune.IsWhiteSpace(letter)
        || Rune.GetUnicodeCategory(letter) is UnicodeCategory.NonSpacingMark or UnicodeCategory.SpacingCombiningMark
        or UnicodeCategory.EnclosingMark;

    /// <summary>Returns true for variation selectors and zero-width characters.</summary>
    static bool IsInvisible(Rune letter) => letter.Value is >= 0xFE00 and <= 0xFE0F or >= 0x200B and <= 0x200F;

    /// <summary>Replaces control characters, which have no glyph, by spaces.</summary>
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
