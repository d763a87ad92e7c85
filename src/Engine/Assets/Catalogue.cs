using System.Globalization;

namespace Engine.Assets;

/// <summary>
/// Reads and writes the list of a package's assets. Each line holds kind, size, hash and address. The files are named by their hash.
/// </summary>
public static class Catalogue
{
    public const string FileName = "catalogue";

    public static Dictionary<string, AssetInfo> Read(string path)
    {
        var assets = new Dictionary<string, AssetInfo>();
        var number = 0;
        foreach (var line in File.ReadLines(path))
        {
            number++;
            if (line.Split(' ', 4) is not [var kind, var digits, var hash, var address]
                || !long.TryParse(digits, CultureInfo.InvariantCulture, out var size))
                throw new InvalidDataException($"{path}({number}): each line needs kind, size, hash and address.");
            assets[address] = new AssetInfo(address, kind, size, hash);
        }
        return assets;
    }

    /// <summary>Writes the list through a temporary file, so that other processes always read a complete list.</summary>
    public static void Write(string path, IEnumerable<AssetInfo> assets)
    {
        File.WriteAllLines(path + ".new", assets.OrderBy(asset => asset.Address, StringComparer.Ordinal)
            .Select(asset => string.Create(CultureInfo.InvariantCulture, $"{asset.Kind} {asset.Size} {asset.Hash} {asset.Address}")));
        File.Move(path + ".new", path, overwrite: true);
    }
}
