/*
 * Shows one vehicle and starts its delivery or repair through VehicleService. Refresh stores the
 * vehicle and both callbacks, while the click handlers are set once in OnCreate and read these
 * fields at the click, so a reused widget acts on the vehicle it shows last. OnUpdate keeps the
 * delivery button in step with the running pause.
 */
using Engine.Interface;
using Veyra.Protocol;

namespace Veyra.Play.Driving.Garages;

/// <summary>One of the player's vehicles, with buttons for delivery and repair.</summary>
public sealed class VehicleCallSlotWidget : UIWidget<VehicleCallSlotWidgetView>
{
    PersonalVehicleInfo? vehicle;
    Action? brought, mended;

    internal void Refresh(PersonalVehicleInfo vehicle, Action brought, Action mended)
    {
        (this.vehicle, this.brought, this.mended) = (vehicle, brought, mended);
        View.vehicleNameLabelPro.value = vehicle.Name;
        var plate = vehicle.BaseInfo?.LicenseId ?? "";
        // Splits the plate after its third character: "ABC123" becomes "ABC  123", while "ABC"
        // stays whole.
        View.numberLabelPro.value = plate.Length > 3 ? $"{plate[..3]}  {plate[3..]}" : plate;
        View.costLabelPro.value = $"¥{vehicle.Fee}";
        View.fixButton.IsShown = vehicle.IsDamaged;
        View.rarityGroup.Style.BackgroundColor = MuiUtil.GetQualityColor(vehicle.Row?.quality ?? 0);
        var colors = vehicle.Colors;
        VehiclePicture.Show(View.vehicleImage, vehicle.Row, colors);
        Show(View.colorGroup, colors, 0);
        Show(View.viceColorGroup, colors, 1);
        // Sets the state of the delivery button at once instead of in the next frame.
        OnUpdate(0);
    }

    protected override Task OnCreate()
    {
        View.callButton.onClick = () => VehicleService.AskToBring(vehicle!, brought!);
        View.fixButton.onClick = () => VehicleService.AskToMend(vehicle!, mended!);
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        if (vehicle == null)
            return;
        View.callButton.SetClass("fix", vehicle.IsDead);
        View.callButton.SetClass("disable", vehicle.IsDead || VehicleService.Pause > 0);
    }

    static void Show(Element swatch, Color[] colors, int index)
    {
        // A vehicle with one colour has no index 1, so its second swatch is hidden.
        swatch.IsShown = index < colors.Length;
        if (index < colors.Length)
            swatch.Style.BackgroundColor = colors[index];
    }
}
