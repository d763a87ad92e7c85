namespace Engine.Interface;

public partial class Element
{
    /// Takes what the document says. Each class reads its own after those of its base, and gives absent ones their default.
    protected internal virtual void ReadAttributes(Attributes from)
    {
        Name = from.Text("name");
        foreach (var word in from.Text("class").Split(' ', StringSplitOptions.RemoveEmptyEntries))
            AddClass(word);
        Picking = from.Choice("picking", Picking);
        var style = from.Text("style");
        if (style.Length > 0)
            WrittenStyle = StyleSheetReader.ReadDeclarations(style, 0, style.Length, (_, fault) => from.Report(fault));
    }
}
