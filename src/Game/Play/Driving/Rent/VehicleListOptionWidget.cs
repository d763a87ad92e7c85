/*
 * Presents one vehicle in RentVehiclePanel, either owned or for rent. Init has to come first,
 * because both Show overloads draw the picture from Row. Show then sets Own or Rent, and the panel
 * reads these and Colors when the option is selected.
 */
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Driving.Rent;

/// <summary>A vehicle that the player can choose for a match.</summary>
public sealed class VehicleListOptionWidget : UIWidget<VehicleListOptionWidgetView>
{
    internal VehicleBase Row { get; private set; } = null!;

    /// <summary>The player's own vehicle, or null if this is a rented one.</summary>
    internal PersonalVehicleInfo? Own { get; private set; }

    internal VehicleRent? Rent { get; private set; }

    internal Color[] Colors { get; private set; } = [];

    /// <summary>
    /// For an owned vehicle the panel decides this by damage and permitted type; a rented one can
    /// be used. It also determines which option the panel selects first.
    /// </summary>
    internal bool CanUse { get; private set; }

    internal void Init(VehicleBase row, Action<VehicleListOptionWidget> chosen)
    {
        Row = row;
        View.nameLabel.text = row.modelName;
        View.vehicleOptionButton.onClick = () =>
        {
            // Checked at the click, since Show sets CanUse only after Init has installed this
            // handler.
            if (CanUse)
                chosen(this);
        };
        ToggleSelectedStyle(false);
    }

    internal void Show(PersonalVehicleInfo own, bool canUse)
    {
        (Own, CanUse) = (own, canUse);
        ShowIn(own.Colors);
        View.rentFeeGroup.IsShown = false;
        // Despite its name, this image marks a vehicle that can't be used.
        View.availableImage.IsShown = !canUse;
        View.vehicleOptionButton.SetClass("disable", !canUse);
    }

    internal void Show(VehicleRent rent)
    {
        (Rent, CanUse) = (rent, true);
        // An unknown colour ID gives no colours, so the unpainted photo is shown.
        ShowIn(ConfigLoader.VehicleColorMap.TryGetValue(rent.color, out var paint) ? VehiclePaint.Parse(paint.color) : []);
        View.availableImage.IsShown = false;
        // A coinCount of 12500 is shown as ¥125, and a missing cost row as ¥0.
        View.feeLabel.text = $"¥{(ConfigLoader.CostMap.GetValueOrDefault(rent.price)?.coinCount ?? 0) / 100}";
    }

    internal void ToggleSelectedStyle(bool isSelected) => View.selectedGroup.IsShown = isSelected;

    void ShowIn(Color[] colors)
    {
        Colors = colors;
        VehiclePicture.Show(View.carImage, Row, colors);
    }
}
