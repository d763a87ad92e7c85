namespace Veyra.Play.Tips;

/// <summary>Another player's invitation to a team. It disappears when it expires.</summary>
public sealed class TeamInvitationWidget : UIWidget<TeamInvitationWidgetView>
{
    readonly Question question = new();
    Action? closeAction;
    long validTimeStamp, shown;

    public void SetTeamInvitation(LittlePopInfo info, Action closeAction)
    {
        this.closeAction = closeAction;
        validTimeStamp = info.validTimeStamp;
        shown = -1;
        View.playerNameLabel.Written = info.title ?? "";
        View.invitationMessageLabelPro.value = info.content ?? "";
        View.acceptButton.onClick = () => Answer(info.okCallback);
        View.declineButton.onClick = () => Answer(info.cancelCallback);
        ShowTime();
        question.Ask(() => Answer(info.okCallback), () => Answer(info.cancelCallback));
    }

    protected override Task OnCreate()
    {
        Listen(TeamEvents.EnterNewTeam, End);
        return Task.CompletedTask;
    }

    protected override void OnClear() => End();

    protected override void OnUpdate(float deltaTime)
    {
        if (closeAction == null)
            return;
        ShowTime();
        if (shown <= 0 || UIManager.TryGetPanel<UIPanel>(PanelEnum.LoadingNew, out _))
            End();
    }

    void Answer(Action? callback)
    {
        callback?.Invoke();
        End();
    }

    void End()
    {
        if (closeAction is not { } close)
            return;
        closeAction = null;
        question.End();
        close();
    }

    void ShowTime()
    {
        var left = validTimeStamp - DayTimeManager.GetServerTimeSeconds();
        if (left == shown)
            return;
        shown = left;
        View.countdownLabelPro.value = $"({left}s)";
    }
}
