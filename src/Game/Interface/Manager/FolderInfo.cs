namespace Veyra.Framework.UI;

/// A part of the layout index.
public struct FolderInfo
{
    public string name;
    public PanelInfo[] panels;
    public WidgetInfo[] widgets;
}
