namespace Engine.Assets;

/// Where assets come from: a folder, a package. An address such as "Config/StartConfig/FlowConfig.prefab" is a key,
/// compared letter for letter. All members may be called from any thread.
public interface IAssetSource
{
    /// Null when there is no such asset.
    AssetInfo? Find(string address);

    /// The caller closes the stream. Throws FileNotFoundException for an unknown address.
    Stream Open(string address);

    /// All addresses that begin with the prefix.
    IEnumerable<string> List(string prefix);
}
