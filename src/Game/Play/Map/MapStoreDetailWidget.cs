using Engine.Interface;
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Map;

/// What there is at a place, and the way to be there at once.
public sealed class MapStoreDetailWidget : UIWidget<MapStoreDetailWidgetView>
{
    int place;

    /// The server says whether he can go now, and he reads why not.
    public void SetInfo(StaticLocation location, MapIcon icon)
    {
        place = location.id;
        View.titleLabelPro.value = location.name;
        View.tPButton.Style.Display = WorldMissionManager.IsInWorldMission ? Display.None : Display.Flex;
        View.backTextLabel.text = icon.text;
        var card = ConfigLoader.ShopLegendMap.GetValueOrDefault(location.id);
        View.detailLabel.text = card?.detail ?? "";
        View.locationLabel.text = card == null ? "" : Phrase.Of("在{0}附近", Phrase.Of(card.location));
        View.mapStoreDetailWidget.Style.Display = card == null ? Display.None : Display.Flex;
        MuiUtil.ShowPicture(View.mapStoreDetailWidget, card?.icon).Forget();
        MuiUtil.ShowPicture(View.legendImage, ConfigLoader.LegendTypeMap.GetValueOrDefault(icon.legendType)?.typeIcon).Forget();
    }

    protected override Task OnCreate()
    {
        View.tPButton.onClick = () => Go(place).Forget();
        return Task.CompletedTask;
    }

    /// At once, to a row of the table Teleport.
    internal static async Task Go(int place)
    {
        if ((await NetCmd.Teleport(new TeleportReq { CfgId = place })).IsOk())
            await UIManager.Close(PanelEnum.Map);
    }
}
