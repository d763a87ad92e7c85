using System.Text.RegularExpressions;

namespace Content.Recipes;

/// <summary>
/// Checks the lists in which the game looks up models, icons and effects by their number, and makes no assets. It reports entries
/// whose asset doesn't exist.
/// </summary>
sealed partial class AssetListRecipe(string content) : IRecipe
{
    const string Lists = "Config/AssetConfig";

    public IEnumerable<string> Sources => [Lists];

    public void Make(IOutput output)
    {
        foreach (var file in Directory.GetFiles(Path.Combine(content, Lists), "*.asset.json").Order(StringComparer.Ordinal))
        {
            var line = 0;
            foreach (var text in File.ReadLines(file))
            {
                line++;
                foreach (Match entry in AssetPath().Matches(text))
                    output.Need(entry.Groups[1].Value, $"{Lists}/{Path.GetFileName(file)}", line);
            }
        }
    }

    [GeneratedRegex("""
        "assetPath": *"([^"]+)"
        """)]
    private static partial Regex AssetPath();
}
