using Engine.Assets;

namespace Veyra.Update;

/// What the update screens say in English, which stands behind the Chinese. The game's own texts come later.
public sealed class UpdateLanguageConfig : DataAsset
{
    const string Location = "Update/UpdateLanguageConfig.asset";

    static readonly Lazy<UpdateLanguageConfig?> loaded = new(static () =>
        AssetStore.With(Location) is var store && store.Has(Location) ? store.LoadNow(Location).Get<UpdateLanguageConfig>() : null);

    public Dictionary<string, string> english = [];

    internal static string Translate(string text) => loaded.Value?.english.GetValueOrDefault(text) is { } second ? $"{text} {second}" : text;
}
