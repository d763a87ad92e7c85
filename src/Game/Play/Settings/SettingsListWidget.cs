namespace Veyra.Play.Settings;

/// <summary>A section of a settings page.</summary>
public sealed class SettingsListWidget : UIWidget<SettingsListWidgetView>
{
    public void ShowWarning(bool isShown) => View.performanceWarningGroup.IsShown = isShown;
}
