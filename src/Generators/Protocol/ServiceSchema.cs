namespace Generators.Protocol;

/// <summary>All messages between the client and one service of the server.</summary>
sealed class ServiceSchema(string name)
{
    public string Name { get; } = name;

    public List<RequestSchema> Requests { get; } = [];

    public List<PushSchema> Pushes { get; } = [];
}
