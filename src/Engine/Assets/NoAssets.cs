/*
 * Acts as an empty source: searches find nothing, and opening any address throws.
 */
namespace Engine.Assets;

sealed class NoAssets : IAssetSource
{
    public AssetInfo? Find(string address) => null;

    public Stream Open(string address) => throw new FileNotFoundException("No package is open.", address);

    public IEnumerable<string> List(string prefix) => [];
}
