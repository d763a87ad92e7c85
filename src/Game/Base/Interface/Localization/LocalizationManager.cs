using System.Globalization;
using System.Text;
using Engine.Assets;
using Engine.Input;
using Engine.Interface;
using Veyra.Config;
using Decoder = Veyra.Config.Decoder;

namespace Veyra.Base.Interface;

/// <summary>
/// Provides texts and fonts in the current language. A text that begins with # or #AI# is a key. Other texts may contain phrases, which are
/// translated when they are shown: see <see cref="Phrase"/>.
/// </summary>
public sealed class LocalizationManager : BaseManager<LocalizationManager>
{
    const string KeyMark = "#", LongMark = "#AI#";

    /// <summary>
    /// Texts that are built into the program, by key. Each row contains all languages. They are used before the language files are loaded.
    /// </summary>
    static readonly Dictionary<string, List<string>> firstTexts = [];

    static List<string> firstLanguages = [];
    static EGameLanguage curLanguage;
    static bool isTableInit;
    static StringBuilder? outputString;

    Pad? padInHand;

    readonly Dictionary<string, string> langDics = [];
    readonly Dictionary<int, Font?> fontAssetsDics = [];
    readonly Dictionary<string, string> cachedLocalizationKey = [];

    public static EGameLanguage CurLanguage => curLanguage;

    /// <summary>Name of the current language, as used in file names.</summary>
    public static string CurLanguageName => NameOf(curLanguage);

    /// <summary>Number of changes to the texts. A label whose stored number is lower must be updated.</summary>
    internal static int TextsVersion { get; private set; }

    /// <summary>
    /// Reads the built-in texts and selects the language. At the first start, the language of the operating system is chosen and stored.
    /// </summary>
    public static void Begin(string sheet)
    {
        firstTexts.Clear();
        foreach (var (_, cells) in Csv.Read(sheet))
            firstTexts[cells[0]] = cells;
        firstLanguages = firstTexts["key"];
        curLanguage = (EGameLanguage)PlayerPrefsUtil.GetIntValue(PlayerPrefsUtil.Language, 0);
        if (curLanguage is not (EGameLanguage.English or EGameLanguage.SimplifiedChinese or EGameLanguage.TraditionalChinese))
        {
            curLanguage = Define.language == EGameLanguage.Auto ? LanguageOf(CultureInfo.CurrentUICulture.Name) : Define.language;
            PlayerPrefsUtil.SetIntValue(PlayerPrefsUtil.Language, (int)curLanguage);
        }
        Font.Language = CurLanguageName;
    }

    /// <summary>Returns the language for a culture of the operating system, such as zh-Hant-HK.</summary>
    internal static EGameLanguage LanguageOf(string culture) => culture.Split('-') switch
    {
        ["zh", .. var places] => places.Any(static place => place is "Hant" or "TW" or "HK" or "MO") ? EGameLanguage.TraditionalChinese
            : EGameLanguage.SimplifiedChinese,
        _ => EGameLanguage.English,
    };

    public static void SetGameLanguage(EGameLanguage language)
    {
        curLanguage = language;
        if (language != EGameLanguage.Auto)
            p_instance!.ChangeLanguage($"Lang/Lan_{NameOf(language)}.bytes").Forget();
        p_instance!.cachedLocalizationKey.Clear();
    }

    /// <summary>Returns the text for a key without its mark, or the key itself if there is no text.</summary>
    public static string Translate(string? key) => string.IsNullOrEmpty(key) ? "" : TryFind(key, key, out var text) ? text : key;

    /// <summary>Returns the marked key for a text, for use in labels. A text that isn't a key is returned unchanged.</summary>
    public static string Mark(string? text) => string.IsNullOrEmpty(text) ? "" : TryFind(text, text, out _) ? KeyMark + text : text;

    /// <summary>Returns the text for a marked key. Any other text is returned unchanged, apart from its phrases.</summary>
    public static string GetString(string? key)
    {
        if (string.IsNullOrEmpty(key))
            return "";
        if (key[0] == KeyCaps.Mark)
            return KeyCaps.Say(key[1..]);
        if (key.StartsWith(KeyMark, StringComparison.Ordinal)
            && TryFind(key, key.Replace(key.StartsWith(LongMark, StringComparison.Ordinal) ? LongMark : KeyMark, ""), out var text))
            return text;
        if (isTableInit)
            p_instance?.SetOutputString(key);
        return Phrase.Say(key, static part => part.StartsWith(KeyCaps.Mark) ? KeyCaps.Say(part[1..])
            : Translate(part.StartsWith(KeyMark, StringComparison.Ordinal) ? part[1..] : part));
    }

    /// <summary>Returns the font of a font set, or null if the set has no font in this language.</summary>
    public static async Task<Font?> GetFontAsset(int fontSetId)
    {
        if (!isTableInit)
            return null;
        var fonts = p_instance!.fontAssetsDics;
        if (fonts.TryGetValue(fontSetId, out var known))
            return known;
        var path = ConfigLoader.LocalizationFontSetMap.TryGetValue(fontSetId, out var set) ? curLanguage switch
        {
            EGameLanguage.English => set.englishFont,
            EGameLanguage.SimplifiedChinese => set.simplifiedChineseFont,
            EGameLanguage.TraditionalChinese => set.traditionalChineseFont,
            _ => null,
        } : null;
        var font = string.IsNullOrEmpty(path) ? null : await LoaderManager.LoadAssetAsync<Font>(path);
        fonts.TryAdd(fontSetId, font);
        return font;
    }

    public static void LoadFontAsset(string fontName, Action<Font?>? onLoaded)
    {
        if (LoaderManager.ContainsKey(fontName))
            Load().Forget();
        else
            Log.Error($"LocalizationManager --- FontAsset '{fontName}' not found.");

        async Task Load()
        {
            var font = await LoaderManager.LoadAssetAsync<Font>(fontName);
            onLoaded?.Invoke(font);
        }
    }

    public static ConfigEnum.GameLanguage GetIndexBySteamLanguage(string steamLanguage) => steamLanguage switch
    {
        SteamLanguage.SimplifiedChinese => ConfigEnum.GameLanguage.SimplifiedChinese,
        SteamLanguage.TraditionalChinese => ConfigEnum.GameLanguage.TraditionalChinese,
        _ => ConfigEnum.GameLanguage.English,
    };

    /// <summary>Starts or stops recording all texts that are looked up, for translators.</summary>
    public static void OpenOutputString(bool on)
    {
        outputString = on ? new StringBuilder() : null;
        Log.Info($"LocalizationManager --- Start Record:{(on ? "Open" : "Close")}");
    }

    public void SetOutputString(string text) => outputString?.AppendLine(text);

    public async Task ChangeLanguage(string path)
    {
        var wanted = curLanguage;
        var file = await LoaderManager.LoadAssetAsync<TextAsset>(path)
            ?? throw new FileNotFoundException($"There is no language file '{path}'.");
        // The player has chosen another language in the meantime.
        if (curLanguage != wanted)
            return;
        var decoder = new Decoder { data = file.Bytes };
        langDics.Clear();
        fontAssetsDics.Clear();
        try
        {
            while (decoder.HasMore)
                langDics.Add(decoder.ReadString(), decoder.ReadString());
        }
        catch (Exception exception)
        {
            Log.Exception(exception, $"{path}, after {langDics.Count} texts");
        }
        // Discards texts that were cached while the new table was loading.
        cachedLocalizationKey.Clear();
        isTableInit = true;
        TextsVersion++;
        Font.Language = CurLanguageName;
        RefreshShowingUI();
    }

    /// <summary>Updates all texts when the player switches between keyboard and gamepad, because they may name keys.</summary>
    protected override void OnUpdate(float deltaTime)
    {
        if (padInHand == Devices.PadInHand)
            return;
        padInHand = Devices.PadInHand;
        TextsVersion++;
        RefreshShowingUI();
        foreach (var root in UIManager.IsInit ? UIManager.RootViewDict.Values : [])
            root.SetClass("pad", padInHand != null);
    }

    /// <summary>Updates the texts of all open panels. Hidden panels are updated when they are shown again.</summary>
    public void RefreshShowingUI()
    {
        foreach (var root in UIManager.IsInit ? UIManager.RootViewDict.Values.Union(Roots.Shown) : Roots.Shown)
            RefreshShowingUI(root);
    }

    /// <summary>Updates all texts below this element, because the language may have changed while it was hidden.</summary>
    public static void RefreshTexts(Element element) => p_instance?.RefreshShowingUI(element);

    public void RefreshShowingUI(Element element)
    {
        if (element is MLabel label)
            label.RefreshText();
        else if (element is MLabelPro labelPro)
            labelPro.RefreshText();
        else
            foreach (var child in element.Children)
                RefreshShowingUI(child);
    }

    static bool TryFind(string key, string bare, out string text)
    {
        var isFound = TryFindPlain(key, bare, out text);
        text = KeyCaps.Fill(text);
        return isFound;
    }

    static bool TryFindPlain(string key, string bare, out string text)
    {
        var manager = isTableInit ? p_instance : null;
        if (manager?.cachedLocalizationKey.TryGetValue(key, out text!) == true)
            return true;
        if (manager?.langDics.TryGetValue(bare, out text!) != true)
            return TryFindFirst(bare, out text);
        manager.cachedLocalizationKey[key] = text;
        manager.SetOutputString(text);
        return true;
    }

    static bool TryFindFirst(string key, out string text)
    {
        text = "";
        if (firstLanguages.IndexOf(CurLanguageName) is var column and > 0 && firstTexts.TryGetValue(key, out var row))
            text = row[column] is { Length: > 0 } own ? own : key;
        return text.Length > 0;
    }

    static string NameOf(EGameLanguage language) => language switch
    {
        EGameLanguage.SimplifiedChinese => "zh-CN",
        EGameLanguage.TraditionalChinese => "zh-TW",
        _ => "en-US",
    };
}
