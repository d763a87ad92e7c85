using Engine.Assets;
using Veyra.Framework.Manager;
using Veyra.Framework.UI;

namespace Veyra.Update;

/// What the update screens say in English. It stands behind the Chinese for who never chose a language. The game's own
/// texts come later.
public sealed class UpdateLanguageConfig : DataAsset
{
    const string Location = "Update/UpdateLanguageConfig.asset";

    static readonly Lazy<UpdateLanguageConfig?> loaded = new(static () =>
        AssetStore.With(Location) is var store && store.Has(Location) ? store.LoadNow(Location).Get<UpdateLanguageConfig>() : null);

    public Dictionary<string, string> english = [];

    static EGameLanguage Language => (EGameLanguage)PlayerPrefsUtil.GetIntValue(PlayerPrefsUtil.Language, 0);

    internal static string Translate(string text) => loaded.Value?.english.GetValueOrDefault(text) is not { } second ? text : Language switch
    {
        EGameLanguage.Auto => $"{text} {second}",
        EGameLanguage.English => second,
        _ => text,
    };
}
