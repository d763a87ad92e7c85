using System.Collections.Generic;

namespace Generators.Schema;

/// <summary>A block of a schema file: an unindented line such as "table ActionMap unserved", followed by indented entries.</summary>
sealed class SchemaBlock
{
    public SchemaBlock(string[] words, string place)
    {
        Words = words;
        Place = place;
    }

    public string[] Words { get; }

    public string Place { get; }

    public List<SchemaEntry> Entries { get; } = new();

    public string Kind => Words[0];

    public string Name => Words[1];

    public System.FormatException Fault(string message) => new($"{Place}: {message}");

    public bool Has(string word) => System.Array.IndexOf(Words, word, 2) >= 0;
}
