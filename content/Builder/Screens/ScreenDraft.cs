using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Xml.Linq;
using Generators.Schema;

namespace Content.Screens;

/// Writes the first document of a screen: every element that the program binds, in boxes by their names. A person then
/// designs it; from then on the file is only held against the table.
static class ScreenDraft
{
    static readonly HashSet<string> leaves = ["MLabel", "MLabelPro", "MImage"];

    /// The path is folder and name, "Shop/VendingMachine".
    public static string Write(string content, string path)
    {
        var (folder, name) = (Path.GetDirectoryName(path)!.Replace('\\', '/'), Path.GetFileName(path));
        var screen = ScreenTable.Instance.Find(name) ?? throw new InvalidDataException($"the program has no screen '{name}'");
        if (folder.Length == 0)
            throw new InvalidDataException($"say in which folder it shall lie: Hud/{name}");
        var file = Path.Combine(content, "UI/Group_PC", folder, $"{name}.uxml.xml");
        if (File.Exists(file))
            throw new InvalidDataException($"{file} is there already");
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, Make(screen) + "\n");
        AddToIndex(Path.Combine(content, "UI/PanelSettings/UIInfo.json"), screen, folder);
        return file;
    }

    public static string Make(SchemaBlock screen)
    {
        var isPanel = screen.Kind == "panel";
        var name = screen.Name[(screen.Name.LastIndexOf('.') + 1)..];
        var entries = screen.Entries.Where(entry => entry[1] != "Element" || entry[2] != "safeArea").DistinctBy(entry => entry[2]).ToList();
        var top = entries.Find(entry => entry[2].StartsWith("canvas-", StringComparison.Ordinal)) ?? entries.Find(entry => entry[1] == "Element" && entry[2].StartsWith("widget-", StringComparison.Ordinal));
        var canvas = new XElement("Element", new XAttribute("name", top?[2] ?? $"canvas-{char.ToLowerInvariant(name[0])}{name[1..]}"));
        if (isPanel)
            canvas.Add(new XAttribute("class", "screen"));
        var area = isPanel ? new XElement("Element", new XAttribute("name", "safeArea")) : canvas;
        if (isPanel)
            canvas.Add(area);

        var boxes = new List<(string Stem, XElement Tag)>();
        foreach (var entry in entries.Where(entry => entry != top && !leaves.Contains(entry[1])))
        {
            var tag = new XElement(entry[1], new XAttribute("name", entry[2]));
            if (entry[1] == "MButton")
                tag.Add(new XAttribute("class", "button"));
            area.Add(tag);
            if (entry[1] is "Element" or "MButton")
                boxes.Add((StemOf(entry[2]), tag));
        }
        foreach (var entry in entries.Where(entry => entry != top && leaves.Contains(entry[1])))
        {
            var stem = StemOf(entry[2]);
            var box = boxes.Where(box => box.Stem.Length > 2 && stem.StartsWith(box.Stem, StringComparison.OrdinalIgnoreCase)).OrderByDescending(box => box.Stem.Length).Select(box => box.Tag).FirstOrDefault();
            var tag = new XElement(entry[1], new XAttribute("name", entry[2]));
            if (entry[1] == "MImage")
                tag.Add(new XAttribute("class", "draft"));
            else
                tag.Add(new XAttribute(entry[1] == "MLabel" ? "text" : "value", stem));
            (box ?? area).Add(tag);
        }
        return new XElement("Layout", new XAttribute("styles", "Common.css"), canvas).ToString();
    }

    /// What comes behind the kind: "btn-buy" is about "buy".
    static string StemOf(string name) => name[(name.IndexOf('-') + 1)..];

    static void AddToIndex(string path, SchemaBlock screen, string folder)
    {
        var index = File.Exists(path) ? JsonNode.Parse(File.ReadAllText(path))!.AsArray() : [];
        var group = index.FirstOrDefault(entry => (string?)entry!["name"] == folder);
        if (group == null)
            index.Add(group = new JsonObject { ["name"] = folder, ["panels"] = new JsonArray(), ["widgets"] = new JsonArray() });
        var entry = new JsonObject { ["name"] = screen.Name };
        if (screen.Kind == "panel")
        {
            entry["root"] = "Plane";
            entry["layer"] = "Full";
            entry["showMode"] = "Normal";
            entry["order"] = 0;
        }
        entry["folder"] = folder;
        group![screen.Kind == "panel" ? "panels" : "widgets"]!.AsArray().Add(entry);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, index.ToJsonString(new JsonSerializerOptions { WriteIndented = true }) + "\n", new UTF8Encoding(false));
    }
}
