namespace Veyra.Base.Interface;

/// <summary>Description of a widget in the layout index.</summary>
public struct WidgetInfo
{
    public string name;
    public string[]? motions;
    public string[]? particles;
    public string folder;

    public readonly string ViewPath => UIPath.Of(folder, name, ".uxml");
}
