/*
 * Parses one record block into the name, message, options, signals and fields from which
 * RecordWriter generates a class. The constructor does all the work and reports words it can't
 * place as faults at their block or entry.
 */
using Generators.Protocol;
using Generators.Schema;

namespace Generators.Records;

/// <summary>A record class, from a block such as "record BaseStatusData BaseStatus".</summary>
sealed class RecordSchema
{
    public RecordSchema(SchemaBlock block, ProtocolSchema protocol)
    {
        if (block.Kind != "record" || block.Words.Length < 3)
            throw block.Fault("a record needs its name and its message.");
        Name = block.Name;
        if (!protocol.Messages.TryGetValue(block.Words[2], out var message))
            throw block.Fault($"no schema file has a message '{block.Words[2]}'.");
        Message = message;
        // The first three words are the kind, the name and the message; the options behind them
        // may come in any order.
        foreach (var word in block.Words.Skip(3))
            if (word == "owned")
                IsOwned = true;
            else if (word == "byhand")
                IsByHand = true;
            else if (word.StartsWith("of:", StringComparison.Ordinal))
                Base = word.Substring(3);
            else if (word.EndsWith(")", StringComparison.Ordinal))
                Signals.Add(new RecordSignal(word));
            else
                throw block.Fault($"'{word}' says nothing about a record.");
        // A capitalized word that doesn't end with ')' starts a field, and the words behind it
        // belong to that field, even across entries. So "Cells by:Id added:CellAdd(item)" is one
        // field with an option and a signal.
        foreach (var entry in block.Entries)
            foreach (var word in entry.Words)
                if (RecordField.IsName(word))
                    Fields.Add(new RecordField(word, entry, message));
                else if (Fields.Count == 0)
                    throw entry.Fault($"'{word}' stands behind no field.");
                else
                    Fields[Fields.Count - 1].Add(word, entry, protocol);
    }

    public string Name { get; }

    public MessageSchema Message { get; }

    public string? Base { get; }

    /// <summary>Whether the record stores the id of its entity.</summary>
    public bool IsOwned { get; }

    public bool IsByHand { get; }

    /// <summary>Signals that are sent after each update.</summary>
    public List<RecordSignal> Signals { get; } = [];

    public List<RecordField> Fields { get; } = [];
}
