namespace Veyra.Play.Driving.Fitting;

/// A frame over a place at the kerb: whoever drives his own vehicle into it can have other parts fitted.
public sealed class CraftFrame : Behaviour
{
    /// Metres from its middle, and kilometres an hour.
    const float Reach = 2.2f, Slow = 30;

    readonly LastingOffer offer = new();

    protected override void Update()
    {
        var vehicle = DrivenVehicle.Find();
        offer.Set(vehicle != null && IsIn(vehicle) && MuiPanelOpenTool.IsMainHudShown, "改装", "UI/Signs/wrench.sign", () => VehicleFittingPanel.Begin(vehicle!).Forget());
    }

    protected override void OnDisable() => offer.Set(false, "", "", static () => { });

    bool IsIn(Vehicle vehicle) => vehicle.speed < Slow && vehicle.Driver is PlayerController { FsmComp.CurrentState: DrivingCarState, Data: { } driver }
        && vehicle.Data?.VehicleOwner?.OwnerId == driver.BaseInfo?.RoleId && Vector3.DistanceSquared(vehicle.Transform.Position, Transform.Position) < Reach * Reach;
}
