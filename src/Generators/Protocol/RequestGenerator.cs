using System.Text;
using Generators.Schema;
using Microsoft.CodeAnalysis;

namespace Generators.Protocol;

/// Makes the request operations, and for each service the interface and the dispatch of its pushes.
[Generator]
public sealed class RequestGenerator : IIncrementalGenerator
{
    const string Head = "#nullable enable\nnamespace Veyra.NetModule;\n\n";

    public void Initialize(IncrementalGeneratorInitializationContext context) =>
        context.RegisterSourceOutput(SchemaFile.OfProject(context, "Game"), (output, blocks) =>
        {
            if (blocks.Length == 0)
                return;
            var services = new ProtocolSchema(blocks).Services;
            output.AddSource("NetCmd.g.cs", WriteRequests(services));
            foreach (var service in services.Where(service => service.Pushes.Count > 0))
                output.AddSource($"{service.Name}Client.g.cs", WritePushes(service));
        });

    static string WriteRequests(List<ServiceSchema> services)
    {
        var code = new StringBuilder(Head)
            .Append("/// The one way from the game to its server. When a call returns, its request may be changed and sent again.\n")
            .Append("public static class NetCmd\n{\n");
        foreach (var service in services)
            code.Append($"    public static readonly byte {service.Name}ModuleCmd = (byte)ModuleCmd.{service.Name};\n\n");
        foreach (var service in services)
            foreach (var request in service.Requests)
            {
                var arguments = $"{service.Name}ModuleCmd, {request.Command}, request";
                if (request.Reply == null)
                    code.Append($"    public static void {request.Name}({request.Request} request) =>\n        NetManager.Push({arguments});\n\n");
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

    static string WritePushes(ServiceSchema service)
    {
        var code = new StringBuilder(Head).Append($"/// What nobody takes goes by.\npublic interface {service.Name}ClientService\n{{\n");
        foreach (var push in service.Pushes)
            code.Append($"    void {push.Method}({push.Message} request) {{ }}\n\n");
        code.Append($$"""
            }

            public sealed class {{service.Name}}ClientHandler({{service.Name}}ClientService service) : Handler
            {
                public byte Module() => (byte)ModuleCmd.{{service.Name}};

                public bool OnPush(ushort cmd, nint data, int length) => cmd switch
                {

            """);
        foreach (var push in service.Pushes)
            code.Append($"        {push.Command} => NetManager.DeserializeAndCache<{push.Message}>(Module(), cmd, data, length),\n");
        code.Append("""
                    _ => true,
                };

                public nint OnCall(ushort cmd, nint data, int length, ref uint resLen, ref bool ok) => 0;

                public void DispatchMessage(ushort cmd, PbObj message)
                {
                    switch (cmd)
                    {

            """);
        foreach (var push in service.Pushes)
            code.Append($"            case {push.Command}:\n                service.{push.Method}(({push.Message})message);\n                break;\n");
        return code.Append("        }\n    }\n}\n").ToString();
    }
}
