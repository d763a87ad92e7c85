using Generators.Schema;

namespace Content.Screens;

/// A panel or widget, as its block in a .views file tells it.
sealed class Screen(SchemaBlock block)
{
    public string Name => block.Name;

    /// Its file below content/ and its line there, for faults.
    public string Place => block.Place;

    public bool IsPanel => block.Kind == "panel";

    /// Behind a panel's name: layer, order and, where they aren't the usual ones, show mode and root.
    public IEnumerable<string> Showing => block.Words.Skip(2);

    /// What the program binds of the document.
    public IEnumerable<SchemaEntry> Elements => block.Entries.Where(entry => entry[0] is not ("motions" or "particles"));

    public string[]? Motions => Files("motions");

    public string[]? Particles => Files("particles");

    string[]? Files(string kind) => block.Entries.Find(entry => entry[0] == kind)?.Words[1..];
}
