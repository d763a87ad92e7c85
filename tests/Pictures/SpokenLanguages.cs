/*
 * Looks for untranslated, foreign or cramped texts on the game's screens. ReadTexts first loads
 * the translation table and works out which characters belong to one Chinese script only. The test
 * then opens one panel after another and runs Check on it as it opened and again after each change
 * of language. Check adds what it finds to faults, which is asserted only at the end, so one run
 * reports the faults of all the screens it opened.
 */
using System.Text.RegularExpressions;
using Engine.Assets;
using Engine.Interface;
using PicturesTests.Walking;
using Xunit;

namespace PicturesTests;

/// <summary>Opens every screen and changes its language while it is open.</summary>
public sealed partial class SpokenLanguages : ByHand
{
    /// <summary>
    /// The order must match columns 1, 2 and 3 of the text table, because ReadTexts pairs them by
    /// position.
    /// </summary>
    static readonly EGameLanguage[] languages = [EGameLanguage.SimplifiedChinese, EGameLanguage.TraditionalChinese, EGameLanguage.English];

    /// <summary>Texts that are the same in every language: names of players and of the languages themselves.</summary>
    static readonly HashSet<string> everywhere = ["Leo", "English", "简体中文", "繁體中文"];

    /// <summary>
    /// A set, because a screen is checked twice in the language it opened in and would otherwise
    /// report the same fault twice.
    /// </summary>
    readonly SortedSet<string> faults = [];
    readonly Dictionary<EGameLanguage, HashSet<string>> words = [];
    readonly HashSet<char> simplified = [], traditional = [];

    [Fact]
    public void Each_screen_is_completely_translated_and_its_texts_fit()
    {
        ReadTexts();
        WaitFor(PlayHud.Open());
        var panels = 0;
        foreach (var name in Enum.GetValues<PanelEnum>().Where(UIManager.HasPanel))
        {
            UIManager.OpenPanel($"{name}");
            Step(20);
            // A panel that has not appeared after 20 steps is skipped and not counted. The count
            // at the end keeps the test from passing when hardly any have opened.
            if (!UIManager.TryGetPanel<UIPanel>(name, out _))
                continue;
            panels++;
            Check($"{name}");
            foreach (var language in languages)
            {
                LocalizationManager.SetGameLanguage(language);
                Step(10);
                Check($"{name}");
            }
            WaitFor(UIManager.Close(name));
        }
        Assert.True(panels > 30, $"Only {panels} screens have opened.");
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    /// <summary>Reads all texts, and finds the characters that only simplified or only traditional Chinese has.</summary>
    void ReadTexts()
    {
        var rows = Content.Recipes.TextRecipe.Files(PictureTest.FindRoot())
            .SelectMany(static file => Csv.Read(File.ReadAllText(file)).Skip(1)).Select(static row => row.Cells).ToArray();
        // An empty second cell means that the first cell is itself the simplified text. This must
        // happen before the words and characters are gathered below.
        foreach (var row in rows.Where(static row => row[1] == ""))
            row[1] = row[0];
        foreach (var (language, column) in languages.Zip([1, 2, 3]))
            words[language] = [.. rows.Select(row => row[column])];
        simplified.UnionWith(rows.SelectMany(static row => row[1]).Where(IsChinese));
        traditional.UnionWith(rows.SelectMany(static row => row[2]).Where(IsChinese));
        // Copied to an array, because Intersect is lazy and would otherwise read the sets while
        // they are being changed. A character found in both columns says nothing about the script
        // and is removed from both.
        var both = simplified.Intersect(traditional).ToArray();
        simplified.ExceptWith(both);
        traditional.ExceptWith(both);
    }

    void Check(string screen)
    {
        var language = LocalizationManager.CurLanguage;
        foreach (var label in Roots.Shown.SelectMany(static root => root.Walk()).OfType<TextElement>().Where(IsSeen))
        {
            var text = Tag().Replace(label.Text, "");
            var where = $"{screen}, {language}: {label.Name} in {label.Parent}, '{text}'";
            if (text.StartsWith('#'))
                faults.Add($"{where} has no translation");
            else if (!everywhere.Contains(text) && IsForeign(text, language))
                faults.Add($"{where} is in another language");
            // A shortened label is a fault in any case. Otherwise only labels that don't wrap are
            // measured, except those whose parent has the class running, and one unit of excess
            // width is tolerated.
            if (label.IsElided || label.Resolved.WhiteSpace != WhiteSpace.Normal && !label.Parent!.HasClass("running")
                && label.MeasureWidth(text) > label.InnerBox.Width + 1)
                faults.Add($"{where} has too little room");
        }
    }

    bool IsForeign(string text, EGameLanguage language) => language switch
    {
        EGameLanguage.English => text.Any(IsChinese),
        EGameLanguage.SimplifiedChinese => text.Any(traditional.Contains) || IsEnglish(text, language),
        _ => text.Any(simplified.Contains) || IsEnglish(text, language),
    };

    /// <summary>
    /// A text that is the same in both languages, such as a name, is in both word sets and so isn't
    /// a fault.
    /// </summary>
    bool IsEnglish(string text, EGameLanguage language) => words[EGameLanguage.English].Contains(text) && !words[language].Contains(text);

    static bool IsChinese(char letter) => letter is >= '\u3400' and <= '\u9fff';

    static bool IsSeen(TextElement label)
    {
        // A hidden ancestor hides the label too, so the whole chain of parents is checked.
        for (Element? above = label; above != null; above = above.Parent)
            if (above.Resolved.Display == Display.None || above.Resolved.Visibility == Visibility.Hidden)
                return false;
        return label.Text.Length > 0;
    }

    [GeneratedRegex("<[^>]*>")]
    private static partial Regex Tag();
}
