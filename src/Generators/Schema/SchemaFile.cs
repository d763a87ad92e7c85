using System.IO;
using System.Linq;
using Microsoft.CodeAnalysis;

namespace Generators.Schema;

/// The schema files among a project's additional files.
static class SchemaFile
{
    public static IncrementalValueProvider<SchemaBlock[]> Blocks(IncrementalGeneratorInitializationContext context, params string[] fileNames) =>
        context.AdditionalTextsProvider
            .Where(file => fileNames.Contains(Path.GetFileName(file.Path)))
            .Select((file, cancel) => SchemaReader.Read(new StringReader(file.GetText(cancel)?.ToString() ?? ""), Path.GetFileName(file.Path)))
            .Collect()
            .Select((files, _) => files.SelectMany(blocks => blocks).ToArray());
}
