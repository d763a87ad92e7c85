using System.Collections.Generic;

namespace Generators.Schema;

/// A block of a schema file: "table ActionMap unserved" at the margin, its entries indented below.
sealed class SchemaBlock
{
    public SchemaBlock(string[] words, int line)
    {
        Words = words;
        Line = line;
    }

    public string[] Words { get; }

    public int Line { get; }

    public List<SchemaEntry> Entries { get; } = new();

    public string Kind => Words[0];

    public string Name => Words[1];

    public bool Has(string word) => System.Array.IndexOf(Words, word, 2) >= 0;
}
