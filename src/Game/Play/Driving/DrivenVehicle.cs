namespace Veyra.Play.Driving;

/// The vehicle that the player sits in, at the wheel or beside it.
static class DrivenVehicle
{
    internal static Vehicle? Find() =>
        DataManager.Player?.PersonStatus is { IsDriving: true } status
        && VehicleManager.TryQuery(status.DriveVehicleId, out var vehicle) ? vehicle : null;
}
