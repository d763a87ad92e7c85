using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Threading;
using Microsoft.CodeAnalysis;

namespace Generators.Schema;

/// <summary>Finds and reads the schema files among a project's additional files.</summary>
static class SchemaFile
{
    /// <summary>
    /// Returns the blocks of all files, in the order of their paths, if the project with this name is compiled; otherwise none.
    /// </summary>
    public static IncrementalValueProvider<SchemaBlock[]> OfProject(IncrementalGeneratorInitializationContext context, string project,
        string extension = ".schema") =>
        context.AdditionalTextsProvider
            .Where(file => file.Path.EndsWith(extension, StringComparison.Ordinal))
            .Select((file, cancel) => (file.Path, Blocks: Read(file, cancel)))
            .Collect()
            .Combine(context.CompilationProvider.Select((compilation, _) => compilation.AssemblyName == project))
            .Select((files, _) => files.Right
                ? files.Left.OrderBy(file => file.Path, StringComparer.Ordinal).SelectMany(file => file.Blocks).ToArray()
                : []);

    /// <summary>Returns each file separately, so that a change only affects the code of that file.</summary>
    public static IncrementalValuesProvider<(string Path, List<SchemaBlock> Blocks)> Each(IncrementalGeneratorInitializationContext context,
        string extension) =>
        context.AdditionalTextsProvider
            .Where(file => file.Path.EndsWith(extension, StringComparison.Ordinal))
            .Select((file, cancel) => (file.Path, Read(file, cancel)));

    public static IncrementalValueProvider<SchemaBlock[]> Blocks(IncrementalGeneratorInitializationContext context, string fileName) =>
        context.AdditionalTextsProvider
            .Where(file => Path.GetFileName(file.Path) == fileName)
            .Select((file, cancel) => Read(file, cancel))
            .Collect()
            .Select((files, _) => files.SelectMany(blocks => blocks).ToArray());

    /// <summary>Reads a file. Errors name its folder as well, because files in different folders can have the same name.</summary>
    static List<SchemaBlock> Read(AdditionalText file, CancellationToken cancel) =>
        SchemaReader.Read(
            new StringReader(file.GetText(cancel)?.ToString() ?? ""),
            $"{Path.GetFileName(Path.GetDirectoryName(file.Path))}/{Path.GetFileName(file.Path)}");
}
