using Generators.Schema;

namespace Content.Screens;

/// What the program binds of each panel and widget, from the file that also makes its views.
sealed class ScreenTable
{
    const string File = "src/Game/Interface/Schema/Screens.views";

    readonly Dictionary<string, SchemaBlock> screens;

    ScreenTable(string root)
    {
        using var text = System.IO.File.OpenText(Path.Combine(root, File));
        screens = SchemaReader.Read(text, File).ToDictionary(screen => screen.Name);
    }

    public static ScreenTable Instance => field ??= new ScreenTable(ProjectFolder.Find());

    public IEnumerable<SchemaBlock> All => screens.Values;

    public SchemaBlock? Find(string name) => screens.GetValueOrDefault(name);
}
