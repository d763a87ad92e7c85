using System.IO.Hashing;
using System.Security.Cryptography;
using System.Text;
using Engine.Assets;

namespace Content;

/// <summary>Packs the cooked content into the packages that players download. Packages that haven't changed keep their version.</summary>
sealed class Packer(string content, string target)
{
    const long LargeAsset = 1 << 20;

    /// <summary>Address of the tables. They are also copied beside the packages, where the game server reads them.</summary>
    const string Tables = "Config/Data/";

    /// <summary>Average number of small assets in a bundle.</summary>
    const uint AssetsPerBundle = 64;

    /// <summary>The package of an asset, by the beginning of its address. The first match counts.</summary>
    static readonly (string Beginning, string Package)[] packages =
    [
        ("Update/", "UpdatePackage"),
        ("Fonts/", "UpdatePackage"),
        ("Audio/", "GameplayAudioPackage"),
        ("Scripts/", "GameplayScriptPackage"),
        ("", "GameplayPackage"),
    ];

    public void Run()
    {
        Directory.CreateDirectory(target);
        using var door = FolderLock.Take(target);
        // The workshop is left out: it is a tool for building the city.
        var all = Catalogue.Read(Path.Combine(content, Catalogue.FileName)).Values
            .Where(static asset => !asset.Address.StartsWith("Workshop", StringComparison.Ordinal)).ToArray();
        var assets = all
            .OrderBy(asset => asset.Address, StringComparer.Ordinal)
            .ToLookup(asset => packages.First(package => asset.Address.StartsWith(package.Beginning, StringComparison.Ordinal)).Package);
        var current = new HashSet<string> { FolderLock.FileName };
        foreach (var package in packages.Select(package => package.Package).Distinct())
        {
            var manifest = Pack(package, assets[package]);
            current.UnionWith([PackageManifest.VersionFileName(package), PackageManifest.FileName(package, manifest.Version)]);
            current.UnionWith(manifest.Bundles.Select(bundle => bundle.Hash));
        }
        foreach (var table in all.Where(static asset => asset.Address.StartsWith(Tables, StringComparison.Ordinal)))
        {
            var name = table.Address[Tables.Length..];
            current.Add(name);
            Place(name, File.ReadAllBytes(Path.Combine(content, table.Hash)));
        }
        OldFiles.Delete(target, current);
    }

    PackageManifest Pack(string package, IEnumerable<AssetInfo> assets)
    {
        var last = ReadLast(package);
        var known = last?.Assets.Values.GroupBy(asset => asset.Bundle)
            .ToDictionary(bundle => KeyOf(bundle.Select(asset => asset.Info)), bundle => bundle.Key) ?? [];
        var packed = new List<PackedAsset>();
        foreach (var group in Group(assets))
        {
            var bundle = known.GetValueOrDefault(KeyOf(group)) ?? Write(group);
            var offset = 0L;
            foreach (var asset in group)
            {
                packed.Add(new PackedAsset(asset, bundle, offset));
                offset += asset.Size;
            }
        }
        if (last != null && packed.ToHashSet().SetEquals(last.Assets.Values))
            return last;
        // The version is a time, so that it grows from build to build even on different machines.
        var manifest = new PackageManifest(package, $"v{DateTime.UtcNow:yyyy.MMdd.HHmmssfff}", packed);
        Place(PackageManifest.FileName(package, manifest.Version), manifest.Write());
        Place(PackageManifest.VersionFileName(package), Encoding.UTF8.GetBytes(manifest.Version));
        return manifest;
    }

    /// <summary>
    /// Divides assets into bundles. Large assets have a bundle of their own. For small ones their addresses decide where the next bundle
    /// begins, so that an additional asset changes only one bundle.
    /// </summary>
    static IEnumerable<List<AssetInfo>> Group(IEnumerable<AssetInfo> assets)
    {
        var group = new List<AssetInfo>();
        foreach (var asset in assets)
        {
            if (asset.Size >= LargeAsset)
            {
                yield return [asset];
                continue;
            }
            if (group.Count > 0 && XxHash32.HashToUInt32(Encoding.UTF8.GetBytes(asset.Address)) % AssetsPerBundle == 0)
            {
                yield return group;
                group = [];
            }
            group.Add(asset);
        }
        if (group.Count > 0)
            yield return group;
    }

    static string KeyOf(IEnumerable<AssetInfo> assets) => string.Join(' ', assets.Select(asset => asset.Hash));

    PackageBundle Write(List<AssetInfo> assets)
    {
        using var bytes = new MemoryStream();
        foreach (var asset in assets)
            bytes.Write(File.ReadAllBytes(Path.Combine(content, asset.Hash)));
        var bundle = new PackageBundle(Convert.ToHexStringLower(SHA256.HashData(bytes.GetBuffer().AsSpan(0, (int)bytes.Length))),
            bytes.Length);
        Place(bundle.Hash, bytes.ToArray());
        return bundle;
    }

    /// <summary>Writes a file in one step, because a server may be sending it at the same time.</summary>
    void Place(string file, byte[] bytes)
    {
        var half = Path.Combine(target, file + ".part");
        File.WriteAllBytes(half, bytes);
        File.Move(half, Path.Combine(target, file), overwrite: true);
    }

    PackageManifest? ReadLast(string package)
    {
        var versionFile = Path.Combine(target, PackageManifest.VersionFileName(package));
        if (!File.Exists(versionFile))
            return null;
        var version = File.ReadAllText(versionFile);
        try
        {
            var manifest = PackageManifest.Read(File.ReadAllBytes(Path.Combine(target, PackageManifest.FileName(package, version))),
                package, version);
            return manifest.Bundles.All(bundle => JobOutput.IsWhole(Path.Combine(target, bundle.Hash), bundle.Size)) ? manifest : null;
        }
        catch (Exception exception) when (exception is IOException or InvalidDataException)
        {
            return null;
        }
    }
}
