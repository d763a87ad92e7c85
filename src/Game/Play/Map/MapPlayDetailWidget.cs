namespace Veyra.Play.Map;

/// <summary>Card of a match on the large map: number of players and possible rewards.</summary>
public sealed class MapPlayDetailWidget : UIWidget<MapPlayDetailWidgetView>
{
    /// <summary>Difference between the id of an entrance and that of its row in the table Teleport.</summary>
    const int FirstTeleport = 200;

    readonly List<MapAvailableItemWidget> rewards = [];
    int entrance, fillings;

    public void SetInfo(int entrance)
    {
        this.entrance = entrance;
        View.selectButton.IsShown = !WorldMissionManager.IsInWorldMission;
        if (ModeMapInfoWidget.Show(entrance, View.backTextLabel, View.titleLabelPro, View.countLabel, View.bannerImage) is { } prizes)
            MapAvailableItemWidget.Fill(View.availableItemScrollView, rewards, prizes, ++fillings, () => fillings).Forget();
    }

    protected override Task OnCreate()
    {
        View.selectButton.onClick = () => MapStoreDetailWidget.Go(FirstTeleport + entrance).Forget();
        return Task.CompletedTask;
    }

    protected override void OnClear() => MuiUtil.ClearWidgets(rewards);
}
