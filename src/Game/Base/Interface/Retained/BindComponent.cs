namespace RUI;

/// A part of the template for a field of the view.
public sealed class BindComponent
{
    public string varName = "";
    public Component? component;
}
