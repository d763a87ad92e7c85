using Engine.Interface;

namespace Veyra.Play.Settings;

/// <summary>A section of a settings page.</summary>
public sealed class SettingsListWidget : UIWidget<SettingsListWidgetView>
{
    public void ShowWarning(bool isShown) => View.performanceWarningGroup.Style.Display = isShown ? Display.Flex : Display.None;
}
