using System;

namespace Generators.Schema;

/// <summary>An indented line of a block, split at spaces.</summary>
sealed class SchemaEntry
{
    public SchemaEntry(string[] words, string place, string comment)
    {
        Words = words;
        Place = place;
        Comment = comment;
    }

    public string[] Words { get; }

    /// <summary>Place of the line for error messages, such as "Tables.schema(12)".</summary>
    public string Place { get; }

    /// <summary>Comment after the # on the same line.</summary>
    public string Comment { get; }

    public string this[int index] => index < Words.Length
        ? Words[index]
        : throw Fault($"'{string.Join(" ", Words)}' lacks its word {index + 1}.");

    public int Integer(int index) => int.TryParse(this[index], out var number) ? number : throw Fault($"'{Words[index]}' is no number.");

    public FormatException Fault(string message) => new($"{Place}: {message}");
}
