/*
 * Presents one team member with name, portrait and gender, and keeps the leader and ready signs
 * current. The owner hands over the member's data, which stores the ids that the buttons read when
 * they are clicked. Each team update repeats only the role signs. The same role logic also serves
 * the widget of the player himself.
 */
using Engine.Interface;
using Veyra.Protocol;

namespace Veyra.Play.Matches;

/// <summary>Shows a team member before a match, and whether he is ready.</summary>
public sealed class MatchPedInfoWidget : UIWidget<MatchPedInfoWidgetView>
{
    ulong account, role;
    Portrait? portrait;

    public void SetPedInfo(TeamMemberProto member)
    {
        if (member.BaseInfo is not { } user)
            return;
        (account, role) = (user.AccountId, user.RoleId);
        View.playerNameLabelPro.Written = user.RoleName ?? "";
        portrait!.Show(account);
        // Gender 1 shows only the male sign and 2 only the female sign; any other value shows
        // both.
        View.maleImage.IsShown = user.Gender != 2;
        View.femaleImage.IsShown = user.Gender != 1;
        Refresh();
    }

    /// <summary>Shows whether a player is the leader, ready or not ready. The leader is always considered ready.</summary>
    internal static void ShowRole(ulong account, Element leader, Element ready, Element unready)
    {
        // In a team exactly one of the three signs is visible; outside a team none is.
        var isLeader = TeamManager.IsInTeam && account == TeamManager.LeaderUserId;
        leader.IsShown = isLeader;
        ready.IsShown = !isLeader && TeamManager.IsInTeam && TeamManager.IsPlayerReady(account);
        unready.IsShown = !isLeader && TeamManager.IsInTeam && !TeamManager.IsPlayerReady(account);
    }

    protected override Task OnCreate()
    {
        portrait = new Portrait(View.avatarImage);
        View.interactGroup.IsShown = false;
        View.interactButton.onClick = () =>
        {
            // Checked at each click, because the leader can change while the widget exists.
            View.kickButton.IsShown = TeamManager.IsLeader;
            View.interactGroup.IsShown = !View.interactGroup.IsShown;
        };
        View.detailButton.onClick = () => StoreManager.Social.Op.ShowCareer(role);
        View.kickButton.onClick = () => NetCmd.TeamKick(new TeamKickReq { AccountId = account });
        Listen(TeamEvents.UpdateTeamInfo, Refresh);
        return Task.CompletedTask;
    }

    protected override void OnClear() => portrait?.Dispose();

    void Refresh() => ShowRole(account, View.leaderGroup, View.readyGroup, View.unreadyGroup);
}
