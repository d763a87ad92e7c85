using Generators.Schema;

namespace Generators.Protocol;

/// A message, or a union: a message that sends only the member which EnumType names.
sealed class MessageSchema(SchemaBlock block, bool keepsLastUnknown)
{
    public string Name { get; } = block.Name;

    public bool IsUnion { get; } = block.Kind == "union";

    /// Of the fields it doesn't know, it keeps only the last one.
    public bool KeepsLastUnknown { get; } = keepsLastUnknown;

    /// In the order of their numbers.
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
