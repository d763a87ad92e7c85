using Generators.Schema;

namespace Content.Screens;

/// <summary>A panel or widget, as defined by its block in a .views file.</summary>
sealed class Screen(SchemaBlock block)
{
    public string Name => block.Name;

    /// <summary>File below content/ and line, for faults.</summary>
    public string Place => block.Place;

    public bool IsPanel => block.Kind == "panel";

    /// <summary>Words after a panel's name: layer, order, and optionally show mode and root.</summary>
    public IEnumerable<string> Showing => block.Words.Skip(2);

    /// <summary>Elements of the document that the code binds.</summary>
    public IEnumerable<SchemaEntry> Elements => block.Entries.Where(entry => entry[0] is not ("motions" or "particles"));

    public string[]? Motions => Files("motions");

    public string[]? Particles => Files("particles");

    string[]? Files(string kind) => block.Entries.Find(entry => entry[0] == kind)?.Words[1..];
}
