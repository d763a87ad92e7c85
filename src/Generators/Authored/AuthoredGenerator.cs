using System;
using System.Linq;
using System.Text;
using Generators.Schema;
using Microsoft.CodeAnalysis;

namespace Generators.Authored;

/// Makes the classes of what designers write. What they do besides stands in parts of them written by hand.
[Generator]
public sealed class AuthoredGenerator : IIncrementalGenerator
{
    const string Head = """
        #nullable enable
        using System.Collections.Generic;
        using System.Numerics;
        using Engine;
        using Engine.Animation;
        using Engine.Assets;
        using Engine.Drawing;
        using Veyra.Config;

        namespace Veyra.Base.Authored;


        """;

    public void Initialize(IncrementalGeneratorInitializationContext context) =>
        context.RegisterSourceOutput(SchemaFile.OfProject(context, "Base", ".authored"), (output, blocks) =>
        {
            if (blocks.Length > 0)
                output.AddSource("Authored.g.cs", blocks.Aggregate(new StringBuilder(Head), Write).ToString());
        });

    static StringBuilder Write(StringBuilder code, SchemaBlock block)
    {
        if (block.Kind == "enum")
            return code.Append($"public enum {block.Name} {{ {string.Join(", ", block.Entries.SelectMany(entry => entry.Words))} }}\n\n");
        var super = block.Words.FirstOrDefault(word => word.StartsWith("of:", StringComparison.Ordinal))?.Substring(3) ?? block.Kind switch
        {
            "asset" => "DataAsset",
            "part" => "object",
            _ => throw block.Fault($"'{block.Kind}' is none of asset, part and enum."),
        };
        code.Append($"public {(block.Has("abstract") ? "abstract " : "")}partial class {block.Name} : {super}\n{{\n");
        foreach (var entry in block.Entries)
            for (var i = 1; i < entry.Words.Length; i++)
                code.Append($"    public {entry[0]} {WriteField(entry[0], entry[i])};\n");
        return code.Append("}\n\n");
    }

    static string WriteField(string type, string word)
    {
        var value = word.IndexOf('=');
        return value >= 0 ? $"{word.Substring(0, value)} = {word.Substring(value + 1)}"
            : type == "string" ? $"{word} = \"\""
            : type.EndsWith("]", StringComparison.Ordinal) || type.EndsWith(">", StringComparison.Ordinal) ? $"{word} = []"
            : word;
    }
}
