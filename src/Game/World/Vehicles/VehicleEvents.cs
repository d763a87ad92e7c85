namespace Veyra.World.Vehicles;

/// What happens to vehicles.
public static class VehicleEvents
{
    /// The vehicle's number in the frames of the server.
    public static readonly Event<ulong> EVehicleDamageStageChange = new("EVehicleDamageStageChange");

    /// Where the player's own vehicle waits for him; null while he sits in it, or when it is a wreck. In each frame that it is near.
    public static readonly Event<Vector3?> OwnVehicleWaits = new("OwnVehicleWaits");

    /// A trailer hangs on the player's vehicle, or doesn't any more.
    public static readonly Event<bool> TrailerHitched = new("TrailerHitched");

    public static readonly Event StopRadio = new("StopRadio");
}
