using Generators.Schema;

namespace Generators.Protocol;

/// A line such as "UpdateUserLogicData 100 UserLogicData": what the server sends unasked, and the method that takes it.
sealed class PushSchema(SchemaEntry entry, ProtocolSchema schema)
{
    public string Method { get; } = entry[0];

    public int Command { get; } = entry.Integer(1);

    public string Message { get; } = schema.Message(entry, 2);
}
