/*
 * Lists the vehicles of one garage in slots that are kept and refilled on later calls of Refresh.
 * The callbacks for bringing and mending are handed on to each slot.
 */
using Veyra.Config;

namespace Veyra.Play.Driving.Garages;

/// <summary>The vehicles in one garage, beginning with the highest quality.</summary>
public sealed class GarageListWidget : UIWidget<GarageListWidgetView>
{
    readonly List<VehicleCallSlotWidget> slots = [];

    internal void Refresh(GarageData garage, Action brought, Action mended)
    {
        View.locationAddressLabelPro.value = Phrase.Of("{0}车库", Phrase.Of(ConfigLoader.HouseMap[garage.PropertyCfgId].houseName));
        // OfType drops the empty spaces, which are null. A vehicle without a Row has a null
        // quality and therefore comes last.
        var vehicles = garage.Spaces.Values.OfType<Protocol.PersonalVehicleInfo>().OrderByDescending(static vehicle => vehicle.Row?.quality)
            .ThenBy(static vehicle => vehicle.Row?.driverSeatType).ThenBy(static vehicle => vehicle.Row?.id);
        var count = 0;
        foreach (var vehicle in vehicles)
        {
            // A slot is created only when the existing ones are used up: with 3 slots and 5
            // vehicles, two are added.
            if (count == slots.Count)
            {
                if (UIManager.CreateWidgetSync<VehicleCallSlotWidget>() is not { RootElement: { } root } made)
                    return;
                slots.Add(made);
                View.garageScrollView.AddElement(root);
            }
            slots[count++].Refresh(vehicle, brought, mended);
        }
    }

    protected override void OnUpdate(float deltaTime)
    {
        foreach (var slot in slots)
            slot.Update(deltaTime);
    }

    protected override void OnClear() => MuiUtil.ClearWidgets(slots);
}
