using Engine.Interface;

namespace Veyra.Play.Hud;

/// The phone in the pocket: its clock, and a dot when there is mail.
[StandIn("the phone, for which the mailbox opens until it comes")]
public sealed class HudPhoneWidget : UIWidget<HudPhoneWidgetView>
{
    /// An hour of the city lasts as long as two minutes and a half, so its clock goes in steps.
    const int Step = 10;

    /// In steps since midnight.
    int shownTime = -1;

    public void ShowRedDot() => View.badgeImage.Style.Display = Display.Flex;

    public void HideRedDot() => View.badgeImage.Style.Display = Display.None;

    protected override Task OnCreate()
    {
        View.phoneButton.onClick += OnPhoneButtonClicked;
        ListenInput(InputEventId.OpenPhone, OpenPhoneOrMenu);
        Listen(HudEvents.PhoneGrayEvent, OnPhoneGrayEvent);
        Listen(MailEvents.UpdateMailRedDot, OnUpdateMailRedDot);
        OnPhoneGrayEvent(false);
        OnUpdateMailRedDot(RedDotManager.MailRedDot);
        ShowTime();
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime) => ShowTime();

    /// The key that takes it out leads to the menu as long as there is none.
    void OpenPhoneOrMenu()
    {
        if (UIManager.HasPanel(PanelEnum.PhoneDesktop))
            OnPhoneButtonClicked();
        else
            UIManager.Open<SettingsPopUpPanel>().Forget();
    }

    void OnPhoneButtonClicked()
    {
        UIManager.TogglePanel(UIManager.HasPanel(PanelEnum.PhoneDesktop) ? PanelEnum.PhoneDesktop : PanelEnum.Mail);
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

    void ShowTime()
    {
        var now = DayTimeManager.GetClockTime();
        var time = (now.hours * 60 + now.minutes) / Step;
        if (time == shownTime)
            return;
        shownTime = time;
        View.timeLabel.text = $"{now.hours:00}:{now.minutes / Step * Step:00}";
    }
}
