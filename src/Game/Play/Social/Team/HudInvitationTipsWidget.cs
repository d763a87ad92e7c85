/*
 * Shows one request at a time with a countdown that OnUpdate runs. Accepting, declining and expiry
 * all go through Answer, which closes the request and runs the matching callback, while replacing
 * the request or clearing the widget closes it without a callback.
 */
namespace Veyra.Play.Social.Team;

/// <summary>Another player's request, which expires. No answer counts as a refusal.</summary>
public sealed class HudInvitationTipsWidget : UIWidget<HudInvitationTipsWidgetView>
{
    readonly Question question = new();
    Action? okCallback, cancelCallback;
    float left, life;

    /// <summary>Whether the request is still open.</summary>
    public bool IsValid { get; private set; }

    public void SetInvitationInfo(LittlePopInfo info)
    {
        Close();
        View.inviterNameLabel.Written = info.title ?? "";
        View.invitationLabel.Text = info.content ?? "";
        (okCallback, cancelCallback) = (info.okCallback, info.cancelCallback);
        // With 30 seconds to go both start at 30; after 12 seconds the bar stands at 18 / 30 =
        // 0.6.
        left = life = info.validTimeStamp - DayTimeManager.GetServerTimeSeconds();
        View.countdownProgressBar.SetValue(1);
        IsValid = true;
        RootElement!.IsShown = true;
        question.Ask(OnAcceptButton, OnCancelButton);
    }

    protected override Task OnCreate()
    {
        View.acceptButton.onClick = OnAcceptButton;
        View.declineButton.onClick = OnCancelButton;
        RootElement!.IsShown = false;
        return Task.CompletedTask;
    }

    protected override void OnClear() => Close();

    protected override void OnUpdate(float deltaTime)
    {
        if (!IsValid)
            return;
        left -= deltaTime;
        View.countdownProgressBar.SetValue(Math.Max(left, 0) / life);
        if (left <= 0)
            OnCancelButton();
    }

    void OnAcceptButton() => Answer(okCallback);

    void OnCancelButton() => Answer(cancelCallback);

    void Answer(Action? callback)
    {
        // Closed first, so that a request which the callback shows at once isn't closed along with
        // this one.
        Close();
        callback?.Invoke();
    }

    void Close()
    {
        if (!IsValid)
            return;
        IsValid = false;
        question.End();
        RootElement!.IsShown = false;
    }
}
