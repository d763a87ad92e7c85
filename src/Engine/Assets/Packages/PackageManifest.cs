using System.Globalization;
using System.Security.Cryptography;
using System.Text;

namespace Engine.Assets;

/// <summary>Lists the bundles of one version of a package and the assets in them. The last line holds a hash of all others.</summary>
public sealed class PackageManifest
{
    readonly Dictionary<string, PackedAsset> assets = [];

    public PackageManifest(string package, string version, IEnumerable<PackedAsset> assets)
    {
        Package = package;
        Version = version;
        foreach (var asset in assets)
            this.assets[asset.Info.Address] = asset;
        Bundles = [.. this.assets.Values.Select(asset => asset.Bundle).Distinct()];
    }

    public string Package { get; }

    public string Version { get; }

    public IReadOnlyList<PackageBundle> Bundles { get; }

    public IReadOnlyDictionary<string, PackedAsset> Assets => assets;

    public static string FileName(string package, string version) => $"{package}_{version}.manifest";

    /// <summary>Returns the name of the file on the host that contains the newest version.</summary>
    public static string VersionFileName(string package) => $"{package}.version";

    public byte[] Write()
    {
        var text = new StringBuilder();
        text.Append(CultureInfo.InvariantCulture, $"package {Package} {Version}\n");
        foreach (var bundle in assets.Values.GroupBy(asset => asset.Bundle))
        {
            text.Append(CultureInfo.InvariantCulture, $"bundle {bundle.Key.Hash} {bundle.Key.Size}\n");
            foreach (var (info, _, offset) in bundle)
                text.Append(CultureInfo.InvariantCulture, $"asset {info.Kind} {offset} {info.Size} {info.Hash} {info.Address}\n");
        }
        var lines = text.ToString();
        return Encoding.UTF8.GetBytes($"{lines}end {Prove(lines)}\n");
    }

    /// <summary>
    /// Reads a manifest. Throws <see cref="InvalidDataException"/> unless it is intact and belongs to this package and version.
    /// </summary>
    public static PackageManifest Read(ReadOnlySpan<byte> file, string package, string version)
    {
        var text = Encoding.UTF8.GetString(file);
        var end = text.LastIndexOf("end ", StringComparison.Ordinal);
        if (end < 0 || text[end..] != $"end {Prove(text[..end])}\n" || !text.StartsWith($"package {package} {version}\n"))
            throw new InvalidDataException($"the manifest of {package} {version} is damaged, or is not the one that was asked for");
        var assets = new List<PackedAsset>();
        var bundle = new PackageBundle("", 0);
        foreach (var line in text[..end].Split('\n', StringSplitOptions.RemoveEmptyEntries).Skip(1))
            if (line.Split(' ', 6) is ["asset", var kind, var offset, var size, var hash, var address]
                && TryRead(offset, out var start) && TryRead(size, out var length) && start <= bundle.Size - length)
                assets.Add(new PackedAsset(new AssetInfo(address, kind, length, hash), bundle, start));
            // The name is used as a path, so only hexadecimal digits are allowed.
            else if (line.Split(' ') is ["bundle", { Length: 64 } name, var bytes] && name.All(char.IsAsciiHexDigitLower)
                && TryRead(bytes, out var all))
                bundle = new PackageBundle(name, all);
            else
                throw new InvalidDataException($"the manifest of {package} {version} has an invalid line: {line}");
        return new PackageManifest(package, version, assets);
    }

    static bool TryRead(string text, out long number) => long.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out number);

    static string Prove(string text) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(text)));
}
