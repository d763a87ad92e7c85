/*
 * Fills the player's own card and runs its team menu. OnCreate connects the buttons and the team
 * first, then, if there is player data, the name, level, passive mode and portrait, each with a
 * listener for later changes. OnUpdate closes the menu, UpdateTeam decides which team buttons and
 * ready signs show, and wantedStatus is shared by the passive mode methods.
 */
using Engine.Input;
using Engine.Interface;
using Veyra.Protocol;

namespace Veyra.Play.Hud;

/// <summary>Shows the player's name, level and picture, whether the player can be attacked, and a menu for the team.</summary>
public sealed class HudPlayerInfoWidget : UIWidget<HudPlayerInfoWidgetView>
{
    /// <summary>
    /// Null until OnCreate finds player data with a wanted status; the passive mode methods then do
    /// nothing.
    /// </summary>
    WantedStatusData? wantedStatus;
    Portrait? portrait;

    protected override Task OnCreate()
    {
        View.interactGroup.IsShown = false;
        View.leaveLabelLabelPro.value = "#退出队伍";
        // Leaving is sent at once, unlike disbanding, which asks first.
        View.leaveButton.onClick += static () => NetCmd.TeamQuit(new TeamQuitReq());
        View.disbandButton.onClick += AskDisband;
        Listen(TeamEvents.UpdateTeamInfo, UpdateTeam);
        UpdateTeam();
        View.detailButton.onClick += OnClickDetailButton;
        View.passiveModeButton.onClick += OnClickPassiveModeButton;
        // Without player data the team part still works, but name, level, passive mode and
        // portrait stay unset.
        if (DataManager.Player is not { } player)
            return Task.CompletedTask;
        View.playerNameLabelPro.Written = player.Name;
        View.maleImage.IsShown = player.Gender != 2;
        View.femaleImage.IsShown = player.Gender != 1;
        if (player.StatisticsInfo is { } statistics)
            Listen<int, int>(statistics, DataSignalType.RoleLevelUpdate, UpdateLevel);
        // Sets the first level by hand, since the signal reports only changes. The first argument
        // is the previous level, which UpdateLevel ignores.
        UpdateLevel(0, player.Level);
        wantedStatus = player.WantedStatusData;
        if (wantedStatus != null)
            Listen(wantedStatus, DataSignalType.WantedStatusChanged, UpdatePassiveMode);
        UpdatePassiveMode();
        if (player.BaseInfo is { } info)
        {
            // Created only when there is base info, which is why OnClear allows for a null
            // portrait.
            portrait = new Portrait(View.avatarImage);
            Listen<Dictionary<int, AvatarPartData>>(info, DataSignalType.AvatarPartListUpdate, Show);
            Show(info.PartList);

            // Passes on only the item ids of the worn parts, and runs again with the new parts
            // whenever the list changes.
            void Show(Dictionary<int, AvatarPartData> parts) => portrait.Show(info.Id, parts.Values.Select(static part => part.ItemId));
        }
        return Task.CompletedTask;
    }

    protected override void OnClear() => portrait?.Dispose();

    /// <summary>
    /// Closes the menu when the player presses beside it or the cursor disappears. The button that opens the menu doesn't count as beside
    /// it, because this button closes the menu itself.
    /// </summary>
    protected override void OnUpdate(float deltaTime)
    {
        // Applies to desktop only; on a touch screen the menu closes just by a press beside it.
        if (Define.platformType == EPlatformType.Standalone && InputManager.CanMouseInput)
            View.interactGroup.IsShown = false;
        // Goes through all events in the list, so a press isn't missed when other input comes
        // before it. Dividing by CanvasScale turns the position into canvas units: at a scale of
        // 2, a press at (800, 400) is tested at (400, 200).
        for (var i = 0; i < Devices.Events.Count; i++)
            if (Devices.Events[i] is { Kind: InputKind.PointerDown } press && !IsInside(press.Position / MuiUtil.CanvasScale))
                View.interactGroup.IsShown = false;
    }

    bool IsInside(Vector2 place) =>
        MuiUtil.ContainsPoint(View.interactGroup, place) || MuiUtil.ContainsPoint(View.detailButton, place);

    void UpdateTeam()
    {
        View.leaderGroup.IsShown = View.disbandButton.IsShown = TeamManager.IsLeader;
        View.leaveButton.IsShown = TeamManager.IsInTeam;
        // Once the leader has chosen a match, the other members tell whether they are ready.
        var isAsked = TeamManager.IsInTeam && !TeamManager.IsLeader && TeamManager.MatchData is { TargetDungeon: > 0 };
        // Falls back to the id 0 while there is no player data.
        var isReady = TeamManager.IsPlayerReady(DataManager.Player?.BaseInfo?.Id ?? 0);
        View.readyGroup.IsShown = isAsked && isReady;
        View.unreadyGroup.IsShown = isAsked && !isReady;
    }

    /// <summary>
    /// The request is sent only from the confirm button, after the popup is hidden; cancelling just
    /// hides it.
    /// </summary>
    static void AskDisband() => PopupManager.Show(new PopupInfoConfirm("#确定要解散队伍吗？", static () =>
    {
        PopupManager.Hide();
        NetCmd.TeamDisband(new TeamDisbandReq());
    }, PopupManager.Hide));

    void UpdateLevel(int last, int level) => View.levelLabelPro.value = Phrase.Of("等级{0}", level);

    void UpdatePassiveMode()
    {
        if (wantedStatus is not { } status)
            return;
        View.passiveModeLabelLabelPro.value = PassiveMode.Offer(status);
        View.passiveModeButton.SetClass("disable", !PassiveMode.IsPossible(status));
    }

    void OnClickDetailButton() => View.interactGroup.IsShown = !View.interactGroup.IsShown;

    /// <summary>
    /// Leaves the button's look alone; UpdatePassiveMode changes that when the status signals a
    /// change.
    /// </summary>
    void OnClickPassiveModeButton()
    {
        if (wantedStatus != null)
            PassiveMode.Switch(wantedStatus).Forget();
    }
}
