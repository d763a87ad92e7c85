using System.Collections.Concurrent;

namespace Engine.Assets;

/// The loaders by kind. Add yours before the first asset of the kind is wanted.
public static class AssetLoaders
{
    static readonly ConcurrentDictionary<string, IAssetLoader> loaders = new();

    /// Asked for each single value of a data file.
    static readonly ConcurrentDictionary<Type, bool> assetTypes = new();

    static AssetLoaders()
    {
        Add(new TextLoader());
        Add(new MeshLoader());
        Add(new TextureLoader());
        Add(new PlacementLoader());
        Add(new MaterialLoader());
        Add(new DataLoader());
        Add(new TemplateLoader());
        Add(new Interface.FontLoader());
        Add(new Animation.ClipLoader());
        Add(new Sound.SoundLoader());
        Add(new Entities.EntitySceneLoader());
    }

    public static void Add(IAssetLoader loader)
    {
        loaders[loader.Kind] = loader;
        assetTypes.Clear();
    }

    internal static IAssetLoader Of(string kind) =>
        loaders.TryGetValue(kind, out var loader) ? loader : throw new NotSupportedException($"nothing loads the kind '{kind}'");

    /// Whether values of this type are assets, which files name by address.
    public static bool IsAsset(Type type) => assetTypes.GetOrAdd(type, static type =>
        type != typeof(object) && loaders.Values.Any(loader => loader.AssetType.IsAssignableFrom(type)));

    internal static object? PlaceholderFor(Type type) =>
        loaders.Values.Select(loader => loader.Placeholder).FirstOrDefault(type.IsInstanceOfType);
}
