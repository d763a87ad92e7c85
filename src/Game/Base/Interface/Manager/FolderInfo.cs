namespace Veyra.Base.Interface;

/// <summary>A folder of the layout index, with its panels and widgets.</summary>
public struct FolderInfo
{
    public string name;
    public PanelInfo[] panels;
    public WidgetInfo[] widgets;
}
