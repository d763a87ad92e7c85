/*
 * Creates the speedometer, brand sign and radio strip when the panel opens, and feeds them from
 * the driven vehicle in every update. The vehicle is looked up until one is found, and again once
 * it is gone. Finding one sets the brand sign and shows or hides the flight instruments, which are
 * created only when the first aircraft is entered.
 */
namespace Veyra.Play.Driving;

/// <summary>The driver's instruments: speed, gear and engine speed, and those of a pilot.</summary>
public sealed class VehicleHudPanel : UIPanel<VehicleHudView>
{
    /// <summary>Engine speed at the end of the scale, in revolutions per minute.</summary>
    const float MaxRPM = 10000;

    DashBoardWidget? dashBoard;
    CarBrandWidget? brand;
    VehicleRadioWidget? radio;
    AircrafSimpleHUD? instruments;
    Vehicle? vehicle;

    protected override async Task OnOpen()
    {
        MuiUtil.DisableAllPickingEvent(RootElement!, false);
        dashBoard = await UIManager.CreateWidget<DashBoardWidget>();
        brand = await UIManager.CreateWidget<CarBrandWidget>();
        radio = await UIManager.CreateWidget<VehicleRadioWidget>();
        // The panel may have lost its view while the widgets were being created.
        if (!HasView)
            return;
        if (dashBoard?.RootElement is { } gauge)
            View.dashBoardGroup.Add(gauge);
        if (radio?.RootElement is { } strip)
            View.vehicleRadioGroup.Add(strip);
        if (brand?.RootElement is not { } sign)
            return;
        sign.Style.Opacity = 0;
        View.carBrandGroup.Add(sign);
    }

    protected override Task OnShow()
    {
        // Forgetting the vehicle makes the next update look it up again, which also sets the brand
        // sign anew.
        vehicle = null;
        return Task.CompletedTask;
    }

    /// <summary>Updates the instruments. The vehicle may appear some time after the player has entered it.</summary>
    protected override void OnUpdate(float deltaTime)
    {
        brand?.Update(deltaTime);
        radio?.Update(deltaTime);
        if (vehicle.Alive() == null)
        {
            vehicle = DrivenVehicle.Find();
            if (vehicle != null)
            {
                brand?.SetCarBrandWidgetData(vehicle);
                ShowInstruments().Forget();
            }
        }
        if (vehicle.Alive() is not { VehicleEngineComp: var engine } driven)
            return;
        // The instruments are still null while they are being created, and their readings are
        // skipped until then.
        if (engine.CurrentVehicleControl is IAircraft craft)
            instruments?.Refresh(craft.Readings, driven.Transform.WorldAngles.Y, driven.rb.Velocity.Y, deltaTime);
        // Gears are shown from 1, and 0 stands for reverse: currentGear 0 gives 1, and a negative
        // direction gives 0. The speed has no sign, so reversing shows a positive number. An
        // engine speed of 2500 fills a quarter of the scale. The height is passed only for
        // vehicles that fly.
        dashBoard?.Refresh((int)MathF.Abs(driven.speed), engine.direction < 0 ? 0 : engine.currentGear + 1, engine.engineRPM / MaxRPM,
            driven.Kind.Flies ? (int)driven.Transform.Position.Y : null);
    }

    protected override void OnClear()
    {
        dashBoard?.Clear();
        brand?.Clear();
        radio?.Clear();
        instruments?.Clear();
    }

    /// <summary>Adds a pilot's instruments, if the vehicle flies.</summary>
    async Task ShowInstruments()
    {
        var isPilot = vehicle!.Kind.Flies;
        View.VehicleHudCanvas.SetClass("pilot", isPilot);
        View.flightGroup.IsShown = isPilot;
        // The instruments are kept for the next aircraft. For other vehicles, only their group is
        // hidden.
        if (!isPilot || instruments != null)
            return;
        instruments = await UIManager.CreateWidget<AircrafSimpleHUD>();
        // If the view went away during the wait, the new widget has no place to go and is cleared
        // here.
        if (!HasView)
            instruments?.Clear();
        else if (instruments?.RootElement is { } root)
            View.flightGroup.Add(root);
    }
}
