/*
 * Groups panels and widgets under a name; UIConfig searches both lists.
 */
namespace Veyra.Base.Interface;

public sealed class FolderConfig
{
    public string name = "";
    public List<PanelConfig> panels = [];
    public List<WidgetConfig> widgets = [];
}
