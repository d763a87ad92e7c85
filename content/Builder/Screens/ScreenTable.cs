using Generators.Schema;

namespace Content.Screens;

/// <summary>All panels and widgets of the game, read from the .views files that also define their view classes.</summary>
sealed class ScreenTable
{
    readonly Dictionary<string, Screen> screens = [];

    public ScreenTable(string root)
    {
        var content = Path.Combine(root, "content");
        foreach (var file in Files(root))
        {
            using var text = File.OpenText(file);
            // The title has copies of some screens, with the same names but documents of their own. A folder before the name tells them
            // apart.
            var folder = Path.GetFileName(file) == "Update.views" ? "Update/" : "";
            foreach (var block in SchemaReader.Read(text, Path.GetRelativePath(content, file).Replace('\\', '/')))
                if (!screens.TryAdd(folder + block.Name, new Screen(block)))
                    Doubles.Add(new Screen(block));
        }
    }

    public static ScreenTable Instance => field ??= new ScreenTable(ProjectFolder.Find());

    public static IEnumerable<string> Files(string root) =>
        Directory.EnumerateFiles(Path.Combine(root, "src/Game"), "*.views", SearchOption.AllDirectories).Order(StringComparer.Ordinal);

    public IEnumerable<Screen> All => screens.Values;

    /// <summary>Screens that are left out because an earlier one has the same name. The layout index reports them as faults.</summary>
    public List<Screen> Doubles { get; } = [];

    public Screen? Find(string name) => screens.GetValueOrDefault(name);
}
