using Engine.Interface;

namespace Veyra.Play.Map;

/// What is played at a place, for how many, and what one may bring home.
public sealed class MapPlayDetailWidget : UIWidget<MapPlayDetailWidgetView>
{
    /// Before this door one is at once by the row of the table Teleport that lies so many further.
    const int FirstTeleport = 200;

    readonly List<MapAvailableItemWidget> rewards = [];
    int entrance, fillings;

    public void SetInfo(int entrance)
    {
        this.entrance = entrance;
        View.selectButton.Style.Display = WorldMissionManager.IsInWorldMission ? Display.None : Display.Flex;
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
