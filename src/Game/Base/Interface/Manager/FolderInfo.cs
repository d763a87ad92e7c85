namespace Veyra.Base.Interface;

/// A part of the layout index.
public struct FolderInfo
{
    public string name;
    public PanelInfo[] panels;
    public WidgetInfo[] widgets;
}
