/*
 * Shows one team member and, after a confirmation, sends the request to quit the team or to remove
 * that member. The button's handler is set once and reads the member at the moment of the click,
 * so SetPlayerInfo can give the slot to somebody else at any time.
 */
using Veyra.Protocol;

namespace Veyra.Play.Phone.Team;

/// <summary>A member of the team, with a button to leave or to remove the member.</summary>
public sealed class PhoneTeamSlotWidget : UIWidget<PhoneTeamSlotWidgetView>
{
    UserBaseProto member = new();

    bool IsPlayer => member.AccountId == DataManager.Player?.BaseInfo?.Id;

    public void SetPlayerInfo(TeamMemberProto told)
    {
        member = told.BaseInfo ?? new UserBaseProto();
        View.nameLabelPro.Written = member.RoleName ?? "";
        View.numberLabel.text = $"{told.MemberNumber}";
        View.teamNumberGroup.Style.BackgroundColor = TeamManager.ColorOf(member.AccountId);
        View.teamLeaderIconImage.IsShown = member.AccountId == TeamManager.LeaderUserId;
        View.removeButton.IsShown = IsPlayer || TeamManager.IsLeader;
        RootElement!.SetClass("offline", told.IsOffline);
    }

    protected override Task OnCreate()
    {
        View.removeButton.onClick = Ask;
        return Task.CompletedTask;
    }

    void Ask()
    {
        // Copied before the popup opens, because a team update may put another member into this
        // slot meanwhile. The request must name the account the question was about.
        var account = member.AccountId;
        Action act = IsPlayer ? static () => NetCmd.TeamQuit(new TeamQuitReq())
            : () => NetCmd.TeamKick(new TeamKickReq { AccountId = account });
        PopupManager.Show(new PopupInfoConfirm(IsPlayer ? "#离开队伍吗？" : Phrase.Of("让[{0}]离开队伍吗？", member.RoleName ?? ""), () =>
        {
            PopupManager.Hide();
            act();
        }, PopupManager.Hide));
    }
}
