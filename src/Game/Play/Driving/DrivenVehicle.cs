namespace Veyra.Play.Driving;

/// <summary>Finds the vehicle in which the player sits, as the driver or as a passenger.</summary>
static class DrivenVehicle
{
    internal static Vehicle? Find() =>
        DataManager.Player?.PersonStatus is { IsDriving: true } status
        && VehicleManager.TryQuery(status.DriveVehicleId, out var vehicle) ? vehicle : null;
}
