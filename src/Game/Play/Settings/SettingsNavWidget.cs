/*
 * Shows one tab, whose owner supplies the text and the click action and decides when it looks
 * selected; clearing drops the action.
 */
namespace Veyra.Play.Settings;

/// <summary>A tab of the settings.</summary>
public sealed class SettingsNavWidget : UIWidget<SettingsNavWidgetView>
{
    public void Init(string text, Action onClick)
    {
        View.navLabel.Text = text;
        View.settingsNavButton.onClick = onClick;
    }

    public void SetSelected(bool selected) => View.settingsNavButton.SetSelectedClass(selected);

    protected override void OnClear() => View.settingsNavButton.onClick = null;
}
