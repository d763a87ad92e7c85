namespace Engine.Assets;

/// <summary>
/// A source of assets, such as a folder or a package. Addresses such as "Config/StartConfig/FlowConfig.prefab" are case-sensitive keys. All
/// members may be called from any thread.
/// </summary>
public interface IAssetSource
{
    /// <summary>Returns the data of an asset, or null if there is none with this address.</summary>
    AssetInfo? Find(string address);

    /// <summary>
    /// Opens the file of an asset. The caller closes the stream. Throws <see cref="FileNotFoundException"/> for an unknown address.
    /// </summary>
    Stream Open(string address);

    /// <summary>Returns all addresses that begin with the prefix.</summary>
    IEnumerable<string> List(string prefix);
}
