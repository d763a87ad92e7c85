namespace Veyra.Base.Interface;

/// Panels and widgets by folder, as a designer groups them.
public sealed class UIConfig
{
    public List<FolderConfig> folders = [];

    /// Without a match the record holds its defaults.
    public bool QueryPanel(string panelName, out PanelConfig config)
    {
        var found = folders.SelectMany(folder => folder.panels).FirstOrDefault(panel => panel.name == panelName);
        config = found ?? new PanelConfig();
        return found != null;
    }

    /// Without a match the record holds its defaults.
    public bool QueryWidget(string widgetName, out WidgetConfig config)
    {
        var found = folders.SelectMany(folder => folder.widgets).FirstOrDefault(widget => widget.name == widgetName);
        config = found ?? new WidgetConfig();
        return found != null;
    }
}
