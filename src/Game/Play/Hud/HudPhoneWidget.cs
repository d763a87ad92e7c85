/*
 * Toggles the phone from a button and keeps the clock and the mail dot current. Events grey the
 * button and switch the dot, while the clock is asked for a new text on each update.
 */
namespace Veyra.Play.Hud;

/// <summary>Button of the phone, with a clock and a dot for unread mail.</summary>
public sealed class HudPhoneWidget : UIWidget<HudPhoneWidgetView>
{
    readonly PhoneClock clock = new();

    public void ShowRedDot() => View.badgeImage.IsShown = true;

    public void HideRedDot() => View.badgeImage.IsShown = false;

    protected override Task OnCreate()
    {
        View.phoneButton.onClick += MuiPhoneTool.Toggle;
        Listen(HudEvents.PhoneGrayEvent, OnPhoneGrayEvent);
        Listen(MailEvents.UpdateMailRedDot, OnUpdateMailRedDot);
        // The events tell only of later changes, so the first state of the button and of the dot
        // is set by hand.
        OnPhoneGrayEvent(false);
        OnUpdateMailRedDot(RedDotManager.MailRedDot);
        ShowTime();
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime) => ShowTime();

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
        // On null the label keeps its last text, so it is written only when the clock returns one.
        if (clock.Next() is { } time)
            View.timeLabel.text = time;
    }
}
