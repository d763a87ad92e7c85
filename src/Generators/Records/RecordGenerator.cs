/*
 * Joins the blocks of the .records files with those of the protocol schema and adds one source
 * file for each record that isn't written by hand.
 */
using Generators.Protocol;
using Generators.Schema;
using Microsoft.CodeAnalysis;

namespace Generators.Records;

/// <summary>Generates the classes that mirror the server's data about entities.</summary>
[Generator]
public sealed class RecordGenerator : IIncrementalGenerator
{
    public void Initialize(IncrementalGeneratorInitializationContext context) =>
        context.RegisterSourceOutput(
            SchemaFile.OfProject(context, "Stage", ".records").Combine(SchemaFile.OfProject(context, "Stage")),
            (output, files) =>
            {
                if (files.Left.Length == 0)
                    return;
                var protocol = new ProtocolSchema(files.Right);
                var records = files.Left.Select(block => new RecordSchema(block, protocol)).ToDictionary(record => record.Name);
                // Records by hand get no file but stay in the dictionary, because the fields of
                // other records may hold them.
                foreach (var record in records.Values.Where(record => !record.IsByHand))
                    output.AddSource($"{record.Name}.g.cs", new RecordWriter(record, records).Write());
            });
}
