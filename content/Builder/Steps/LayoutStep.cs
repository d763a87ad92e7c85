using Engine.Interface;
using Veyra.Framework.UI;

namespace Content.Steps;

/// Documents of the interface. Each is built once here, so that wrong tags, attributes and pictures are told with their line.
sealed class LayoutStep : IStep
{
    static LayoutStep() => Tags.AddFrom(typeof(MButton).Assembly);

    public string[] Endings => [".uxml.xml"];

    public int Version => Check.Version;

    public void Cook(SourceFile file, IOutput output)
    {
        var document = new LayoutDocument(file.Path, file.Text, Report);
        document.Check(Report);
        foreach (var (address, line) in document.Sheets)
            output.Need(address, file.Path, line);
        SheetStep.NeedPictures(file, output);
        output.Add(file.Address, "text", file.Bytes);

        void Report(int line, string fault) => output.Fault(file.Path, line, fault);
    }
}
