using System.Xml.Linq;
using System.Xml;

namespace Engine.Interface;

/// <summary>A tree of elements written in XML, from which any number of copies can be created.</summary>
public sealed class LayoutDocument
{
    readonly string name;
    XElement? top;

    /// <summary>Parses a document. Errors are reported with the number of their line.</summary>
    public LayoutDocument(string name, string text, Action<int, string>? report = null)
    {
        this.name = name;
        Read(text, report ?? Warn);
    }

    /// <summary>
    /// Addresses of the style sheets that the document uses, with the line. Names are relative to UI/ unless they begin with "/".
    /// </summary>
    public IReadOnlyList<(string Address, int Line)> Sheets { get; private set; } = [];

    /// <summary>
    /// Creates a copy of the tree below an extra element that has the style sheets. Unknown controls become visible placeholders.
    /// </summary>
    public Element Make(Action<int, string>? report = null)
    {
        var root = MakeBare(report);
        foreach (var (address, _) in Sheets)
            root.AddSheet(Layouts.Sheet(address));
        return root;
    }

    /// <summary>Creates a copy of the tree without its style sheets.</summary>
    public Element MakeBare(Action<int, string>? report = null)
    {
        var root = new Element { Picking = Picking.Ignore };
        root.AddClass(":root");
        if (top == null)
            root.Add(Placeholder(name));
        else
            foreach (var child in top.Elements())
                root.Add(Make(child, report ?? Warn));
        return root;
    }

    internal void Read(string text, Action<int, string> report)
    {
        if (text.Length == 0)
            return;
        try
        {
            top = XDocument.Parse(text, LoadOptions.SetLineInfo).Root;
        }
        catch (XmlException exception)
        {
            top = null;
            report(exception.LineNumber, exception.Message);
            return;
        }
        if (top!.Name.LocalName != "Layout")
            report(Attributes.LineOf(top), $"the document begins with <{top.Name.LocalName}>, not with <Layout>");
        var line = Attributes.LineOf(top);
        Sheets = [.. ((string?)top.Attribute("styles") ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries)
            .Select(sheet => (sheet[0] == '/' ? sheet[1..] : $"UI/{sheet}", line))];
    }

    static Element Make(XElement tag, Action<int, string> report)
    {
        var attributes = new Attributes(tag, report);
        var element = Tags.Make(tag.Name.LocalName);
        if (element == null)
        {
            attributes.Report($"there is no control '{tag.Name.LocalName}'");
            element = Placeholder(tag.Name.LocalName);
            element.Name = attributes.Text("name");
        }
        else
        {
            element.ReadAttributes(attributes);
            attributes.ReportUnknown();
        }
        foreach (var child in tag.Elements())
            element.Content.Add(Make(child, report));
        return element;
    }

    /// <summary>Returns a coloured box with the name of the missing control.</summary>
    static Element Placeholder(string missing)
    {
        var box = new TextElement { Text = missing };
        box.Style.BackgroundColor = new Color(1, 0, 1, 0.6f);
        box.Style.MinWidth = box.Style.MinHeight = 24;
        return box;
    }

    void Warn(int line, string fault) => Log.Warning($"{name}({line}): {fault}.");
}
