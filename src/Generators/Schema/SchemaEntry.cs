using System;

namespace Generators.Schema;

/// An indented line of a block, cut at the blanks.
sealed class SchemaEntry
{
    public SchemaEntry(string[] words, string place, string comment)
    {
        Words = words;
        Place = place;
        Comment = comment;
    }

    public string[] Words { get; }

    /// Such as "Tables.schema(12)".
    public string Place { get; }

    /// What stands behind the # on the same line.
    public string Comment { get; }

    public string this[int index] => index < Words.Length
        ? Words[index]
        : throw Fault($"'{string.Join(" ", Words)}' lacks its word {index + 1}.");

    public int Integer(int index) => int.TryParse(this[index], out var number) ? number : throw Fault($"'{Words[index]}' is no number.");

    public FormatException Fault(string message) => new($"{Place}: {message}");
}
