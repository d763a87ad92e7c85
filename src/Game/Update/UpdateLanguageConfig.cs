using Engine.Assets;
using Veyra.Framework.Manager;
using Veyra.Framework.UI;

namespace Veyra.Update;

/// What the update screens say in English. It stands behind the Chinese for who never chose a language. The game's own
/// texts come later.
public sealed class UpdateLanguageConfig : DataAsset
{
    const string Location = "Update/UpdateLanguageConfig.asset";

    /// For what is said before there are any files.
    static readonly Dictionary<string, string> first = new() { ["系统提示"] = "Notice", ["初始化失败"] = "The game can't start", ["重试"] = "Try again", ["退出"] = "Quit" };

    static UpdateLanguageConfig? loaded;

    public Dictionary<string, string> english = [];

    static EGameLanguage Language => (EGameLanguage)PlayerPrefsUtil.GetIntValue(PlayerPrefsUtil.Language, 0);

    internal static string Translate(string text) => (Load()?.english ?? first).GetValueOrDefault(text) is not { } second ? text : Language switch
    {
        EGameLanguage.Auto => $"{text} {second}",
        EGameLanguage.English => second,
        _ => text,
    };

    static UpdateLanguageConfig? Load() =>
        loaded ??= AssetStore.With(Location) is var store && store.Has(Location) ? store.LoadNow(Location).Get<UpdateLanguageConfig>() : null;
}
