/*
 * Shows an invitation with a countdown and two answers, and tells its owner when it is over.
 * SetTeamInvitation fills the view and sets the buttons; OnUpdate then follows the server's time
 * and ends it at zero or when the loading panel is up. _closeAction also marks a running
 * invitation: while it is null, OnUpdate rests.
 */
using Engine;
using Veyra.Framework.UI;
using Veyra.Gameplay.Modules.BigWorld;

namespace Veyra.Gameplay.Modules.UI;

/// Somebody asks the player to join him. Without an answer it goes when its time is up.
[StandIn("teams: who has entered one is no longer asked")]
public sealed class TeamInvitationWidget : UIWidget
{
    Action? _closeAction;
    /// <summary>
    /// shown is the second last written, so the label changes only when the number does; -1 stands
    /// for none yet.
    /// </summary>
    long validTimeStamp, shown;

    public override WidgetEnum Name => WidgetEnum.TeamInvitationWidget;

    public override Type ViewType => typeof(TeamInvitationWidgetView);

    TeamInvitationWidgetView View => (TeamInvitationWidgetView)_baseView!;

    public void SetTeamInvitation(LittlePopInfo info, Action closeAction)
    {
        (_closeAction, validTimeStamp, shown) = (closeAction, info.validTimeStamp, -1);
        (View.playerNameLabel.Text, View.invitationMessageLabelPro.value) = (info.title ?? "", info.content ?? "");
        View.acceptButton.onClick = () => Answer(info.okCallback);
        View.declineButton.onClick = () => Answer(info.cancelCallback);
        ShowTime();
    }

    protected override void OnUpdate(float deltaTime)
    {
        if (_closeAction == null)
            return;
        ShowTime();
        // Running out calls neither answer's callback, only the close action.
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
        // Cleared before the call, so a new invitation set from within it is kept, and a second
        // End does nothing.
        var close = _closeAction;
        _closeAction = null;
        close?.Invoke();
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
