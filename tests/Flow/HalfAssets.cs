/*
 * Wraps an asset source and cuts off the end of the file at one address, with Find and Open
 * agreeing on the shorter size.
 */
using Engine.Assets;

namespace FlowTests;

/// <summary>The content, but one file has only its first half.</summary>
sealed class HalfAssets(IAssetSource content, string half) : IAssetSource
{
    public AssetInfo? Find(string address) =>
        content.Find(address) is { } info && address == half ? info with { Size = info.Size / 2 } : content.Find(address);

    public Stream Open(string address)
    {
        using var whole = content.Open(address);
        // The size comes from Find, so a file of 7 bytes yields its first 3.
        var bytes = new byte[Find(address)!.Size];
        whole.ReadExactly(bytes);
        return new MemoryStream(bytes);
    }

    public IEnumerable<string> List(string prefix) => content.List(prefix);
}
