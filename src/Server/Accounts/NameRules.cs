using System.Globalization;

namespace Veyra.Server.Accounts;

/// What a role may be called. Words that no name may contain stand in a file, one a line.
sealed class NameRules
{
    const int Shortest = 2, Longest = 20;

    /// Who bears these seems to speak for the game.
    static readonly string[] firstWords = ["admin", "moderator", "gamemaster", "管理员", "客服", "官方"];

    readonly string[] refused;

    internal NameRules(string file)
    {
        if (!File.Exists(file))
            File.WriteAllLines(file, firstWords);
        refused = [.. File.ReadLines(file).Select(Letters).Where(static word => word != "")];
    }

    internal NameVerdict Judge(string name)
    {
        if (name.Length is < Shortest or > Longest || name != name.Trim() || !name.EnumerateRunes().All(IsVisible))
            return NameVerdict.BadForm;
        var letters = Letters(name);
        return refused.Any(letters.Contains) ? NameVerdict.Refused : NameVerdict.Good;
    }

    /// What can't be seen makes two names look the same.
    static bool IsVisible(System.Text.Rune rune) => rune.Value == ' ' || rune != System.Text.Rune.ReplacementChar && System.Text.Rune.GetUnicodeCategory(rune)
        is <= UnicodeCategory.OtherNumber or >= UnicodeCategory.ConnectorPunctuation and <= UnicodeCategory.OtherSymbol;

    /// Signs between the letters hide no word.
    static string Letters(string text) => string.Concat(text.Where(char.IsLetter)).ToLowerInvariant();
}
