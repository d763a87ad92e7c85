/*
 * Offers an invitation that the player can answer by button or key until its time runs out.
 * SetTeamInvitation fills the view and opens the question, and OnUpdate then follows the time left
 * in each frame. Answers, expiry and clearing all meet in End, which gives back the keys and calls
 * closeAction.
 */
namespace Veyra.Play.Tips;

/// <summary>Another player's invitation to a team. It disappears when it expires.</summary>
public sealed class TeamInvitationWidget : UIWidget<TeamInvitationWidgetView>
{
    readonly Question question = new();
    Portrait? portrait;
    LittlePopInfo? offer;
    Action? closeAction;
    long shown;

    public void SetTeamInvitation(LittlePopInfo info, Action closeAction)
    {
        offer = info;
        this.closeAction = closeAction;
        // No time left of zero or more equals -1, so ShowTime writes the label even if the
        // previous invitation stopped at the same number.
        shown = -1;
        View.playerNameLabel.Written = info.title ?? "";
        portrait!.Show(info.account);
        View.invitationMessageLabelPro.value = info.content ?? "";
        View.acceptButton.onClick = Accept;
        View.declineButton.onClick = Decline;
        ShowTime();
        question.Ask(Accept, Decline, ShowKeys);
        ShowKeys();
    }

    protected override Task OnCreate()
    {
        portrait = new Portrait(View.avatarImage);
        return Task.CompletedTask;
    }

    protected override void OnClear()
    {
        End();
        portrait?.Dispose();
    }

    protected override void OnUpdate(float deltaTime)
    {
        if (offer == null)
            return;
        question.StayInSight(RootElement!);
        ShowTime();
        // Needs the value that ShowTime has just stored. With validTimeStamp 100, server time 97
        // gives 3, and 100 gives 0, which ends the invitation without calling either callback.
        if (shown <= 0 || offer.isAnswered || UIManager.TryGetPanel<UIPanel>(PanelEnum.LoadingNew, out _))
            End();
    }

    /// <summary>Names the keys while they answer this invitation. A newer question may have them.</summary>
    void ShowKeys() => RootElement!.SetClass("unasked", !question.HasKeys);

    void Accept() => Answer(offer?.okCallback);

    void Decline() => Answer(offer?.cancelCallback);

    void Answer(Action? callback)
    {
        offer?.Answer(callback);
        End();
    }

    void End()
    {
        if (offer == null)
            return;
        // Cleared before the calls below, so that a second End, such as the one from OnClear,
        // returns early and closeAction runs once for each invitation.
        offer = null;
        question.End();
        closeAction?.Invoke();
    }

    void ShowTime()
    {
        var left = offer!.validTimeStamp - DayTimeManager.GetServerTimeSeconds();
        if (left == shown)
            return;
        shown = left;
        View.countdownLabelPro.value = $"({left}s)";
    }
}
