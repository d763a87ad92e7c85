/*
 * Creates a slot widget for each of four fixed places once, then rewrites the slots from
 * TeamManager's member list at every team update. Closes itself as soon as the player has no team.
 */
using Engine.Interface;

namespace Veyra.Play.Phone.Team;

/// <summary>The phone app for the player's team. Members can leave, and the leader can remove others.</summary>
public sealed class PhoneTeamPanel : UIPanel<PhoneTeamView>
{
    readonly List<PhoneTeamSlotWidget> slots = [];

    Element[] Places => [View.team1Group, View.team2Group, View.team3Group, View.team4Group];

    protected override async Task OnOpen()
    {
        await UIManager.PreloadWidget<PhoneTeamSlotWidget>();
        // The panel may have been closed during the preload, and the places belong to its view.
        if (!HasView)
            return;
        foreach (var place in Places)
            if (UIManager.CreateWidgetSync<PhoneTeamSlotWidget>() is { } slot)
            {
                slots.Add(slot);
                place.Add(slot.RootElement!);
            }
        Listen(TeamEvents.UpdateTeamInfo, ShowPlayersInfo);
        ShowPlayersInfo();
    }

    protected override void OnClear() => MuiUtil.ClearWidgets(slots);

    void ShowPlayersInfo()
    {
        var members = TeamManager.MemberList;
        if (!TeamManager.IsInTeam || members.Count == 0)
        {
            UIManager.Close(this).Forget();
            return;
        }
        // Members fill the slots in list order. With three members, the fourth place is hidden and
        // its slot isn't rewritten.
        for (var i = 0; i < slots.Count; i++)
        {
            Places[i].IsShown = i < members.Count;
            if (i < members.Count)
                slots[i].SetPlayerInfo(members[i]);
        }
    }
}
