/*
 * Shows a garage's name and free spaces, and on a click replaces the list with the panel of that
 * garage.
 */
using Veyra.Config;

namespace Veyra.Play.Driving.Garages;

/// <summary>A garage in the list, with the number of free spaces in it.</summary>
public sealed class GarageListItemWidget : UIWidget<GarageListItemWidgetView>
{
    internal void SetGarageData(GarageData garage)
    {
        View.garageLabel.text = Phrase.Of("{0}车库", Phrase.Of(ConfigLoader.HouseMap[garage.PropertyCfgId].houseName));
        View.currentCountLabel.text = $"{garage.FreeCount}";
        View.maxCountLabel.text = GarageData.FreeOf(garage.Spaces.Count);
        View.propertyListButton.onClick = () => Open(garage.PropertyCfgId).Forget();
    }

    static async Task Open(int propertyCfgId)
    {
        // The list closes first; SetGarageCfgId then loads the garage, but only if the new panel
        // did open.
        await UIManager.Close(PanelEnum.GarageList);
        if (await UIManager.Open<GaragePanel>() is { } panel)
            await panel.SetGarageCfgId(propertyCfgId);
    }
}
