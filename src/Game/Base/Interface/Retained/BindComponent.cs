namespace RUI;

/// <summary>A component of the template that is assigned to a field of the view.</summary>
public sealed class BindComponent
{
    public string varName = "";
    public Component? component;
}
