/*
 * Parses a style sheet to find its faults, requires the pictures it refers to, then adds its bytes
 * unchanged.
 */
using System.Text.RegularExpressions;
using Engine.Interface;

namespace Content.Steps;

/// <summary>Cooks the style sheets of the interface.</summary>
sealed partial class SheetStep : IStep
{
    public string[] Endings => [".css"];

    public int Version => Check.Version;

    public void Cook(SourceFile file, IOutput output)
    {
        _ = new StyleSheet(file.Text, (line, fault) => output.Fault(file.Path, line, fault));
        NeedPictures(file, output);
        output.Add(file.Address, "text", file.Bytes);
    }

    /// <summary>Requires the pictures that url("…") and sign("…") refer to.</summary>
    internal static void NeedPictures(SourceFile file, IOutput output)
    {
        var line = 0;
        foreach (var row in file.Text.Split('\n'))
        {
            line++;
            // The first group tells the two forms apart: url gives the address as it stands, while
            // a sign's name goes through Signs.AddressOf.
            foreach (Match use in Use().Matches(row))
                output.Need(use.Groups[1].Value == "sign" ? Signs.AddressOf(use.Groups[2].Value) : use.Groups[2].Value, file.Path, line);
        }
    }

    /// <summary>
    /// Quotes may also be written as &amp;quot;, and an address without quotes doesn't match.
    /// </summary>
    [GeneratedRegex("""\b(url|sign)\((?:"|'|&quot;)([^"'&]+)(?:"|'|&quot;)\)""")]
    private static partial Regex Use();
}
