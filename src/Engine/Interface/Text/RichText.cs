/*
 * Splits tagged text into plain text and coloured ranges, whose positions count characters of the
 * plain text, not of the tagged source. The constructor parses once through Read, which records
 * the ranges in ascending order without overlap. TextBlock then shapes Plain and asks Colors for
 * the ranges of each line it draws.
 */
namespace Engine.Interface;

/// <summary>A text with colour tags: &lt;color=#RRGGBB&gt;text&lt;/color&gt;. Other tags are shown as they are.</summary>
sealed class RichText
{
    internal static readonly RichText Empty = new("", false);

    readonly List<(int Start, int End, Color Color)> parts = [];

    internal RichText(string text, bool hasTags)
    {
        Plain = text;
        if (hasTags && text.Contains("<color=", StringComparison.Ordinal))
            Plain = Read(text);
    }

    internal string Plain { get; }

    internal bool HasColors => parts.Count > 0;

    /// <summary>Returns the ranges of equal colour between two positions. Null is the colour of the element.</summary>
    internal IEnumerable<(int Start, int End, Color? Color)> Colors(int start, int end)
    {
        // Needs sorted, separate parts, because start moves past each one. With a part from 2 to
        // 5, a request for 0 to 8 yields 0-2 null, 2-5 coloured and 5-8 null.
        foreach (var (partStart, partEnd, color) in parts)
        {
            if (partEnd <= start || partStart >= end)
                continue;
            if (partStart > start)
                yield return (start, partStart, null);
            yield return (Math.Max(start, partStart), Math.Min(end, partEnd), color);
            start = Math.Min(end, partEnd);
        }
        if (start < end)
            yield return (start, end, null);
    }

    string Read(string text)
    {
        const string open = "<color=", close = "</color>";
        var plain = new System.Text.StringBuilder(text.Length);
        var colors = new Stack<Color>();
        var start = 0;
        for (var at = 0; at < text.Length;)
        {
            var rest = text.AsSpan(at);
            // A tag whose colour can't be parsed is copied as text by the last branch, as is a
            // closing tag while no colour is open.
            if (rest.StartsWith(open) && rest.IndexOf('>') is > 0 and var end
                && Color.TryParse(rest[open.Length..end].Trim('"'), out var color))
            {
                Finish();
                colors.Push(color);
                at += end + 1;
            }
            else if (colors.Count > 0 && rest.StartsWith(close))
            {
                Finish();
                colors.Pop();
                at += close.Length;
            }
            else
                plain.Append(text[at++]);
        }
        Finish();
        return plain.ToString();

        // Must run before the stack changes, so that the text since the last tag gets the colour
        // that was on top for it.
        void Finish()
        {
            if (colors.TryPeek(out var color) && plain.Length > start)
                parts.Add((start, plain.Length, color));
            start = plain.Length;
        }
    }
}
