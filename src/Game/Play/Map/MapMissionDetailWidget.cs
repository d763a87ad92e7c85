/*
 * Fills the card from the delivery table if the mark's icon refers to a job there, otherwise from
 * a mission file that is loaded by the mark's id. Whether the button looks selected is not stored
 * but worked out from MapManager's custom destination, after SetInfo and after each click.
 */
using Veyra.Base.Authored;
using Veyra.Config;

namespace Veyra.Play.Map;

/// <summary>
/// Card of a job or a mission on the large map. Its button sets the ring where the job begins as the player's destination, or removes that
/// destination.
/// </summary>
public sealed class MapMissionDetailWidget : UIWidget<MapMissionDetailWidgetView>
{
    MapLegendBase? shown;

    bool IsGoal => MapManager.HasCustomDestination && MapManager.CustomNavTargetPos == shown?.position;

    public async Task SetInfo(MapLegendBase legend)
    {
        // Set before the load, so that a result is dropped if another mark has been chosen by the
        // time the await returns.
        shown = legend;
        ShowState();
        if (ConfigLoader.DeliveryPizzaMap.TryGetValue(legend.iconCfg!.worldMissionId, out var job))
            Show(job.name, job.subtitle, job.desc, job.texture, MissionMoney.Promise(job.money * job.randomNum));
        else if (await EditorConfigManager.LoadConfig<MainMission>($"Mission{legend.id}") is { missionProperties: var mission }
            && shown == legend && HasView)
            Show(mission.missionName, mission.missionIntroduction, mission.missionDescription, "",
                TaskManager.PayOf((int)legend.id));
    }

    protected override Task OnCreate()
    {
        View.selectButton.onClick = OnClickSelect;
        return Task.CompletedTask;
    }

    protected override void OnClear() => View.selectButton.onClick = null;

    void Show(string name, string subtitle, string text, string picture, string pay)
    {
        View.payLabelPro.value = pay;
        View.titleLabelPro.value = name;
        View.backTextLabel.Text = subtitle;
        // The reason for closing replaces the description, except for the player's own mission,
        // which keeps its text.
        View.descLabel.Text = shown!.closedReason == "" || WorldMissionManager.IsOwn(shown) ? text : shown.closedReason;
        View.bannerImage.IsShown = picture != "";
        MuiUtil.ShowPicture(View.bannerImage, picture).Forget();
    }

    void OnClickSelect()
    {
        // Read before the change; ShowState then reads it again for the new look.
        if (IsGoal)
            MapManager.ClearCustomNavigation();
        else
            MapManager.SetCustomDestination(shown!.position);
        ShowState();
    }

    void ShowState() => View.selectButton.SetSelectedClass(IsGoal);
}
