/*
 * Gives its view to whoever fills the section, and switches the performance warning. Display.None
 * takes the warning out of the layout, so it leaves no gap.
 */
using Engine.Interface;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// A section of a settings page.
public sealed class SettingsListWidget : UIWidget
{
    public override WidgetEnum Name => WidgetEnum.SettingsListWidget;

    public override Type ViewType => typeof(SettingsListWidgetView);

    public SettingsListWidgetView View => (SettingsListWidgetView)_baseView!;

    public void ShowWarning(bool isShown) => View.performanceWarningGroup.Style.Display = isShown ? Display.Flex : Display.None;
}
