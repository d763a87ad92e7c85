namespace Generators.Protocol;

/// All that travels between the client and one service of the server.
sealed class ServiceSchema(string name)
{
    public string Name { get; } = name;

    public List<RequestSchema> Requests { get; } = [];

    public List<PushSchema> Pushes { get; } = [];
}
