namespace Engine.Interface;

public partial class Element
{
    /// <summary>
    /// Sets properties from the attributes in a document. Subclasses call the base first and then read their own attributes.
    /// </summary>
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
