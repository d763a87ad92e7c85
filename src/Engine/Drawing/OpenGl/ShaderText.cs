using System.Text.RegularExpressions;
using System.Text;

namespace Engine.Drawing;

/// <summary>The text of one shader stage with its includes. Remembers the file and line of each part.</summary>
sealed partial class ShaderText
{
    readonly List<string> files = [];
    readonly StringBuilder text = new();

    internal ShaderText(string name, string stage, IEnumerable<string> keywords)
    {
        text.AppendLine("#version 450 core").AppendLine($"#define {stage}");
        foreach (var keyword in keywords)
            text.AppendLine($"#define {keyword}");
        Append($"{name}.glsl", from: null);
    }

    public override string ToString() => text.ToString();

    /// <summary>Returns the complete text of a shader with its includes, or an empty text if there is no such shader.</summary>
    internal static string Whole(string name) =>
        ShaderFiles.Read($"{name}.glsl") == null ? "" : new ShaderText(name, "FRAGMENT", []).ToString();

    /// <summary>Returns a compiler message with file names in place of file numbers.</summary>
    internal string Explain(string message) => Place().Replace(message, match =>
        int.Parse(match.Groups[1].ValueSpan) is var file && file < files.Count ? $"{files[file]}({match.Groups[2].Value})" : match.Value);

    void Append(string name, string? from)
    {
        var (content, path) = ShaderFiles.Read(name) ?? throw new FileNotFoundException(
            from == null ? $"There is no shader file {name}." : $"{from} includes {name}, which doesn't exist.");
        var file = files.Count;
        files.Add(path);
        text.AppendLine($"#line 1 {file}");
        var line = 0;
        foreach (var row in content.AsSpan().EnumerateLines())
        {
            line++;
            if (!row.StartsWith("#include"))
            {
                text.Append(row).AppendLine();
                // Compilers ignore line numbers in skipped sections, so they are repeated here.
                if (row.StartsWith("#else") || row.StartsWith("#endif"))
                    text.AppendLine($"#line {line + 1} {file}");
                continue;
            }
            if (files.Count > 50)
                throw new InvalidDataException($"{path}({line}): shader files include each other in a loop.");
            Append(row["#include".Length..].Trim(" \"").ToString(), $"{path}({line})");
            text.AppendLine($"#line {line + 1} {file}");
        }
    }

    // Matches "0:12(5): error", "0(12) : error" or "ERROR: 0:12:", depending on the driver.
    [GeneratedRegex(@"\b(\d+)[:(](\d+)\)?(\(\d+\))?", RegexOptions.None)]
    private static partial Regex Place();
}
