/*
 * Turns the elements that a screen binds into a first layout file. Write finds the screen and the
 * target path and saves what Make returns; Make itself touches no files. Make builds the root,
 * then the elements that can contain others, and last the labels and pictures, which it places by
 * comparing names.
 */
using System.Xml.Linq;

namespace Content.Screens;

/// <summary>
/// Writes the first document of a screen, with every element that the code binds. A person designs it from there; later builds only check
/// the file.
/// </summary>
static class ScreenDraft
{
    static readonly HashSet<string> leaves = ["MLabel", "MLabelPro", "MImage"];

    /// <summary>Writes the draft. <paramref name="path"/> is the folder and name, such as "Shop/VendingMachine".</summary>
    public static string Write(string content, string path)
    {
        var folder = Path.GetDirectoryName(path)!.Replace('\\', '/');
        var name = Path.GetFileName(path);
        var screen = ScreenTable.Instance.Find(name) ?? throw new InvalidDataException($"the program has no screen '{name}'");
        if (folder.Length == 0)
            throw new InvalidDataException($"name its folder as well, such as Hud/{name}");
        var file = Path.Combine(content, "UI/Group_PC", folder, $"{name}.uxml.xml");
        // An existing file may hold a person's design, so it is never overwritten.
        if (File.Exists(file))
            throw new InvalidDataException($"{file} already exists");
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, Make(screen) + "\n");
        return file;
    }

    public static string Make(Screen screen)
    {
        var name = screen.Name;
        // In an entry, word 1 is the tag and word 2 the name. The safeArea is left out because
        // panels get theirs below, and of entries with the same name only the first stays.
        var entries = screen.Elements.Where(entry => entry[1] != "Element" || entry[2] != "safeArea").DistinctBy(entry => entry[2])
            .ToList();
        // An element named "canvas-…" becomes the root, or else one named "widget-…". With
        // neither, a screen "Shop" gets the root "canvas-shop".
        var top = entries.Find(entry => entry[2].StartsWith("canvas-", StringComparison.Ordinal))
            ?? entries.Find(entry => entry[1] == "Element" && entry[2].StartsWith("widget-", StringComparison.Ordinal));
        var canvas = new XElement("Element", new XAttribute("name", top?[2] ?? $"canvas-{char.ToLowerInvariant(name[0])}{name[1..]}"));
        if (screen.IsPanel)
            canvas.Add(new XAttribute("class", "screen"));
        // In a panel the elements go into the safe area inside the root; in a widget they go
        // straight into the root.
        var area = screen.IsPanel ? new XElement("Element", new XAttribute("name", "safeArea")) : canvas;
        if (screen.IsPanel)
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
        // This needs a second pass: a label may be listed before the button that it belongs to,
        // and boxes must be complete by then.
        foreach (var entry in entries.Where(entry => entry != top && leaves.Contains(entry[1])))
        {
            var stem = StemOf(entry[2]);
            // The longest matching stem wins: "txt-buyAllPrice" goes into "btn-buyAll" rather than
            // "btn-buy". Stems of one or two letters are ignored, as they would match too much by
            // chance. Without a match the element goes into the area.
            var box = boxes.Where(box => box.Stem.Length > 2 && stem.StartsWith(box.Stem, StringComparison.OrdinalIgnoreCase))
                .OrderByDescending(box => box.Stem.Length).Select(box => box.Tag).FirstOrDefault();
            var tag = new XElement(entry[1], new XAttribute("name", entry[2]));
            if (entry[1] == "MImage")
                tag.Add(new XAttribute("class", "draft"));
            else
                tag.Add(new XAttribute(entry[1] == "MLabel" ? "text" : "value", stem));
            (box ?? area).Add(tag);
        }
        return new XElement("Layout", new XAttribute("styles", "Common.css"), canvas).ToString();
    }

    /// <summary>Returns the part of a name after its kind: "buy" for "btn-buy".</summary>
    static string StemOf(string name) => name[(name.IndexOf('-') + 1)..];
}
