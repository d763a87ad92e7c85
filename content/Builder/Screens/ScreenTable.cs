using Generators.Schema;

namespace Content.Screens;

/// All panels and widgets of the program, from the files that also make their views.
sealed class ScreenTable
{
    readonly Dictionary<string, Screen> screens = [];

    public ScreenTable(string root)
    {
        var content = Path.Combine(root, "content");
        foreach (var file in Files(root))
        {
            using var text = File.OpenText(file);
            // The screens before the title are some of those behind it once more, in documents of their own.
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

    /// Those whose name another one has already.
    public List<Screen> Doubles { get; } = [];

    public Screen? Find(string name) => screens.GetValueOrDefault(name);
}
