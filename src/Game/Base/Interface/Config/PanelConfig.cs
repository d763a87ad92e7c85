/*
 * Adds group, level and show mode to a widget's configuration.
 */
namespace Veyra.Base.Interface;

public sealed class PanelConfig : WidgetConfig
{
    public UIGroup group = UIGroup.Root;
    public MuiLevelType level;
    public PanelShowMode showMode;
}
