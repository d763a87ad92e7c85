using Engine.Interface;

namespace Veyra.Play.Phone.Jobs;

/// What the player does now, and the way out of it.
public sealed class PhoneMissionPanel : UIPanel<PhoneMissionView>
{
    protected override Task OnOpen()
    {
        var isBusy = WorldMissionManager.IsInWorldMission;
        View.infoGroup.Style.Display = isBusy ? Display.Flex : Display.None;
        View.emptyGroup.Style.Display = isBusy ? Display.None : Display.Flex;
        View.playerNameLabel.text = DataManager.Player?.BaseInfo?.Name ?? "";
        View.contentLabel.Text = MissionManager.curMissionCfg?.missionName ?? "#运送外卖";
        View.backButton.onClick = Leave;
        View.inviteButton.onClick = Leave;
        View.cancelButton.onClick = () =>
        {
            WorldMissionManager.QuitWorldMission();
            Leave();
        };
        return Task.CompletedTask;
    }

    void Leave() => UIManager.Close(this).Forget();
}
