using Generators.Schema;

namespace Generators.Protocol;

/// <summary>A message, or a union, which only sends the member that EnumType names.</summary>
sealed class MessageSchema(SchemaBlock block, bool keepsLastUnknown)
{
    public string Name { get; } = block.Name;

    public bool IsUnion { get; } = block.Kind == "union";

    /// <summary>Whether the message keeps only the last one of several unknown fields.</summary>
    public bool KeepsLastUnknown { get; } = keepsLastUnknown;

    /// <summary>The fields in the order of their numbers.</summary>
    public List<FieldSchema> Fields { get; } = [];

    public void ReadFields(ProtocolSchema schema)
    {
        foreach (var entry in block.Entries)
        {
            var field = new FieldSchema(entry, schema);
            if (Fields.Any(other => other.Number == field.Number || other.Name == field.Name))
                throw entry.Fault($"{Name} has another field with the number {field.Number} or the name {field.Name}.");
            if (IsUnion && field.Shape != FieldShape.Message)
                throw entry.Fault($"{field.Name} must be a message, since {Name} is a union.");
            Fields.Add(field);
        }
        Fields.Sort((a, b) => a.Number.CompareTo(b.Number));
    }
}
