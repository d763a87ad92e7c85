namespace Veyra.Base.Interface;

/// What the layout index says of a widget.
public struct WidgetInfo
{
    public string name;
    public string[]? motions;
    public string[]? particles;
    public string folder;

    public readonly string ViewPath => UIPath.Of(folder, name, ".uxml");
}
