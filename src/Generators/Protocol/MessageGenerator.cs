/*
 * Turns the blocks of the Protocol project into a ProtocolSchema and writes its sources from that:
 * one with the enumerations, one with the commands, and one per message through MessageWriter.
 * Without blocks it adds nothing. A union shows up twice, as a message class and as an enumeration
 * of its members, which is the type of the class's EnumType field.
 */
using System.Text;
using Generators.Schema;
using Microsoft.CodeAnalysis;

namespace Generators.Protocol;

/// <summary>Generates the message classes, the enumerations and the names of all commands.</summary>
[Generator]
public sealed class MessageGenerator : IIncrementalGenerator
{
    const string Head = "#nullable enable\nnamespace Veyra.Protocol;\n\n";

    public void Initialize(IncrementalGeneratorInitializationContext context) =>
        context.RegisterSourceOutput(SchemaFile.OfProject(context, "Protocol"), (output, blocks) =>
        {
            if (blocks.Length == 0)
                return;
            var schema = new ProtocolSchema(blocks);
            output.AddSource("Enumerations.g.cs", WriteEnumerations(schema));
            output.AddSource("Commands.g.cs", WriteCommands(schema));
            // Each message needs its own writer, since a writer keeps the text that it has built.
            foreach (var message in schema.Messages.Values)
                output.AddSource($"{message.Name}.g.cs", new MessageWriter(message).Write(Head));
        });

    static string WriteEnumerations(ProtocolSchema schema)
    {
        var code = new StringBuilder(Head);
        foreach (var block in schema.Enums.Values)
        {
            code.Append($"public enum {block.Name}\n{{\n");
            foreach (var member in block.Entries)
                code.Append($"    {member[0]} = {member.Integer(1)},\n");
            code.Append("}\n\n");
        }
        // Field numbers start at 1, so None = 0 can't clash with a member, and it is also what the
        // generated Clear leaves in EnumType.
        foreach (var union in schema.Messages.Values.Where(message => message.IsUnion))
        {
            code.Append($"public enum {union.Name}Type\n{{\n    None = 0,\n");
            foreach (var member in union.Fields)
                code.Append($"    {member.Name} = {member.Number},\n");
            code.Append("}\n\n");
        }
        return code.ToString();
    }

    static string WriteCommands(ProtocolSchema schema)
    {
        var code = new StringBuilder(Head);
        foreach (var service in schema.Services)
        {
            code.Append($"public static class {service.Name}Cmd\n{{\n");
            // A request without a reply becomes a Command with one type argument, like a push; one
            // with a reply becomes a Request with both types.
            foreach (var request in service.Requests)
                Add(request.Reply == null ? $"Command<{request.Request}>" : $"Request<{request.Request}, {request.Reply}>", request.Name,
                    request.Command);
            foreach (var push in service.Pushes)
                Add($"Command<{push.Message}>", push.Method, push.Command);
            code.Append("}\n\n");

            void Add(string type, string name, int number) =>
                code.Append($"    public static readonly {type} {name} = new(ModuleCmd.{service.Name}, {number});\n\n");
        }
        return code.ToString();
    }
}
