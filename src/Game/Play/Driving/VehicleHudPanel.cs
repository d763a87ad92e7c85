namespace Veyra.Play.Driving;

/// <summary>The driver's instruments: speed, gear and engine speed.</summary>
public sealed class VehicleHudPanel : UIPanel<VehicleHudView>
{
    /// <summary>Engine speed at the end of the scale, in revolutions per minute.</summary>
    const float MaxRPM = 10000;

    DashBoardWidget? dashBoard;
    CarBrandWidget? brand;
    VehicleRadioWidget? radio;
    Vehicle? vehicle;

    protected override async Task OnOpen()
    {
        MuiUtil.DisableAllPickingEvent(RootElement!, false);
        dashBoard = await UIManager.CreateWidget<DashBoardWidget>();
        brand = await UIManager.CreateWidget<CarBrandWidget>();
        radio = await UIManager.CreateWidget<VehicleRadioWidget>();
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
        SetAsFirstSibling();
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
                brand?.SetCarBrandWidgetData(vehicle);
        }
        if (vehicle.Alive() is { VehicleEngineComp: var engine } driven)
            dashBoard?.Refresh((int)MathF.Abs(driven.speed), engine.direction < 0 ? 0 : engine.currentGear + 1, engine.engineRPM / MaxRPM,
                driven.Kind.Flies ? (int)driven.Transform.Position.Y : null);
    }

    protected override void OnClear()
    {
        dashBoard?.Clear();
        brand?.Clear();
        radio?.Clear();
    }
}
