using System.Globalization;
using System.Text;

namespace Veyra.Server.Accounts;

/// <summary>Checks names of roles and lines of chat. Forbidden words are read from a file with one word a line.</summary>
sealed class NameRules
{
    /// <summary>Maximum number of combining marks on one letter. No script needs more, and taller piles cover the lines above.</summary>
    const int MostMarks = 3;

    /// <summary>Words with which a new file begins: a player with such a name seems to speak for the game.</summary>
    static readonly string[] firstWords = ["admin", "moderator", "gamemaster", "管理员", "客服", "官方"];

    /// <summary>
    /// Ranges of code points that Unicode classes as letters or marks, but that are drawn as nothing: joiners, selectors and fillers.
    /// </summary>
    static readonly (int First, int Last)[] unseen =
    [
        (0x34F, 0x34F), (0x115F, 0x1160), (0x17B4, 0x17B5), (0x180B, 0x180F), (0x2800, 0x2800),
        (0x3164, 0x3164), (0xFE00, 0xFE0F), (0xFFA0, 0xFFA0), (0xE0100, 0xE01EF),
    ];

    readonly string[] refused;

    internal NameRules(string file)
    {
        if (!File.Exists(file))
            File.WriteAllLines(file, firstWords);
        refused = [.. File.ReadLines(file).Select(Letters).Where(static word => word != "")];
    }

    /// <summary>Checks a name, and normalises it so that names that look the same are stored the same.</summary>
    internal NameVerdict Judge(ref string name)
    {
        if (name.Length > 4 * SocialLimits.LongestName || name.EnumerateRunes().Contains(Rune.ReplacementChar))
            return NameVerdict.BadForm;
        name = name.Normalize(NormalizationForm.FormKC);
        if (name.Length is < SocialLimits.ShortestName or > SocialLimits.LongestName || name != name.Trim())
            return NameVerdict.BadForm;
        if (!name.EnumerateRunes().All(IsVisible) || IsMark(name.EnumerateRunes().First()) || WithoutPiles(name) != name)
            return NameVerdict.BadForm;
        var letters = Letters(name);
        return refused.Any(letters.Contains) ? NameVerdict.Refused : NameVerdict.Good;
    }

    /// <summary>
    /// Cleans a line that others will read: line breaks become spaces, and invisible characters and outer spaces are removed. Returns why
    /// it is refused, or None.
    /// </summary>
    internal TipReason JudgeLine(ref string? line, int longest)
    {
        if (line == null || line.Length > 16 * longest)
            return TipReason.TooLong;
        var text = new StringBuilder();
        foreach (var rune in line.EnumerateRunes())
            if (Rune.IsWhiteSpace(rune))
                text.Append(' ');
            else if (IsVisible(rune) && rune != Rune.ReplacementChar)
                text.Append(rune.ToString());
        line = WithoutPiles(text.ToString()).Trim();
        if (line == "" || new StringInfo(line).LengthInTextElements > longest)
            return TipReason.TooLong;
        var letters = Letters(line);
        return refused.Any(letters.Contains) ? TipReason.RefusedWord : TipReason.None;
    }

    /// <summary>
    /// Returns a key that is equal for names that look alike: it ignores case and the way in which characters are composed.
    /// </summary>
    internal static string Likeness(string name) => name.Normalize(NormalizationForm.FormKC).ToUpperInvariant().Normalize()
        .Replace("ß", "SS").Replace("ẞ", "SS").Replace('İ', 'I').Replace('ı', 'I');

    /// <summary>Returns false for characters that are drawn as nothing: they would make two names look the same.</summary>
    static bool IsVisible(Rune rune) => rune.Value == ' ' || !unseen.Any(range => rune.Value >= range.First && rune.Value <= range.Last)
        && Rune.GetUnicodeCategory(rune) is <= UnicodeCategory.OtherNumber
            or >= UnicodeCategory.ConnectorPunctuation and <= UnicodeCategory.OtherSymbol;

    static string WithoutPiles(string text)
    {
        var kept = new StringBuilder();
        var marks = 0;
        foreach (var rune in text.EnumerateRunes())
            if ((marks = IsMark(rune) ? marks + 1 : 0) <= MostMarks)
                kept.Append(rune.ToString());
        return kept.ToString();
    }

    static bool IsMark(Rune rune) =>
        Rune.GetUnicodeCategory(rune) is >= UnicodeCategory.NonSpacingMark and <= UnicodeCategory.EnclosingMark;

    /// <summary>Returns only the letters, so that a forbidden word can't be hidden by putting signs between them.</summary>
    static string Letters(string text) => string.Concat(Likeness(text).Where(char.IsLetter));
}
