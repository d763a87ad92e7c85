namespace Generators.Schema;

/// An indented line of a block, cut at the blanks.
sealed class SchemaEntry
{
    public SchemaEntry(string[] words, int line)
    {
        Words = words;
        Line = line;
    }

    public string[] Words { get; }

    public int Line { get; }

    public string this[int index] => Words[index];
}
