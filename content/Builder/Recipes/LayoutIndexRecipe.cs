/*
 * Builds the index of screens as one JSON text by matching the layout documents on disk with the
 * screens in ScreenTable. Make goes through the documents in a fixed order, reports those without
 * a screen or with a repeated name, and hands the rest to Add, which groups them by folder as
 * panels or widgets. Add also tells the output which motions and particles must exist. Panel turns
 * the words of a panel's block into its layer, order, show mode and root.
 */
using System.Globalization;
using System.Text.Json;
using System.Text.Json.Serialization;
using Content.Screens;
using static Veyra.Base.Interface.UIEnum;

namespace Content.Recipes;

/// <summary>
/// Lists all panels and widgets that have a document, with the layer on which each is shown and the files that are loaded with it.
/// </summary>
sealed class LayoutIndexRecipe(string root) : IRecipe
{
    const string Documents = "UI/Group_PC", Ending = ".uxml.xml";

    /// <summary>
    /// The serializer skips fields unless told otherwise. Enums are written by name, and a screen
    /// without motions or particles gets no entry for them.
    /// </summary>
    static readonly JsonSerializerOptions format = new()
    {
        IncludeFields = true,
        IgnoreReadOnlyProperties = true,
        DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingNull,
        Converters = { new JsonStringEnumConverter() },
    };

    public IEnumerable<string> Sources => [Documents, .. ScreenTable.Files(root)];

    public void Make(IOutput output)
    {
        var table = new ScreenTable(root);
        foreach (var screen in table.Doubles)
            output.Fault(screen.Place, 0, $"another screen is called '{screen.Name}' too");

        var content = Path.Combine(root, "content");
        // Holds the names used so far, across all folders. The first document in ordinal order
        // keeps the name, and later ones are reported and left out.
        var names = new HashSet<string>();
        // Sorted by folder, so that the same documents give the same text.
        var folders = new SortedDictionary<string, (List<PanelInfo> Panels, List<WidgetInfo> Widgets)>(StringComparer.Ordinal);
        foreach (var file in Directory.EnumerateFiles(Path.Combine(content, Documents), $"*{Ending}", SearchOption.AllDirectories)
            .Order(StringComparer.Ordinal))
        {
            // Faults and folder names use forward slashes on each platform. For
            // "UI/Group_PC/Shop/Bag.uxml.xml" the name is "Bag" and the folder "Shop".
            var path = Path.GetRelativePath(content, file).Replace('\\', '/');
            var name = Path.GetFileName(path)[..^Ending.Length];
            if (table.Find(name) is not { } screen)
                output.Fault(path, 0, $"the program has no screen '{name}': give it a block in the .views file of its feature");
            else if (!names.Add(name))
                output.Fault(path, 0, "another folder also has a document with this name");
            else
                Add(screen, Path.GetDirectoryName(path)![(Documents.Length + 1)..].Replace('\\', '/'));
        }
        var index = folders.Select(folder => new FolderInfo
            { name = folder.Key, panels = [.. folder.Value.Panels], widgets = [.. folder.Value.Widgets] });
        output.Add(UIPath.UIInfoPath, "text", JsonSerializer.SerializeToUtf8Bytes(index, format));

        void Add(Screen screen, string folder)
        {
            // The pair is copied out of the dictionary, but its two lists are shared, so adding to
            // them below changes the stored entry.
            if (!folders.TryGetValue(folder, out var entries))
                folders[folder] = entries = ([], []);
            if (screen.IsPanel)
                entries.Panels.Add(Panel(screen, folder, output));
            else
                entries.Widgets.Add(new WidgetInfo
                    { name = screen.Name, motions = screen.Motions, particles = screen.Particles, folder = folder });
            // With the folder "Shop", the screen "Bag" and the motion "Open", this needs
            // UI/Group_PC/Shop/BagMotion/Open.asset.
            foreach (var motion in screen.Motions ?? [])
                output.Need($"{Documents}/{folder}/{screen.Name}Motion/{motion}.asset", screen.Place, 0);
            foreach (var particle in screen.Particles ?? [])
                output.Need($"{Documents}/{folder}/{screen.Name}Particle/{particle}.prefab", screen.Place, 0);
        }
    }

    /// <summary>Panels without a layer fill the screen.</summary>
    static PanelInfo Panel(Screen screen, string folder, IOutput output)
    {
        var info = new PanelInfo
            { name = screen.Name, layer = UILayer.Full, motions = screen.Motions, particles = screen.Particles, folder = folder };
        // Numbers must be tried first, because Enum.TryParse accepts them too and would take "5"
        // for a layer. A name found in several enums counts for the first one tried, and a later
        // word of the same kind replaces an earlier one.
        foreach (var word in screen.Showing)
            if (int.TryParse(word, CultureInfo.InvariantCulture, out var order))
                info.order = order;
            else if (Enum.TryParse<UILayer>(word, out var layer))
                info.layer = layer;
            else if (Enum.TryParse<UIShowMode>(word, out var mode))
                info.showMode = mode;
            else if (Enum.TryParse<UIRoot>(word, out var place))
                info.root = place;
            else
                output.Fault(screen.Place, 0, $"'{word}' isn't a layer, order, show mode or root");
        return info;
    }
}
