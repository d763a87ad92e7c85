using SkiaSharp;

namespace Engine.Interface;

/// <summary>A text broken into lines. It is only shaped again if text or font change, and only broken again if the width changes.</summary>
sealed class TextBlock
{
    const string Ellipsis = "…";

    /// <summary>Characters that may not start a line. The character before them moves to the next line as well.</summary>
    const string ClosingMarks = "，。、；：！？）】”’》〉,.;:!?)]}";

    static readonly SKPaint paint = new() { IsAntialias = true };

    readonly List<ShapedText> paragraphs = [];
    readonly List<TextLine> lines = [];
    RichText text = RichText.Empty;
    FontFace? face;
    (float Size, float Spacing) letters;
    (float Width, bool Wraps, bool IsCut) broken = (-1, false, false);

    internal List<TextLine> Lines => lines;

    internal float LineHeight { get; private set; }

    internal bool IsCut { get; private set; }

    internal void Set(RichText newText, FontFace newFace, float size, float spacing, float lineHeight)
    {
        LineHeight = size * lineHeight;
        if (newText == text && newFace == face && letters == (size, spacing))
            return;
        text = newText;
        face = newFace;
        letters = (size, spacing);
        broken = (-1, false, false);
        paragraphs.Clear();
        if (text.Plain.Contains('\n'))
            foreach (var paragraph in text.Plain.Split('\n'))
                paragraphs.Add(face.Shape(paragraph, size, spacing));
        else
            paragraphs.Add(face.Shape(text.Plain, size, spacing));
    }

    /// <summary>Breaks the text for a width and returns its size.</summary>
    internal Vector2 Fit(float width, bool wraps, bool hasEllipsis)
    {
        if (broken != (width, wraps, hasEllipsis))
            Break(width, wraps, hasEllipsis);
        broken = (width, wraps, hasEllipsis);
        var widest = 0f;
        foreach (var line in lines)
            widest = MathF.Max(widest, line.Width);
        return new Vector2(MathF.Ceiling(widest), lines.Count * LineHeight);
    }

    /// <summary>Draws the lines into an area, aligned within its width.</summary>
    internal void Draw(SKCanvas canvas, Rect area, TextAlign align, Color color)
    {
        var visible = canvas.LocalClipBounds;
        for (var i = 0; i < lines.Count; i++)
        {
            var line = lines[i];
            var top = area.Y + i * LineHeight;
            if (top > visible.Bottom)
                break;
            if (top + LineHeight < visible.Top)
                continue;
            var x = area.X + LeftOf(line, area.Width, align);
            var baseline = top + Baseline;
            foreach (var (start, end, own) in text.Colors(line.First, line.First + line.End - line.Start))
            {
                var from = line.Start + start - line.First;
                paint.Color = (own ?? color).ToSkia();
                line.Text.Draw(canvas, from, line.Start + end - line.First, x + line.Text.WidthOf(line.Start, from), baseline, paint);
            }
            if (line.IsCut)
                face!.Shape(Ellipsis, letters.Size, letters.Spacing).Draw(canvas, 0, 1, x + line.Width, baseline, paint);
        }
    }

    /// <summary>Composes the text from glyphs of the atlas. The position of the area is relative to the corner of the text.</summary>
    internal void Place(List<Letter> into, Rect area, TextAlign align, float scale)
    {
        for (var i = 0; i < lines.Count; i++)
        {
            var line = lines[i];
            var place = new Vector2(area.X + LeftOf(line, area.Width, align), area.Y + i * LineHeight + Baseline);
            line.Text.Place(into, line.Start, line.End, place, scale);
            if (line.IsCut)
                face!.Shape(Ellipsis, letters.Size, letters.Spacing).Place(into, 0, 1, place with { X = place.X + line.Width }, scale);
        }
    }

    internal static float LeftOf(in TextLine line, float width, TextAlign align) =>
        align == TextAlign.Left ? 0 : (width - line.Width) * (align == TextAlign.Center ? 0.5f : 1);

    /// <summary>
    /// Distance from the top of a line to the baseline. Chinese characters and capital letters are then centred in the line.
    /// </summary>
    float Baseline => LineHeight / 2 + 0.37f * letters.Size;

    void Break(float width, bool wraps, bool hasEllipsis)
    {
        lines.Clear();
        IsCut = false;
        var first = 0;
        // Allows for rounding, because a measured width may come back slightly smaller.
        width += 0.5f;
        foreach (var paragraph in paragraphs)
        {
            var length = paragraph.Text.Length;
            if (paragraph.Width <= width || !wraps && !hasEllipsis)
                lines.Add(new TextLine(paragraph, 0, length, first, false));
            else if (!wraps)
            {
                IsCut = true;
                var room = width - face!.Shape(Ellipsis, letters.Size, letters.Spacing).Width;
                lines.Add(new TextLine(paragraph, 0, room <= 0 ? 0 : paragraph.CountThatFit(0, room), first, true));
            }
            else
                for (var start = 0; start < length;)
                {
                    var end = FindBreak(paragraph, start, width);
                    lines.Add(new TextLine(paragraph, start, TrimEnd(paragraph.Text, start, end), first + start, false));
                    start = end;
                }
            first += length + 1;
        }
    }

    /// <summary>
    /// Returns where the line ends: after a space or next to a Chinese character. A word that is longer than the line is broken anywhere.
    /// </summary>
    static int FindBreak(ShapedText paragraph, int start, float width)
    {
        var text = paragraph.Text;
        var end = start + paragraph.CountThatFit(start, width);
        // Spaces at the end of a line may extend beyond the edge.
        while (end < text.Length && text[end] == ' ')
            end++;
        for (var at = end; at > start; at--)
            if (CanBreak(text, at))
                return at;
        return end;
    }

    static bool CanBreak(string text, int at)
    {
        if (at == text.Length || text[at - 1] == ' ')
            return true;
        return !ClosingMarks.Contains(text[at])
            && (IsWide(text[at - 1]) && !char.IsHighSurrogate(text[at - 1]) || IsWide(text[at]) && !char.IsLowSurrogate(text[at]));
    }

    static int TrimEnd(string text, int start, int end)
    {
        while (end > start && text[end - 1] == ' ')
            end--;
        return end;
    }

    /// <summary>Returns true for Chinese, Japanese and Korean characters, including punctuation and full-width forms.</summary>
    static bool IsWide(char letter) => letter >= 0x2E80
        && letter is < (char)0xE000 or >= (char)0xF900 and < (char)0xFB00 or >= (char)0xFE30 and < (char)0xFE50 or >= (char)0xFF00;
}
