/*
 * Writes the static class NetCmd, through which the client calls the server. The schema blocks are
 * read into a ProtocolSchema, and WriteRequests turns its services into one module constant each
 * and one or two methods for each request. Pushes play no part here.
 */
using System.Text;
using Generators.Schema;
using Microsoft.CodeAnalysis;

namespace Generators.Protocol;

/// <summary>Generates the methods that send requests to the server.</summary>
[Generator]
public sealed class RequestGenerator : IIncrementalGenerator
{
    const string Head = "#nullable enable\nusing Veyra.Protocol;\n\nnamespace Veyra.Base.Network;\n\n";

    public void Initialize(IncrementalGeneratorInitializationContext context) =>
        context.RegisterSourceOutput(SchemaFile.OfProject(context, "Base"), (output, blocks) =>
        {
            // Without this, a project without blocks would get a NetCmd with no members.
            if (blocks.Length == 0)
                return;
            output.AddSource("NetCmd.g.cs", WriteRequests(new ProtocolSchema(blocks).Services));
        });

    static string WriteRequests(List<ServiceSchema> services)
    {
        var code = new StringBuilder(Head)
            .Append("/// <summary>Sends requests to the server. A request can be reused as soon as its call has returned.</summary>\n")
            .Append("public static class NetCmd\n{\n");
        foreach (var service in services)
            code.Append($"    public static readonly byte {service.Name}ModuleCmd = (byte)ModuleCmd.{service.Name};\n\n");
        // The requests of all services end up in one class, so two with the same name only compile
        // if their message types differ.
        foreach (var service in services)
            foreach (var request in service.Requests)
            {
                var arguments = $"{service.Name}ModuleCmd, {request.Command}, request";
                // For "UserAvatar 1 UserAvatarReq -> UserAvatarRes" in a service User, the
                // arguments are "UserModuleCmd, 1, request" and two overloads arise, one awaitable
                // and one with a callback. Without a reply there is nothing to wait for, so a
                // single method calls Push.
                if (request.Reply == null)
                    code.Append($"    public static void {request.Name}({request.Request} request) =>\n"
                        + $"        NetManager.Push({arguments});\n\n");
                else
                    code.Append($$"""
                            public static Task<Result<{{request.Reply}}>> {{request.Name}}({{request.Request}} request) =>
                                NetManager.Call<{{request.Request}}, {{request.Reply}}>({{arguments}});

                            public static void {{request.Name}}({{request.Request}} request, Action<Result<{{request.Reply}}>>? callback) =>
                                NetManager.Call({{arguments}}, callback);


                        """);
            }
        return code.Append("}\n").ToString();
    }
}
