using SkiaSharp;

namespace Engine.Interface;

/// A text broken into lines. Shaped again only when text or letters change, broken again only when the width does.
sealed class TextBlock
{
    const string Ellipsis = "…";

    /// Never begin a line: the letter before them comes along.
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

    /// The size of the text within a width.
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

    /// Position is the upper left corner of the area; lines are aligned in its width.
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

    /// All of it as letters of the atlas. The area's position is seen from their corner.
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

    /// Chinese signs and capital letters both have their middle there, so that a line looks centred in its height.
    float Baseline => LineHeight / 2 + 0.37f * letters.Size;

    void Break(float width, bool wraps, bool hasEllipsis)
    {
        lines.Clear();
        IsCut = false;
        var first = 0;
        // What was measured may come back a little smaller.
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

    /// After a space, or beside a Chinese sign; a word longer than the line breaks anywhere.
    static int FindBreak(ShapedText paragraph, int start, float width)
    {
        var text = paragraph.Text;
        var end = start + paragraph.CountThatFit(start, width);
        // Spaces may stand over the edge.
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

    /// Chinese, Japanese and Korean, with their punctuation and full-width letters.
    static bool IsWide(char letter) => letter >= 0x2E80
        && letter is < (char)0xE000 or >= (char)0xF900 and < (char)0xFB00 or >= (char)0xFE30 and < (char)0xFE50 or >= (char)0xFF00;
}
