using Generators.Schema;
using Microsoft.CodeAnalysis;

namespace Generators.Protocol;

/// <summary>Generates the mirror class of every message, which tracks changes for uploads.</summary>
[Generator]
public sealed class MirrorGenerator : IIncrementalGenerator
{
    public void Initialize(IncrementalGeneratorInitializationContext context) =>
        context.RegisterSourceOutput(SchemaFile.OfProject(context, "Mirrors"), (output, blocks) =>
        {
            foreach (var message in new ProtocolSchema(blocks).Messages.Values)
                output.AddSource($"{message.Name}Client.g.cs", new MirrorWriter(message).Write());
        });
}
