using Veyra.Config;

namespace Veyra.Play.Missions;

/// <summary>Shows the name and pay of a job above its ring.</summary>
public sealed class WorldMissionEntryWidget : UIWidget<WorldMissionEntryWidgetView>
{
    public void Init(int worldMissionId)
    {
        if (!ConfigLoader.DeliveryPizzaMap.TryGetValue(worldMissionId, out var pizza))
            return;
        View.worldMissionNameLabelPro.value = pizza.name;
        View.missionDetailLabelPro.value = pizza.subtitle;
        View.payLabelPro.value = MissionMoney.Promise(pizza.money * pizza.randomNum);
    }
}
