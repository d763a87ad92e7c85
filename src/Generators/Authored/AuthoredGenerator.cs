/*
 * Turns the schema blocks of a project into C# types and joins them in one source, Authored.g.cs.
 * Initialize registers this for two projects, each with its own head, and isAsset carries the
 * difference on to Write. Write handles one block at a time but gets all of them, because the JSON
 * attributes of a base class name its descendants, which SuperOf and Is find through the "of:"
 * words.
 */
using System;
using System.Linq;
using System.Text;
using Generators.Schema;
using Microsoft.CodeAnalysis;

namespace Generators.Authored;

/// <summary>
/// Generates the classes of designers' data from <c>.authored</c> files. Additional members are in hand-written partial classes. The server
/// gets plain classes, which it reads from the builder's export.
/// </summary>
[Generator]
public sealed class AuthoredGenerator : IIncrementalGenerator
{
    const string ServerHead = """
        #nullable enable
        using System.Collections.Generic;
        using System.Numerics;
        using System.Text.Json.Serialization;

        namespace Veyra.Server.Authored;


        """;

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

    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        Add("Base", Head, isAsset: true);
        Add("veyra-server", ServerHead, isAsset: false);

        void Add(string project, string head, bool isAsset) =>
            context.RegisterSourceOutput(SchemaFile.OfProject(context, project, ".authored"), (output, blocks) =>
            {
                if (blocks.Length > 0)
                    output.AddSource("Authored.g.cs",
                        blocks.Aggregate(new StringBuilder(head), (code, block) => Write(code, block, isAsset, blocks)).ToString());
            });
    }

    static StringBuilder Write(StringBuilder code, SchemaBlock block, bool isAsset, SchemaBlock[] all)
    {
        if (block.Kind == "enum")
            return code.Append($"public enum {block.Name} {{ {string.Join(", ", block.Entries.SelectMany(entry => entry.Words))} }}\n\n");
        var super = SuperOf(block) ?? block.Kind switch
        {
            "asset" => isAsset ? "DataAsset" : "object",
            "part" => "object",
            _ => throw block.Fault($"'{block.Kind}' is none of asset, part and enum."),
        };
        // On the server a class that another block derives from lists its concrete descendants,
        // and itself unless abstract, so that JSON can tell them apart by name. With A abstract, B
        // of:A and C of:B, both A and B list B and C.
        if (!isAsset && all.Any(other => SuperOf(other) == block.Name))
            foreach (var kind in all.Where(other => !other.Has("abstract") && Is(other, block.Name, all)))
                code.Append($"[JsonDerivedType(typeof({kind.Name}), \"{kind.Name}\")]\n");
        code.Append($"public {(block.Has("abstract") ? "abstract " : "")}partial class {block.Name} : {super}\n{{\n");
        // The first word is the type and each later one a field, so "int Min Max=5" gives "public
        // int Min;" and "public int Max = 5;".
        foreach (var entry in block.Entries)
            for (var i = 1; i < entry.Words.Length; i++)
                code.Append($"    public {entry[0]} {WriteField(entry[0], entry[i])};\n");
        return code.Append("}\n\n");
    }

    static string? SuperOf(SchemaBlock block) =>
        block.Words.FirstOrDefault(word => word.StartsWith("of:", StringComparison.Ordinal))?.Substring(3);

    /// <summary>
    /// Climbs from a block to its base until the name matches; a base that no block declares ends
    /// the search with false.
    /// </summary>
    static bool Is(SchemaBlock? block, string name, SchemaBlock[] all) =>
        block != null && (block.Name == name || Is(Array.Find(all, other => other.Name == SuperOf(block)), name, all));

    static string WriteField(string type, string word)
    {
        // A value after the first '=' wins over the defaults, which keep strings, arrays and
        // generic types from starting as null.
        var value = word.IndexOf('=');
        return value >= 0 ? $"{word.Substring(0, value)} = {word.Substring(value + 1)}"
            : type == "string" ? $"{word} = \"\""
            : type.EndsWith("]", StringComparison.Ordinal) || type.EndsWith(">", StringComparison.Ordinal) ? $"{word} = []"
            : word;
    }
}
