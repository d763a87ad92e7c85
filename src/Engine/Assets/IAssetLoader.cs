namespace Engine.Assets;

/// <summary>Turns files of one kind into assets.</summary>
public interface IAssetLoader
{
    /// <summary>Kind of the files, as written in catalogues.</summary>
    string Kind { get; }

    /// <summary>Type of the assets that <see cref="Load"/> returns, or a base of it.</summary>
    Type AssetType { get; }

    /// <summary>Replaces missing and broken assets; null if there is no sensible replacement.</summary>
    object? Placeholder => null;

    /// <summary>
    /// Loads an asset. Called on worker threads. If it throws, the asset fails with the exception's message as the reason.
    /// </summary>
    object Load(AssetFile file);

    /// <summary>
    /// Copies the content of a newer asset into one that is in use. Returns false if that isn't supported. In that case only new requests
    /// get the newer asset.
    /// </summary>
    bool TryRenew(object asset, object newer) => false;
}
