/*
 * Looks up texts and fonts for the current language. SetGameLanguage picks a file, ChangeLanguage
 * reads it into _langDics, empties the caches and has the labels on display fetch their texts
 * again. Translate and GetString share TryFind, which remembers each hit under the key as it was
 * asked for. Until the first table is read, keys come back unchanged and fonts are null.
 */
using System.Text;
using Engine;
using Engine.Assets;
using Engine.Interface;
using Veyra.Framework.Core;
using Veyra.Framework.Manager;
using Veyra.Framework.UI;
using Veyra.Gameplay.Config;
using Decoder = Veyra.Gameplay.Config.Decoder;

namespace Veyra.Localization;

/// Texts and fonts of the language that is played in. A text that begins with # or #AI# is a key.
public sealed class LocalizationManager : BaseManager<LocalizationManager>
{
    const string Mark = "#", LongMark = "#AI#";

    /// <summary>
    /// For a language without an entry here, SetGameLanguage starts no load and the present table
    /// stays.
    /// </summary>
    static readonly Dictionary<EGameLanguage, string> files = new()
    {
        [EGameLanguage.Auto] = "Lang/Lan_zh-CN_en-US.bytes",
        [EGameLanguage.English] = "Lang/Lan_en-US.bytes",
        [EGameLanguage.SimplifiedChinese] = "Lang/Lan_zh-CN.bytes",
        [EGameLanguage.TraditionalChinese] = "Lang/Lan_zh-TW.bytes",
    };

    static EGameLanguage _curLanguage;
    /// <summary>
    /// Stays true after the first load, so during a later switch the old table goes on answering
    /// until the new file is there.
    /// </summary>
    static bool _isTableInit;
    static StringBuilder? _outputString;

    readonly Dictionary<string, string> _langDics = [];
    readonly Dictionary<int, Font?> _fontAssetsDics = [];
    readonly Dictionary<string, string> _cachedLocalizationKey = [];

    public static EGameLanguage CurLanguage => _curLanguage;

    public static void SetGameLanguage(EGameLanguage language)
    {
        // Changes at once, while the texts follow when the file has loaded.
        _curLanguage = language;
        if (files.TryGetValue(language, out var path))
            p_instance!.ChangeLanguage(path).Forget();
        p_instance!._cachedLocalizationKey.Clear();
    }

    /// The text of a key without its mark.
    public static string Translate(string? key)
    {
        if (string.IsNullOrEmpty(key))
            return "";
        return _isTableInit && p_instance!.TryFind(key, key, out var text) ? text : key;
    }

    /// The text of a marked key; any other text as it is.
    public static string GetString(string? key)
    {
        if (string.IsNullOrEmpty(key))
            return "";
        if (!_isTableInit)
            return key;
        if (key.StartsWith(Mark, StringComparison.Ordinal))
        {
            // The long mark is tested first because it also begins with the short one: "#AI#menu"
            // must become "menu", and taking out # alone would leave "AImenu".
            var bare = key.Replace(key.StartsWith(LongMark, StringComparison.Ordinal) ? LongMark : Mark, "");
            if (p_instance!.TryFind(key, bare, out var text))
                return text;
        }
        // Unmarked texts and unknown keys are recorded at each call, whereas TryFind records a
        // found text only when it enters the cache.
        p_instance!.SetOutputString(key);
        return key;
    }

    /// Null for a set that has no font in this language.
    public static async Task<Font?> GetFontAsset(int fontSetId)
    {
        // Nothing is cached here, so the same set can still get its font once the table is ready.
        if (!_isTableInit)
            return null;
        var fonts = p_instance!._fontAssetsDics;
        if (fonts.TryGetValue(fontSetId, out var known))
            return known;
        var path = ConfigLoader.LocalizationFontSetMap.TryGetValue(fontSetId, out var set) ? _curLanguage switch
        {
            EGameLanguage.English => set.englishFont,
            EGameLanguage.SimplifiedChinese or EGameLanguage.Auto => set.simplifiedChineseFont,
            EGameLanguage.TraditionalChinese => set.traditionalChineseFont,
            _ => null,
        } : null;
        var font = string.IsNullOrEmpty(path) ? null : await LoaderManager.LoadAssetAsync<Font>(path);
        // Another call may have stored the same set during the await; TryAdd keeps that entry
        // where Add would throw. Null is stored too, so a set without a font isn't searched for
        // again.
        fonts.TryAdd(fontSetId, font);
        return font;
    }

    /// <summary>
    /// When the asset is missing, an error is logged and onLoaded isn't called.
    /// </summary>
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

    /// Collects every text that is looked up, for translators.
    public static void OpenOutputString(bool on)
    {
        // Switching on again starts with an empty collection and drops the one before.
        _outputString = on ? new StringBuilder() : null;
        Log.Info($"LocalizationManager --- Start Record:{(on ? "Open" : "Close")}");
    }

    public void SetOutputString(string text) => _outputString?.AppendLine(text);

    public async Task ChangeLanguage(string path)
    {
        // Throws before anything is cleared, so a missing file leaves the old table in use.
        var file = await LoaderManager.LoadAssetAsync<TextAsset>(path) ?? throw new FileNotFoundException($"There is no language file '{path}'.");
        var decoder = new Decoder { data = file.Bytes };
        _langDics.Clear();
        _fontAssetsDics.Clear();
        try
        {
            // The file alternates key and text, and C# evaluates arguments from left to right, so
            // the first read is the key. A duplicate key throws and ends the reading; the texts
            // before it stay, and the table still counts as ready.
            while (decoder.HasMore)
                _langDics.Add(decoder.ReadString(), decoder.ReadString());
        }
        catch (Exception exception)
        {
            Log.Exception(exception, $"{path}, after {_langDics.Count} texts");
        }
        // What was looked up meanwhile came from the old table.
        _cachedLocalizationKey.Clear();
        _isTableInit = true;
        RefreshShowingUI();
    }

    /// On the screen, the phone and the pad.
    public void RefreshShowingUI()
    {
        if (UIManager.IsInit)
            foreach (var root in UIManager.RootViewDict.Values)
                RefreshShowingUI(root);
    }

    /// <summary>
    /// Goes down the tree depth first and stops at a label, whose own children aren't visited.
    /// </summary>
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

    bool TryFind(string key, string bare, out string text)
    {
        if (_cachedLocalizationKey.TryGetValue(key, out text!))
            return true;
        if (!_langDics.TryGetValue(bare, out text!))
            return false;
        _cachedLocalizationKey[key] = text;
        SetOutputString(text);
        return true;
    }
}
