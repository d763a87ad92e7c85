/*
 * Fills one tile of the garage panel, either from a vehicle record or, when the record is null, as
 * an empty space. GaragePanel calls SetVehicleInfo on each refresh, then compares Vehicle with its
 * choice to set the selected style.
 */
using Veyra.Protocol;

namespace Veyra.Play.Driving.Garages;

/// <summary>A space in a garage.</summary>
public sealed class CarListGarageWidget : UIWidget<CarListGarageWidgetView>
{
    internal PersonalVehicleInfo? Vehicle { get; private set; }

    internal void SetVehicleInfo(PersonalVehicleInfo? vehicle, Action<PersonalVehicleInfo> chosen)
    {
        Vehicle = vehicle;
        View.carLabel.text = vehicle?.Name ?? "";
        View.carLabel.IsShown = View.photoImage.IsShown = vehicle != null;
        if (vehicle?.Row is { } row)
            VehiclePicture.Show(View.photoImage, row, vehicle.Colors);
        View.emptyLabel.IsShown = vehicle == null;
        View.destroyedGroup.IsShown = vehicle is { IsDead: true };
        // Only an intact vehicle can count as taken out, namely while VehicleManager finds one
        // with its ID.
        View.takenOutGroup.IsShown = vehicle is { IsDead: false } && VehicleManager.TryQueryWithUniqueId(vehicle.UniqueId, out _);
        View.carListGarageButton.onClick = () =>
        {
            if (vehicle != null)
                chosen(vehicle);
        };
    }

    internal void ToggleSelectedStyle(bool isSelected) => View.carListGarageButton.SetSelectedClass(isSelected);
}
