/*
 * Fills in the player's own name, portrait and gender once at creation, then refreshes his leader
 * or ready sign whenever the team changes.
 */
using Veyra.Protocol;

namespace Veyra.Play.Matches;

/// <summary>Shows the player himself in the team before a match.</summary>
public sealed class MatchPlayerInfoWidget : UIWidget<MatchPlayerInfoWidgetView>
{
    Portrait? portrait;

    protected override Task OnCreate()
    {
        var own = DataManager.Player?.BaseInfo;
        View.playerNameLabelPro.Written = own?.Name ?? "";
        portrait = new Portrait(View.avatarImage);
        portrait.Show(own?.Id ?? 0);
        // Without player data neither comparison excludes a sign, so both are shown.
        View.maleImage.IsShown = own?.Gender != 2;
        View.femaleImage.IsShown = own?.Gender != 1;
        View.interactGroup.IsShown = false;
        // Only a member who isn't the leader can open the group with the leave button; for anyone
        // else a click hides it.
        View.interactButton.onClick = () => View.interactGroup.IsShown =
            TeamManager.IsInTeam && !TeamManager.IsLeader && !View.interactGroup.IsShown;
        View.leaveButton.onClick = static () => NetCmd.TeamQuit(new TeamQuitReq());
        Listen(TeamEvents.UpdateTeamInfo, Refresh);
        Refresh();
        return Task.CompletedTask;
    }

    protected override void OnClear() => portrait?.Dispose();

    void Refresh() =>
        MatchPedInfoWidget.ShowRole(DataManager.Player?.BaseInfo?.Id ?? 0, View.leaderGroup, View.readyGroup, View.unreadyGroup);
}
