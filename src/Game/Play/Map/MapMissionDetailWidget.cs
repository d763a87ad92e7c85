using Engine.Interface;

namespace Veyra.Play.Map;

/// What a mission is about. The player can pick it out, so that he finds it again on both maps.
public sealed class MapMissionDetailWidget : UIWidget<MapMissionDetailWidgetView>
{
    MapLegendBase? mission;

    public void SetInfo(MapLegendBase mission)
    {
        this.mission = mission;
        View.titleLabelPro.value = mission.name;
        View.backTextLabel.text = mission.iconCfg!.text;
        View.descLabel.text = mission.detail;
        ShowState();
    }

    protected override Task OnCreate()
    {
        View.selectButton.onClick = () =>
        {
            var marks = MapManager.LegendControl;
            marks.Follow(marks.Followed == mission ? null : mission);
            ShowState();
        };
        return Task.CompletedTask;
    }

    void ShowState() => View.selectLabelPro.value = MapManager.LegendControl.Followed == mission ? "#取消标记" : "#标记";
}
