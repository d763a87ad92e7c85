using Generators.Schema;

namespace Generators.Protocol;

/// <summary>A request, from a line such as "UserAvatar 1 UserAvatarReq -&gt; UserAvatarRes". One-way messages have no reply.</summary>
sealed class RequestSchema
{
    public RequestSchema(SchemaEntry entry, ProtocolSchema schema)
    {
        Name = entry[0];
        Command = entry.Integer(1);
        Request = schema.Message(entry, 2);
        if (entry.Words.Length == 3)
            return;
        if (entry[3] != "->" || entry.Words.Length > 5)
            throw entry.Fault($"{Name}: behind the request comes nothing, or '-> Reply'.");
        Reply = schema.Message(entry, 4);
    }

    public string Name { get; }

    public int Command { get; }

    public string Request { get; }

    public string? Reply { get; }
}
