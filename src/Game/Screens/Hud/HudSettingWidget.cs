/*
 * Toggles the settings from a button or an input event and closes them on another. OnCreate and
 * OnClear must name the same three bindings.
 */
using Engine;
using Veyra.Framework.Manager;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

public sealed class HudSettingWidget : UIWidget
{
    public override WidgetEnum Name => WidgetEnum.HudSettingWidget;

    public override Type ViewType => typeof(HudSettingWidgetView);

    HudSettingWidgetView View => (HudSettingWidgetView)_baseView!;

    protected override Task OnCreate()
    {
        View.settingButton.onClick += OnSettingButton;
        // HudPhoneWidget listens to the same event, but toggles its panel only if PhoneDesktop
        // exists. With both widgets alive, one press reaches both handlers.
        InputManager.InputEvent.Subscribe(InputEventId.OpenPhone, OnSettingButton);
        InputManager.InputEvent.Subscribe(InputEventId.PhoneOnEsc, SettingOnEsc);
        return Task.CompletedTask;
    }

    protected override void OnClear()
    {
        View.settingButton.onClick -= OnSettingButton;
        InputManager.InputEvent.Unsubscribe(InputEventId.OpenPhone, OnSettingButton);
        InputManager.InputEvent.Unsubscribe(InputEventId.PhoneOnEsc, SettingOnEsc);
    }

    static void OnSettingButton() => UIManager.TogglePanel(PanelEnum.SettingsPopUp);

    /// <summary>
    /// Closes instead of toggling, so this event can't open the settings. The close isn't awaited.
    /// </summary>
    static void SettingOnEsc() => UIManager.Close(PanelEnum.SettingsPopUp).Forget();
}
