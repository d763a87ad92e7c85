namespace Veyra.Play.Driving;

/// <summary>Finds the vehicle in which the player sits, as the driver or as a passenger.</summary>
static class DrivenVehicle
{
    /// <summary>
    /// The vehicle in which the player takes a seat. It is known at once, while <see cref="Find"/> needs the server's answer.
    /// </summary>
    internal static Vehicle? Taken => PlayerManager.Controller.Alive()?.InteractCompNew.DrivingComp.DrivingVehicle;

    internal static Vehicle? Find() =>
        DataManager.Player?.PersonStatus is { IsDriving: true } status
        && VehicleManager.TryQuery(status.DriveVehicleId, out var vehicle) ? vehicle : null;
}
