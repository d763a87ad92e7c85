namespace Veyra.Base.Interface;

/// <summary>The panels and widgets of the interface, grouped into folders.</summary>
public sealed class UIConfig
{
    public List<FolderConfig> folders = [];

    /// <summary>Finds a panel by name. Returns false with a default configuration if there is none.</summary>
    public bool QueryPanel(string panelName, out PanelConfig config)
    {
        var found = folders.SelectMany(folder => folder.panels).FirstOrDefault(panel => panel.name == panelName);
        config = found ?? new PanelConfig();
        return found != null;
    }

    /// <summary>Finds a widget by name. Returns false with a default configuration if there is none.</summary>
    public bool QueryWidget(string widgetName, out WidgetConfig config)
    {
        var found = folders.SelectMany(folder => folder.widgets).FirstOrDefault(widget => widget.name == widgetName);
        config = found ?? new WidgetConfig();
        return found != null;
    }
}
