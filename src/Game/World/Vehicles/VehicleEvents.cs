namespace Veyra.World.Vehicles;

public static class VehicleEvents
{
    /// <summary>Sent when the damage stage changes, with the vehicle's entity id.</summary>
    public static readonly Event<ulong> EVehicleDamageStageChange = new("EVehicleDamageStageChange");

    /// <summary>
    /// Sent each frame while the player's own vehicle is nearby, with its position. Null while the player sits in it or if it is a wreck.
    /// </summary>
    public static readonly Event<Vector3?> OwnVehicleWaits = new("OwnVehicleWaits");

    /// <summary>Sent when a trailer is attached to the player's vehicle (true) or detached (false).</summary>
    public static readonly Event<bool> TrailerHitched = new("TrailerHitched");

    public static readonly Event StopRadio = new("StopRadio");
}
