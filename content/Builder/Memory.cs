using System.Globalization;
using Engine.Assets;

namespace Content;

/// The results of the last build, as a text file.
static class Memory
{
    public static Dictionary<string, Result> Read(string path)
    {
        var results = new Dictionary<string, Result>();
        if (!File.Exists(path))
            return results;
        var result = new Result("", [], []);
        foreach (var line in File.ReadLines(path))
        {
            var words = line.Split('\t');
            if (words[0] == "job")
                results[words[2]] = result = new Result(words[1], [], []);
            else if (words[0] == "made")
                result.Assets.Add(new AssetInfo(words[4], words[1], long.Parse(words[2], CultureInfo.InvariantCulture), words[3]));
            else
                result.Needs.Add((words[3], words[2], int.Parse(words[1], CultureInfo.InvariantCulture)));
        }
        return results;
    }

    public static void Write(string path, IEnumerable<KeyValuePair<string, Result>> results)
    {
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
