/*
 * Checks how a text is found by its key, how the first start picks a language, and how phrases get
 * their values. The lookup case feeds a binary file made by Write into the stage's assets, creates
 * the manager, sets a language and steps frames until the texts arrive. The language case works on
 * the UI culture and the stored preference instead.
 */
using System.Globalization;
using System.Text;
using EngineTests;

namespace GameTests.Interface;

public class LocalizationTests
{
    readonly InterfaceStage stage = new();

    [Fact]
    public void Texts_are_found_by_key_and_a_damaged_file_is_read_up_to_its_fault()
    {
        var errors = new List<string>();
        Log.Written += (_, text, _) => errors.Add(text);
        // The texts alternate between key and value. The second Hello is the fault: Bonjour stays,
        // and reading ends there, so Late is never stored.
        stage.Assets.Add("Lang/Lan_en-US.bytes", "text", Write("Hello", "Bonjour", "X#Y", "long", "Hello", "again", "Late", "lost"));
        stage.Wait(LocalizationManager.CreateInstance());
        Assert.Equal("#Hello", LocalizationManager.GetString("#Hello"));
        LocalizationManager.SetGameLanguage(EGameLanguage.English);
        // Until the file has loaded, Translate gives back the key itself, so the loop steps frames
        // until the text differs.
        while (LocalizationManager.Translate("Hello") == "Hello")
            stage.Step();

        // A leading # marks a key, and #AI# may stand in its place: #AI#X#Y looks up X#Y. Unknown
        // keys come back whole, and null becomes an empty text.
        foreach (var (key, text) in new[] { ("#Hello", "Bonjour"), ("#AI#Hello", "Bonjour"), ("Hello", "Hello"), ("#AI#X#Y", "long"),
            ("#Late", "#Late"), ("", ""), (null, "") })
            Assert.Equal(text, LocalizationManager.GetString(key));
        Assert.Equal("#Other", LocalizationManager.Translate("#Other"));
        Assert.Single(errors);
    }

    /// <summary>The first start takes the machine's language, and later starts keep it.</summary>
    [Theory]
    [InlineData("zh-CN", EGameLanguage.SimplifiedChinese)]
    [InlineData("zh-Hans-SG", EGameLanguage.SimplifiedChinese)]
    [InlineData("zh", EGameLanguage.SimplifiedChinese)]
    [InlineData("zh-TW", EGameLanguage.TraditionalChinese)]
    [InlineData("zh-Hant", EGameLanguage.TraditionalChinese)]
    [InlineData("zh-Hant-MO", EGameLanguage.TraditionalChinese)]
    [InlineData("zh-HK", EGameLanguage.TraditionalChinese)]
    [InlineData("de-DE", EGameLanguage.English)]
    [InlineData("", EGameLanguage.English)]
    public void The_first_language_is_that_of_the_machine(string culture, EGameLanguage language)
    {
        var old = CultureInfo.CurrentUICulture;
        CultureInfo.CurrentUICulture = new CultureInfo(culture);
        // A stored 0 counts as no choice yet, so Begin has to look at the culture.
        PlayerPrefsUtil.SetIntValue(PlayerPrefsUtil.Language, 0);
        LocalizationManager.Begin("key,zh-CN,zh-TW,en-US");
        CultureInfo.CurrentUICulture = old;
        Assert.Equal((language, (int)language),
            (LocalizationManager.CurLanguage, PlayerPrefsUtil.GetIntValue(PlayerPrefsUtil.Language, 0)));
    }

    [Fact]
    public void Phrases_insert_their_values_in_any_order()
    {
        var texts = new Dictionary<string, string>
            { ["a"] = "{1} after {0}", ["b"] = "{} and {}, {Name}, {Name}, {Name}, {None} {9}", ["c"] = "C" };
        // In b, each {} takes the next value and each {Name} the next Name, the last one
        // repeating: n, m, m. An inserted {0} is not filled again, and {None} and {9} stay as
        // written.
        foreach (var (text, said) in new[]
        {
            ("plain {0}", "plain {0}"),
            (Phrase.Of("a", 1.5, Phrase.Of("c")), "C after 1.5"),
            ($"<{Phrase.Of("b", "x", "{0}", "Name=n", "Name=m")}>\n{Phrase.Of("unknown {0}", "u")}",
                "<x and {0}, n, m, m, {None} {9}>\nunknown u"),
            (Phrase.Of("a", "one")[..^1] + "\x1F", " after one"),
            ("\x03\x1F", "\x03\x1F"),
        })
            Assert.Equal(said, Phrase.Say(text, key => texts.GetValueOrDefault(key, key)));
    }

    /// <summary>
    /// Each text is written as a four-byte length followed by its UTF-8 bytes. The length counts
    /// bytes, not characters.
    /// </summary>
    static byte[] Write(params string[] texts)
    {
        var file = new MemoryStream();
        var writer = new BinaryWriter(file);
        foreach (var text in texts)
        {
            writer.Write(Encoding.UTF8.GetByteCount(text));
            writer.Write(Encoding.UTF8.GetBytes(text));
        }
        return file.ToArray();
    }
}
