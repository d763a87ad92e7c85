/*
 * Fills one entry of a vehicle list and passes a click on to the caller's callback. The distance
 * is measured once per SetVehicleInfo call, so it doesn't follow later movement.
 */
using Veyra.Protocol;

namespace Veyra.Play.Driving.Garages;

/// <summary>One of the player's vehicles in a list.</summary>
public sealed class CarMenuInformationWidget : UIWidget<CarMenuInformationWidgetView>
{
    internal PersonalVehicleInfo? Vehicle { get; private set; }

    public void SetVehicleInfo(PersonalVehicleInfo vehicle, Action<PersonalVehicleInfo> chosen)
    {
        Vehicle = vehicle;
        View.carNameLLabelPro.value = vehicle.Name;
        // A wreck takes precedence. The distance needs both a player and a vehicle found by its
        // ID; otherwise the label stays empty.
        View.distanceLabel.text = vehicle.IsDead ? "#已损毁"
            : PlayerManager.PlayerTransform is { } player
            && VehicleManager.TryQueryWithUniqueId(vehicle.UniqueId, out var outside)
            ? $"{Vector3.Distance(outside.Transform.Position, player.Position):0} m" : "";
        VehiclePicture.Show(View.carModeDisplayImage, vehicle.Row, vehicle.Colors);
        View.carMenuInfoButton.onClick = () => chosen(vehicle);
    }

    public void SetSelected(bool isSelected) => View.carMenuInfoButton.SetSelectedClass(isSelected);
}
