/*
 * Keeps assets in a dictionary by address and serves them to an AssetStore. Adding an address
 * again replaces its content, which is how tests imitate a saved file.
 */
using System.Text;
using Engine.Assets;

namespace EngineTests;

/// <summary>An asset source that tests fill by hand. It records the opened assets.</summary>
sealed class MemoryAssets : IAssetSource
{
    readonly Dictionary<string, (AssetInfo Info, byte[] Bytes)> assets = [];

    public List<string> Opened { get; } = [];

    public void Add(string address, string kind, string text) => Add(address, kind, Encoding.UTF8.GetBytes(text));

    /// <summary>
    /// The hash comes from the bytes, so changed content also gives a changed AssetInfo.
    /// </summary>
    public void Add(string address, string kind, byte[] bytes) =>
        assets[address] = (new AssetInfo(address, kind, bytes.Length,
            Convert.ToHexString(System.Security.Cryptography.SHA1.HashData(bytes))), bytes);

    public AssetInfo? Find(string address) => assets.TryGetValue(address, out var asset) ? asset.Info : null;

    public Stream Open(string address)
    {
        // The lock lets several threads open assets at once without damaging the list.
        lock (Opened)
            Opened.Add(address);
        // An unknown address throws here, whereas Find returns null.
        return new MemoryStream(assets[address].Bytes);
    }

    public IEnumerable<string> List(string prefix) => assets.Keys.Where(address => address.StartsWith(prefix, StringComparison.Ordinal));
}
