/*
 * Keeps the results of a build in a text file with one record per line and tabs between the
 * fields. A "job" line opens a result, and the "made" and "need" lines after it belong to that
 * result until the next "job". Read and Write must therefore agree on the order of fields and
 * lines.
 */
using System.Globalization;
using Engine.Assets;

namespace Content;

/// <summary>Reads and writes the results of the last build as a text file.</summary>
static class Memory
{
    /// <summary>Returns the results; none if the file is missing or damaged.</summary>
    public static Dictionary<string, Result> Read(string path)
    {
        var results = new Dictionary<string, Result>();
        if (!File.Exists(path))
            return results;
        // Takes lines that come before the first "job"; it isn't in the dictionary, so they are
        // dropped.
        var result = new Result("", [], []);
        foreach (var line in File.ReadLines(path))
            switch (line.Split('\t'))
            {
                case ["job", var key, var name]:
                    results[name] = result = new Result(key, [], []);
                    break;
                case ["made", var kind, var size, var hash, var address]:
                    result.Assets.Add(new AssetInfo(address, kind, long.Parse(size, CultureInfo.InvariantCulture), hash));
                    break;
                case ["need", var number, var source, var address]:
                    result.Needs.Add((address, source, int.Parse(number, CultureInfo.InvariantCulture)));
                    break;
                default:
                    // One line of another shape discards all results read so far.
                    return [];
            }
        return results;
    }

    public static void Write(string path, IEnumerable<KeyValuePair<string, Result>> results)
    {
        // The writer must be closed before the move below. A run that breaks off while writing
        // leaves the last file untouched.
        using (var file = new StreamWriter(path + ".new"))
            foreach (var (name, result) in results.OrderBy(entry => entry.Key, StringComparer.Ordinal))
            {
                file.WriteLine($"job\t{result.Key}\t{name}");
                foreach (var asset in result.Assets)
                    file.WriteLine($"made\t{asset.Kind}\t{asset.Size}\t{asset.Hash}\t{asset.Address}");
                foreach (var (address, source, line) in result.Needs)
                    file.WriteLine($"need\t{line}\t{source}\t{address}");
            }
        File.Move(path + ".new", path, overwrite: true);
    }
}
