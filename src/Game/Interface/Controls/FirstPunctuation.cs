/*
 * Puts line breaks into a text that is too wide for its label, so that no closing mark is left
 * alone at the start of a line. TryBreak checks the label and splits the text at its own line
 * breaks, and Break then measures each piece that is too wide. The caller gets true and a new text
 * if a mark stood at a line's edge, otherwise false and the text as it came.
 */
using Engine.Interface;

namespace Veyra.Framework.UI;

/// Breaks a text by hand where a line would otherwise begin with a closing mark: the letter before it comes along.
static class FirstPunctuation
{
    const string ClosingMarks = "，。、；：！？）】”’》〉";
    const int MaxBreaks = 1000;

    internal static bool TryBreak(string drawText, TextElement? label, out string result)
    {
        result = drawText;
        if (label == null || string.IsNullOrEmpty(drawText) || label.Resolved.WhiteSpace != WhiteSpace.Normal || label.IsElided)
            return false;
        var style = label.Resolved;
        var available = style.Width - style.PaddingLeft - style.PaddingRight;
        // One unit of slack, so that rounding in the measured width doesn't force a break.
        var limit = available + 1;
        if (!(available > 0) || label.MeasureWidth(drawText) <= limit)
            return false;
        // First guess of the letters in a line: 300 wide with size 28 and spacing 2 gives 10. The
        // negated tests here and above turn away NaN too.
        var perLine = available / (style.FontSize + style.LetterSpacing);
        if (!(perLine >= 1) || !float.IsFinite(perLine))
            return false;

        var foundMark = false;
        var pieces = drawText.Split('\n');
        for (var i = 0; i < pieces.Length; i++)
            if (label.MeasureWidth(pieces[i]) > limit)
            {
                if (Break(pieces[i], label, (int)perLine, limit, ref foundMark) is not { } broken)
                    return false;
                pieces[i] = broken;
            }
        if (foundMark)
            result = string.Join('\n', pieces);
        return foundMark;
    }

    /// Null when not even one letter fits, so that no line would ever end.
    static string? Break(string piece, TextElement label, int perLine, float limit, ref bool foundMark)
    {
        var lines = new List<string>();
        var start = 0;
        var first = Math.Min(perLine, piece.Length);
        while (piece.Length - start >= first)
        {
            // Starts at the guess and grows until the text is too wide, so the letter at start +
            // length - 1 is the first one left out.
            var length = first;
            while (length <= piece.Length - start && label.MeasureWidth(piece.Substring(start, length)) <= limit)
                length++;
            if (length > piece.Length - start)
                break;
            // With room for four letters, "ABCD，EF" stops at length 5 on the mark. Length drops to
            // 4, the line becomes "ABC", and "D，EF" follows.
            if (IsClosing(piece[start + length - 1]))
            {
                length--;
                foundMark = true;
            }
            else if (start + length >= 2 && IsClosing(piece[start + length - 2]))
                foundMark = true;
            if (length <= 1)
                return null;
            lines.Add(piece.Substring(start, length - 1));
            start += length - 1;
            if (lines.Count == MaxBreaks)
                return string.Join('\n', lines);
        }
        lines.Add(piece[start..]);
        return string.Join('\n', lines);
    }

    static bool IsClosing(char letter) => ClosingMarks.Contains(letter);
}
