using Engine.Interface;

namespace Veyra.Play.Settings;

/// A section of a settings page.
public sealed class SettingsListWidget : UIWidget<SettingsListWidgetView>
{
    public void ShowWarning(bool isShown) => View.performanceWarningGroup.Style.Display = isShown ? Display.Flex : Display.None;
}
