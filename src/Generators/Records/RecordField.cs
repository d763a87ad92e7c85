using Generators.Protocol;
using Generators.Schema;

namespace Generators.Records;

/// <summary>A field of a record, and how it is updated from the message.</summary>
sealed class RecordField
{
    readonly Dictionary<string, string> words = [];
    readonly SchemaEntry entry;
    FieldSchema? source;

    public RecordField(string word, SchemaEntry entry, MessageSchema message)
    {
        this.entry = entry;
        StaysWhenAbsent = word.EndsWith("?", StringComparison.Ordinal);
        var names = word.TrimEnd('?').Split('=');
        Name = names[0];
        SourceName = names[names.Length - 1];
        source = message.Fields.Find(field => field.Name == SourceName);
        PartType = source?.Type ?? "";
    }

    public string Name { get; }

    public string SourceName { get; }

    public bool StaysWhenAbsent { get; }

    public FieldSchema Source => source ?? throw entry.Fault($"the message has no field '{SourceName}'.");

    /// <summary>Message type of the content. If there is a record class for this type, the field holds such a record.</summary>
    public string PartType { get; private set; }

    public List<RecordSignal> Signals { get; } = [];

    /// <summary>Returns the value of an option such as "by:", or null if it is missing.</summary>
    public string? this[string word] => words.TryGetValue(word, out var value) ? value : null;

    public static bool IsName(string word) => char.IsUpper(word[0]) && !word.EndsWith(")", StringComparison.Ordinal);

    public void Add(string word, SchemaEntry entry, ProtocolSchema protocol)
    {
        if (word.EndsWith(")", StringComparison.Ordinal))
        {
            Signals.Add(new RecordSignal(word));
            return;
        }
        var colon = word.IndexOf(':');
        var (key, value) = colon < 0 ? (word, "") : (word.Substring(0, colon), word.Substring(colon + 1));
        if (key is not ("by" or "in" or "as" or "call" or "from" or "first" or "exact" or "merged"))
            throw entry.Fault($"'{word}' says nothing about a field.");
        words[key] = value;
        if (key == "from")
            source = protocol.Messages[value].Fields.Find(field => field.Name == SourceName);
        if (key is "from" or "in")
            PartType = key == "from" ? Source.Type : protocol.Messages[Source.Type].Fields.Find(field => field.Name == value).Type;
    }

    public FormatException Fault(string message) => entry.Fault(message);
}
