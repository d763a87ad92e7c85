/*
 * Fills the card of a plot from the id of its mark on the map, and remembers the plot, so that the
 * button can later show its homes or enter the player's own.
 */
using Veyra.Config;

namespace Veyra.Play.Map;

/// <summary>Card of a place with homes: their prices, or the way into the player's own.</summary>
public sealed class MapPropertyStoreWidget : UIWidget<MapPropertyStoreWidgetView>
{
    int plot;

    public void SetInfo(int mapId)
    {
        var homes = StoreManager.House.Op;
        // The plot is stored even if it has no row; the card then keeps its former content.
        if (!ConfigLoader.PlotGroupMap.TryGetValue(plot = homes.GetPlotIdByMapId(mapId), out var row))
            return;
        var isOwn = homes.IsOwnHouse(mapId);
        View.titleLabelPro.value = row.areaName;
        View.detailButton.IsShown = !isOwn || !WorldMissionManager.IsInWorldMission;
        View.detailLabel.text = row.areaDesc;
        View.backTextLabel.text = homes.IsMyHouse(mapId) ? "#我的家" : isOwn ? "#拥有的房产" : "#可购买的房产";
        View.detailLabelPro.value = isOwn ? "#前往" : "#查看房产";
        View.priceLabelPro.Parent!.IsShown = !isOwn;
        // The lowest price among homes not yet owned. DefaultIfEmpty keeps Min from throwing when
        // none is left.
        View.priceLabelPro.value = Prices.Show(homes.GetHouseIdsByPlotId(plot).Except(StoreManager.House.Data.OwnHouseIds)
            .Select(static id => ConfigLoader.HouseMap[id].costPrice).DefaultIfEmpty().Min());
        MuiUtil.ShowPicture(View.legendImage, row.areaPic).Forget();
    }

    protected override Task OnCreate()
    {
        View.detailButton.onClick = () => Go().Forget();
        return Task.CompletedTask;
    }

    async Task Go()
    {
        var own = HouseManager.OwnOn(plot);
        if (own.Length == 0)
        {
            // The map stays open, so that the player comes back to it.
            await HouseManager.Look(plot);
            return;
        }
        // The map is closed before the player enters his home.
        await UIManager.Close(PanelEnum.Map);
        await HouseManager.Enter(own);
    }
}
