namespace Veyra.Play.Tips;

/// Somebody asks the player to join him. Without an answer it goes when its time is up.
public sealed class TeamInvitationWidget : UIWidget<TeamInvitationWidgetView>
{
    Action? closeAction;
    long validTimeStamp, shown;
    bool hasKeys;

    public void SetTeamInvitation(LittlePopInfo info, Action closeAction)
    {
        // One key would answer both.
        Phone.Contacts.PhoneManager.FreeKeys();
        if (this.closeAction == null)
            InputManager.EnterMode<LittlePopMode>();
        this.closeAction = closeAction;
        validTimeStamp = info.validTimeStamp;
        shown = -1;
        View.playerNameLabel.Written = info.title ?? "";
        View.invitationMessageLabelPro.value = info.content ?? "";
        View.acceptButton.onClick = () => Answer(info.okCallback);
        View.declineButton.onClick = () => Answer(info.cancelCallback);
        ShowTime();
        ListenToKeys();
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

    /// The widget is older than the keys.
    void ListenToKeys()
    {
        if (hasKeys)
            return;
        hasKeys = true;
        ListenInput(InputEventId.LittlePopConfirmAccept, () => AnswerByKey(View.acceptButton));
        ListenInput(InputEventId.LittlePopConfirmDecline, () => AnswerByKey(View.declineButton));
    }

    /// He needn't free the mouse for it.
    void AnswerByKey(MButton button)
    {
        if (closeAction != null)
            button.onClick?.Invoke();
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
        InputManager.ExitMode<LittlePopMode>();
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
