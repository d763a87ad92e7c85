using System.Globalization;
using System.Text;

namespace Veyra.Server.Accounts;

/// What a role may be called. Words that no name may contain stand in a file, one a line.
sealed class NameRules
{
    const int Shortest = 2, Longest = 20;

    /// On one letter: no script that people write needs more, and piled up they cover the lines above.
    const int MostMarks = 3;

    /// Who bears these seems to speak for the game.
    static readonly string[] firstWords = ["admin", "moderator", "gamemaster", "管理员", "客服", "官方"];

    /// Signs that are letters or marks by their kind, and are drawn as nothing: joiners, selectors and fillers.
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

    /// `name` comes back as it is to be kept: one way of writing for all that looks the same.
    internal NameVerdict Judge(ref string name)
    {
        if (name.Length > 4 * Longest || name.EnumerateRunes().Contains(Rune.ReplacementChar))
            return NameVerdict.BadForm;
        name = name.Normalize(NormalizationForm.FormKC);
        if (name.Length is < Shortest or > Longest || name != name.Trim())
            return NameVerdict.BadForm;
        if (!name.EnumerateRunes().All(IsVisible) || IsMark(name.EnumerateRunes().First()) || WithoutPiles(name) != name)
            return NameVerdict.BadForm;
        var letters = Letters(name);
        return refused.Any(letters.Contains) ? NameVerdict.Refused : NameVerdict.Good;
    }

    /// What somebody writes to others comes back as they read it: on one line, without edges and signs that nobody sees.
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

    /// The same for names that differ only in capitals, or in how their signs are put together.
    internal static string Likeness(string name) => name.Normalize(NormalizationForm.FormKC).ToUpperInvariant().Normalize()
        .Replace("ß", "SS").Replace("ẞ", "SS").Replace('İ', 'I').Replace('ı', 'I');

    /// What can't be seen makes two names look the same.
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

    /// Signs between the letters hide no word.
    static string Letters(string text) => string.Concat(Likeness(text).Where(char.IsLetter));
}
