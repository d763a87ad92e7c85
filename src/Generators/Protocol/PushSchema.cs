using Generators.Schema;

namespace Generators.Protocol;

/// <summary>
/// A message that the server sends without a request, and the method that receives it, from a line such as "UpdateUserLogicData 100
/// UserLogicData".
/// </summary>
sealed class PushSchema(SchemaEntry entry, ProtocolSchema schema)
{
    public string Method { get; } = entry[0];

    public int Command { get; } = entry.Integer(1);

    public string Message { get; } = schema.Message(entry, 2);
}
