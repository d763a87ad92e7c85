using System.Collections.Concurrent;

namespace Engine.Assets;

/// <summary>The registered loaders by kind. Add a loader before the first asset of its kind is requested.</summary>
public static class AssetLoaders
{
    static readonly ConcurrentDictionary<string, IAssetLoader> loaders = new();

    /// <summary>Cache for <see cref="IsAsset"/>, which is called for every value of a data file.</summary>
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

    /// <summary>Returns true if values of this type are assets, which data files refer to by address.</summary>
    public static bool IsAsset(Type type) => assetTypes.GetOrAdd(type, static type =>
        type != typeof(object) && loaders.Values.Any(loader => loader.AssetType.IsAssignableFrom(type)));

    internal static object? PlaceholderFor(Type type) =>
        loaders.Values.Select(loader => loader.Placeholder).FirstOrDefault(type.IsInstanceOfType);
}
