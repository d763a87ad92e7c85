using Engine.Interface;
using Veyra.Protocol;

namespace Veyra.Play.Matches;

/// <summary>Shows the player himself in the team before a match.</summary>
public sealed class MatchPlayerInfoWidget : UIWidget<MatchPlayerInfoWidgetView>
{
    protected override Task OnCreate()
    {
        var own = DataManager.Player?.BaseInfo;
        View.playerNameLabelPro.Written = own?.Name ?? "";
        View.maleImage.Style.Display = own?.Gender == 2 ? Display.None : Display.Flex;
        View.femaleImage.Style.Display = own?.Gender == 1 ? Display.None : Display.Flex;
        View.interactGroup.Style.Display = Display.None;
        View.interactButton.onClick = () => View.interactGroup.Style.Display =
            TeamManager.IsInTeam && !TeamManager.IsLeader && View.interactGroup.Style.Display == Display.None ? Display.Flex : Display.None;
        View.leaveButton.onClick = static () => NetCmd.TeamQuit(new TeamQuitReq());
        Listen(TeamEvents.UpdateTeamInfo, Refresh);
        Refresh();
        return Task.CompletedTask;
    }

    void Refresh() =>
        MatchPedInfoWidget.ShowRole(DataManager.Player?.BaseInfo?.Id ?? 0, View.leaderGroup, View.readyGroup, View.unreadyGroup);
}
