using Content.Screens;
using Engine.Interface;

namespace Content.Steps;

/// <summary>
/// Cooks the documents of the interface. Each is built once, to report wrong tags, attributes and pictures with their line, and missing
/// elements that the code binds.
/// </summary>
sealed class LayoutStep : IStep
{
    static LayoutStep() => Tags.AddFrom(typeof(MButton).Assembly);

    public string[] Endings => [".uxml.xml"];

    public int Version => Check.Version;

    public void Cook(SourceFile file, IOutput output)
    {
        var document = new LayoutDocument(file.Path, file.Text, Report);
        var tree = document.MakeBare(Report);
        var name = Path.GetFileName(file.Path)[..^".uxml.xml".Length];
        if (ScreenTable.Instance.Find(file.Path.StartsWith("Update/", StringComparison.Ordinal) ? $"Update/{name}" : name) is { } screen)
            foreach (var entry in screen.Elements)
                if (!tree.Walk().Any(element => element.Name == entry[2] && element.IsA(entry[1])))
                    Report(1, $"the program needs an {entry[1]} with the name '{entry[2]}'");
        foreach (var (address, line) in document.Sheets)
            output.Need(address, file.Path, line);
        SheetStep.NeedPictures(file, output);
        TextKeys.Need(file.Text, file.Path, output);
        output.Add(file.Address, "text", file.Bytes);

        void Report(int line, string fault) => output.Fault(file.Path, line, fault);
    }
}
