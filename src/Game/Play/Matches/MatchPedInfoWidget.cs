using Engine.Interface;
using Veyra.Protocol;

namespace Veyra.Play.Matches;

/// <summary>Shows a team member before a match, and whether he is ready.</summary>
public sealed class MatchPedInfoWidget : UIWidget<MatchPedInfoWidgetView>
{
    ulong account, role;

    public void SetPedInfo(TeamMemberProto member)
    {
        if (member.BaseInfo is not { } user)
            return;
        (account, role) = (user.AccountId, user.RoleId);
        View.playerNameLabelPro.Written = user.RoleName ?? "";
        View.maleImage.Style.Display = user.Gender == 2 ? Display.None : Display.Flex;
        View.femaleImage.Style.Display = user.Gender == 1 ? Display.None : Display.Flex;
        Refresh();
    }

    /// <summary>Shows whether a player is the leader, ready or not ready. The leader is always considered ready.</summary>
    internal static void ShowRole(ulong account, Element leader, Element ready, Element unready)
    {
        var isLeader = TeamManager.IsInTeam && account == TeamManager.LeaderUserId;
        leader.Style.Display = isLeader ? Display.Flex : Display.None;
        ready.Style.Display = !isLeader && TeamManager.IsInTeam && TeamManager.IsPlayerReady(account) ? Display.Flex : Display.None;
        unready.Style.Display = !isLeader && TeamManager.IsInTeam && !TeamManager.IsPlayerReady(account) ? Display.Flex : Display.None;
    }

    protected override Task OnCreate()
    {
        View.interactGroup.Style.Display = Display.None;
        View.interactButton.onClick = () =>
        {
            View.kickButton.Style.Display = TeamManager.IsLeader ? Display.Flex : Display.None;
            View.interactGroup.Style.Display = View.interactGroup.Style.Display == Display.None ? Display.Flex : Display.None;
        };
        View.detailButton.onClick = () => StoreManager.Social.Op.ShowCareer(role);
        View.kickButton.onClick = () => NetCmd.TeamKick(new TeamKickReq { AccountId = account });
        Listen(TeamEvents.UpdateTeamInfo, Refresh);
        return Task.CompletedTask;
    }

    void Refresh() => ShowRole(account, View.leaderGroup, View.readyGroup, View.unreadyGroup);
}
