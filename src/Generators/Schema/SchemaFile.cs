using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Threading;
using Microsoft.CodeAnalysis;

namespace Generators.Schema;

/// The schema files among a project's additional files.
static class SchemaFile
{
    /// Those of one project alone, in the order of their paths.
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

    /// Each by itself, so that one that changes is the only one that is made anew.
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

    /// Mistakes are told with the file's name and folder, since two folders may have files of one name.
    static List<SchemaBlock> Read(AdditionalText file, CancellationToken cancel) =>
        SchemaReader.Read(
            new StringReader(file.GetText(cancel)?.ToString() ?? ""),
            $"{Path.GetFileName(Path.GetDirectoryName(file.Path))}/{Path.GetFileName(file.Path)}");
}
