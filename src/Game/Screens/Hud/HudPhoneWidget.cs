/*
 * Keeps a clock, a mail dot and a button for the phone on the HUD. OnCreate binds the button, one
 * input event and two game events, then sets a known starting state; OnClear undoes the bindings.
 * The clock text is written by ShowTime, which also sets the timer that OnUpdate counts up to the
 * next refresh.
 */
using Engine;
using Engine.Interface;
using Veyra.Framework.Manager;
using Veyra.Framework.UI;
using Veyra.Gameplay.Modules.BigWorld;

namespace Veyra.Gameplay.Modules.UI;

/// The phone in the pocket: its clock, and a dot when there is mail.
[StandIn("the phone and its mail")]
public sealed class HudPhoneWidget : UIWidget
{
    const float _timeUpdateInterval = 60;

    float _timeUpdateTimer;

    public override WidgetEnum Name => WidgetEnum.HudPhoneWidget;

    public override Type ViewType => typeof(HudPhoneWidgetView);

    HudPhoneWidgetView View => (HudPhoneWidgetView)_baseView!;

    public void ShowRedDot() => View.badgeImage.Style.Display = Display.Flex;

    public void HideRedDot() => View.badgeImage.Style.Display = Display.None;

    protected override Task OnCreate()
    {
        View.phoneButton.onClick += OnPhoneButtonClicked;
        InputManager.InputEvent.Subscribe(InputEventId.OpenPhone, OnPhoneButtonClicked);
        EventManager.Subscribe<bool>(EventId.PhoneGrayEvent, OnPhoneGrayEvent);
        EventManager.Subscribe<bool>(EventId.UpdateMailRedDot, OnUpdateMailRedDot);
        // Without a phone panel the button takes no clicks. The input event still arrives, which
        // is why the handler checks for the panel again.
        if (!UIManager.HasPanel(PanelEnum.PhoneDesktop))
            MuiUtil.DisableAllPickingEvent(View.phoneButton, false);
        // The events report changes, so the starting state is set by hand: enabled, no dot, and a
        // time at once instead of after the first interval.
        OnPhoneGrayEvent(false);
        HideRedDot();
        ShowTime();
        return Task.CompletedTask;
    }

    protected override void OnClear()
    {
        View.phoneButton.onClick -= OnPhoneButtonClicked;
        InputManager.InputEvent.Unsubscribe(InputEventId.OpenPhone, OnPhoneButtonClicked);
        EventManager.Unsubscribe<bool>(EventId.PhoneGrayEvent, OnPhoneGrayEvent);
        EventManager.Unsubscribe<bool>(EventId.UpdateMailRedDot, OnUpdateMailRedDot);
    }

    protected override void OnUpdate(float deltaTime)
    {
        _timeUpdateTimer += deltaTime;
        if (_timeUpdateTimer >= _timeUpdateInterval)
            ShowTime();
    }

    void OnPhoneButtonClicked()
    {
        if (UIManager.HasPanel(PanelEnum.PhoneDesktop))
            UIManager.TogglePanel(PanelEnum.PhoneDesktop);
        // Runs with or without a panel, so a press also brings the clock up to date.
        ShowTime();
    }

    void OnPhoneGrayEvent(bool isGray)
    {
        View.phoneButton.IsEnabled = !isGray;
        View.phoneButton.SetClass("disable", isGray);
    }

    void OnUpdateMailRedDot(bool isShow)
    {
        if (isShow)
            ShowRedDot();
        else
            HideRedDot();
    }

    /// <summary>
    /// The timer starts at the seconds already gone in the minute, not at zero. At server second
    /// 125 it becomes 5, and the next refresh comes 55 seconds later.
    /// </summary>
    void ShowTime()
    {
        // So that it turns with the minute.
        _timeUpdateTimer = DayTimeManager.GetServerTimeSeconds() % 60;
        View.timeLabel.text = DayTimeManager.GetCurTimeHMString();
    }
}
