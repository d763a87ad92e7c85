using System.Globalization;
using System.Text;

namespace Core;

/// A key and its values, which become a text of the player's language each time it is shown. It is a plain string, so it can
/// stand within others: in a message, an exception, or among the values of another phrase. No name holds the signs that part it.
public static class Phrase
{
    const char Begin = '\x02', Next = '\x1F', End = '\x03';

    /// In the text of the key each {} takes the next value, {0} the first, and {Name} the next that begins with "Name=".
    public static string Of(string key, params ReadOnlySpan<object?> values)
    {
        var phrase = new StringBuilder().Append(Begin).Append(key);
        foreach (var value in values)
            phrase.Append(Next).Append(CultureInfo.InvariantCulture, $"{value}");
        return phrase.Append(End).ToString();
    }

    /// The same string, with the text of each phrase in its place.
    public static string Say(string text, Func<string, string> translate)
    {
        if (!text.Contains(Begin))
            return text;
        // One level for each phrase that has begun, with its parts so far.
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

    /// A gap without a value stays as it is.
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
