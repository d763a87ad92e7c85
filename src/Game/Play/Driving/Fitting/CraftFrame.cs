namespace Veyra.Play.Driving.Fitting;

/// <summary>A parking space with a workshop. Players who drive their own vehicle into it can change its parts.</summary>
public sealed class CraftFrame : Behaviour
{
    /// <summary>Maximum distance in metres between the vehicle and the centre of the parking space.</summary>
    const float Reach = 2.2f;

    /// <summary>Speed in km/h up to which the workshop opens for a vehicle.</summary>
    const float Slow = 30;

    readonly LastingOffer offer = new();
    bool isRefused;

    protected override void Update()
    {
        var vehicle = DrivenVehicle.Find();
        var isIn = vehicle != null && IsIn(vehicle);
        var isOwn = vehicle is { IsOwn: true };
        offer.Set(isIn && isOwn && MuiPanelOpenTool.IsMainHudShown, "改装", "UI/Signs/wrench.sign",
            () => VehicleFittingPanel.Begin(vehicle!).Forget(), Offers.OfferKind.OwnVehicle);
        if (isIn && !isOwn && !isRefused)
            MuiUtil.ShowNotification("#这里只改装您自己的车", true);
        isRefused = isIn && !isOwn;
    }

    protected override void OnDisable() => offer.Set(false, "", "", static () => { });

    bool IsIn(Vehicle vehicle) => vehicle.speed < Slow && vehicle.Driver is PlayerController { FsmComp.CurrentState: DrivingCarState }
        && Vector3.DistanceSquared(vehicle.Transform.Position, Transform.Position) < Reach * Reach;
}
