namespace Engine.Assets;

/// Turns the files of one kind into assets.
public interface IAssetLoader
{
    /// As catalogues write it.
    string Kind { get; }

    /// What Load gives, or a base of it.
    Type AssetType { get; }

    /// Shown in place of a missing or broken asset; null when nothing can stand in.
    object? Placeholder => null;

    /// Called on worker threads. An exception makes the asset fail, with its message as the reason.
    object Load(AssetFile file);

    /// Gives an asset in use the content of a newer one. Where that can't be, only who asks anew gets the newer one.
    bool TryRenew(object asset, object newer) => false;
}
