using System.Text.RegularExpressions;
using Engine.Assets;
using Veyra.Config;

namespace Content;

/// <summary>Finds keys of texts, which documents, tables and data write with a # before them.</summary>
static partial class TextKeys
{
    const string Texts = "Lang/Lan_zh-CN.bytes";

    /// <summary>Requires the texts of all keys in a file.</summary>
    internal static void Need(string content, string path, IOutput output)
    {
        var line = 0;
        foreach (var text in content.Split('\n'))
        {
            line++;
            foreach (var key in Key().Matches(text).Select(static match => match.Value).Where(static key => !Color().IsMatch(key)))
                output.Need(key, path, line);
        }
    }

    /// <summary>Returns all keys, with their # mark.</summary>
    internal static HashSet<string> Read(string folder, Dictionary<string, AssetInfo> assets)
    {
        var keys = new HashSet<string>();
        if (!assets.TryGetValue(Texts, out var file))
            return keys;
        var texts = new Decoder { data = File.ReadAllBytes(Path.Combine(folder, file.Hash)) };
        while (texts.HasMore)
        {
            keys.Add("#" + texts.ReadString());
            texts.ReadString();
        }
        return keys;
    }

    /// <summary>Matches whole values only: a quoted text, a cell, or an element of a list.</summary>
    [GeneratedRegex("""(?<=^|[",|])#[^",|\r]+(?=$|[",|\r])""")]
    private static partial Regex Key();

    [GeneratedRegex("^#[0-9A-Fa-f]{3,8}$")]
    private static partial Regex Color();
}
