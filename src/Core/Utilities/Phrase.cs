using System.Globalization;
using System.Text;

namespace Core;

/// <summary>
/// Creates texts that are translated when they are shown, from a key and values. A phrase is a plain string, so it can be part of a
/// message, an exception or another phrase. Its control characters never occur in names.
/// </summary>
public static class Phrase
{
    const char Begin = '\x02', Next = '\x1F', End = '\x03';

    /// <summary>
    /// Creates a phrase. In the translated text, {} is replaced by the next value, {0} by the first one, and {Name} by the next value that
    /// begins with "Name=".
    /// </summary>
    public static string Of(string key, params ReadOnlySpan<object?> values)
    {
        var phrase = new StringBuilder().Append(Begin).Append(key);
        foreach (var value in values)
            phrase.Append(Next).Append(CultureInfo.InvariantCulture, $"{value}");
        return phrase.Append(End).ToString();
    }

    /// <summary>Replaces all phrases in a string by their translated texts.</summary>
    public static string Say(string text, Func<string, string> translate)
    {
        if (!text.Contains(Begin))
            return text;
        // Each level contains the parts of a phrase that hasn't ended yet.
        var levels = new Stack<List<StringBuilder>>([[new()]]);
        foreach (var letter in text)
            if (letter == Begin)
                levels.Push([new()]);
            else if (letter == Next && levels.Count > 1)
                levels.Peek().Add(new());
            else if (letter == End && levels.Count > 1)
                Close();
            else
                levels.Peek()[^1].Append(letter);
        while (levels.Count > 1)
            Close();
        return levels.Peek()[0].ToString();

        void Close()
        {
            var parts = levels.Pop().ConvertAll(static part => part.ToString());
            Fill(levels.Peek()[^1], translate(parts[0]), parts);
        }
    }

    /// <summary>Appends the text with its values. A placeholder without a value stays unchanged.</summary>
    static void Fill(StringBuilder to, string text, List<string> parts)
    {
        var at = 0;
        var next = 1;
        Dictionary<string, int>? taken = null;
        while (text.IndexOf('{', at) is var begin and >= 0 && text.IndexOf('}', begin) is var end and >= 0)
        {
            var gap = text[(begin + 1)..end];
            to.Append(text, at, begin - at).Append(Value(gap) ?? text[begin..(end + 1)]);
            at = end + 1;
        }
        to.Append(text, at, text.Length - at);

        string? Value(string gap)
        {
            if (gap.Length == 0)
                return parts.ElementAtOrDefault(next++);
            if (int.TryParse(gap, out var number))
                return parts.ElementAtOrDefault(number + 1);
            taken ??= [];
            var last = taken.GetValueOrDefault(gap);
            var found = parts.FindIndex(last + 1, part => part.StartsWith($"{gap}=", StringComparison.Ordinal));
            taken[gap] = found > 0 ? found : last;
            return taken[gap] == 0 ? null : parts[taken[gap]][(gap.Length + 1)..];
        }
    }
}
