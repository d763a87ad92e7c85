using ConfigEnum = Veyra.Config.ConfigEnum;

namespace Veyra.World.Player;

/// <summary>Events about entering and leaving vehicles.</summary>
public static class DrivingEvents
{
    /// <summary>Sent twice a second while the player is on foot, with the vehicle that the player can enter; null for none.</summary>
    public static readonly Event<Vehicle?> PlayerNearestHasVehicle = new("PlayerNearestHasVehicle");

    // Sent by the on-screen buttons for driving and riding along.
    public static readonly Event PlayerGetOnCarInput = new("PlayerGetOnCarInput");
    public static readonly Event PlayerGetOnCarRideInput = new("PlayerGetOnCarRideInput");

    /// <summary>Sent when the player sits at the wheel or on a passenger's seat.</summary>
    public static readonly Event<ConfigEnum.VehicleType> GetOnCar = new("GetOnCar");
    public static readonly Event<ConfigEnum.VehicleType> GetOnCarRide = new("GetOnCarRide");

    /// <summary>Sent when the player starts to get out.</summary>
    public static readonly Event<ConfigEnum.VehicleType> GetEixtCar = new("GetEixtCar");

    /// <summary>Sent when there is no free place beside the vehicle.</summary>
    public static readonly Event CannotGetOff = new("CannotGetOff");

    public static readonly Event EnterDrivingCar = new("EnterDrivingCar");
    public static readonly Event ExitDrivingCar = new("ExitDrivingCar");
    public static readonly Event EnterPassengerCar = new("EnterPassengerCar");
    public static readonly Event ExitPassengerCar = new("ExitPassengerCar");

    /// <summary>Sent when the player starts to repair a vehicle.</summary>
    public static readonly Event<Vehicle> RepairBegins = new("RepairBegins");

    /// <summary>Sent when the player has entered a vehicle or has failed to.</summary>
    public static readonly Event EVehicleRepairIng = new("EVehicleRepairIng");
}
