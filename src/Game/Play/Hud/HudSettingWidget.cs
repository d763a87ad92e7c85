/*
 * Toggles the settings popup from a button, so a second press closes it again.
 */
namespace Veyra.Play.Hud;

public sealed class HudSettingWidget : UIWidget<HudSettingWidgetView>
{
    protected override Task OnCreate()
    {
        View.settingButton.onClick += OnSettingButton;
        return Task.CompletedTask;
    }

    static void OnSettingButton() => UIManager.TogglePanel(PanelEnum.SettingsPopUp);
}
