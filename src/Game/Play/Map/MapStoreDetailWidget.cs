using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Map;

/// <summary>Card of a shop or another place, with a button for teleporting there.</summary>
public sealed class MapStoreDetailWidget : UIWidget<MapStoreDetailWidgetView>
{
    int place;

    /// <summary>
    /// Shows a place. Hides the card if it has neither a text nor a button. Whether the player can teleport now is decided by the server,
    /// which gives the reason if not.
    /// </summary>
    public void SetInfo(StaticLocation location, MapIcon icon)
    {
        place = location.id;
        View.titleLabelPro.value = location.name;
        var canTeleport = !WorldMissionManager.IsInWorldMission;
        View.tPButton.IsShown = canTeleport;
        View.backTextLabel.text = icon.text;
        var card = ConfigLoader.ShopLegendMap.GetValueOrDefault(location.id);
        View.detailLabel.text = card?.detail ?? "";
        View.locationLabel.text = card == null ? "" : Phrase.Of("在{0}附近", Phrase.Of(card.location));
        RootElement!.IsShown = card != null || canTeleport;
        View.mapStoreDetailWidget.IsShown = View.detailLabel.IsShown = View.locationLabel.IsShown = card != null;
        MuiUtil.ShowPicture(View.mapStoreDetailWidget, card?.icon).Forget();
        MuiUtil.ShowPicture(View.legendImage, ConfigLoader.LegendTypeMap.GetValueOrDefault(icon.legendType)?.typeIcon).Forget();
    }

    protected override Task OnCreate()
    {
        View.tPButton.onClick = () => Go(place).Forget();
        return Task.CompletedTask;
    }

    /// <summary>Teleports the player to a row of the table Teleport.</summary>
    internal static async Task Go(int place)
    {
        if ((await NetCmd.Teleport(new TeleportReq { CfgId = place })).IsOk())
            await UIManager.Close(PanelEnum.Map);
    }
}
