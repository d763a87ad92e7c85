namespace Veyra.Play.Tips;

/// <summary>Another player's invitation to a team. It disappears when it expires.</summary>
public sealed class TeamInvitationWidget : UIWidget<TeamInvitationWidgetView>
{
    Action? closeAction;
    long validTimeStamp, shown;
    bool hasKeys;

    public void SetTeamInvitation(LittlePopInfo info, Action closeAction)
    {
        // A ringing phone uses the same keys, so it must release them.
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

    /// <summary>Registers the keys when the first invitation arrives, not when the widget is created.</summary>
    void ListenToKeys()
    {
        if (hasKeys)
            return;
        hasKeys = true;
        ListenInput(InputEventId.LittlePopConfirmAccept, () => AnswerByKey(View.acceptButton));
        ListenInput(InputEventId.LittlePopConfirmDecline, () => AnswerByKey(View.declineButton));
    }

    /// <summary>Answers the invitation by key, so that the player doesn't need the cursor.</summary>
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
