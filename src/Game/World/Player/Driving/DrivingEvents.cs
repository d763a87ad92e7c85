using ConfigEnum = Veyra.Config.ConfigEnum;

namespace Veyra.World.Player;

/// Getting into vehicles and out of them.
public static class DrivingEvents
{
    /// Two times a second, on foot: the one that he could get into, or none.
    public static readonly Event<Vehicle?> PlayerNearestHasVehicle = new("PlayerNearestHasVehicle");

    // Wishes of the player, by buttons on the screen.
    public static readonly Event PlayerGetOnCarInput = new("PlayerGetOnCarInput");
    public static readonly Event PlayerGetOnCarRideInput = new("PlayerGetOnCarRideInput");

    /// He sits at the wheel, or beside who does.
    public static readonly Event<ConfigEnum.VehicleType> GetOnCar = new("GetOnCar");
    public static readonly Event<ConfigEnum.VehicleType> GetOnCarRide = new("GetOnCarRide");

    /// He is getting off.
    public static readonly Event<ConfigEnum.VehicleType> GetEixtCar = new("GetEixtCar");

    /// There is no room beside the vehicle.
    public static readonly Event CannotGetOff = new("CannotGetOff");

    public static readonly Event EnterDrivingCar = new("EnterDrivingCar");
    public static readonly Event ExitDrivingCar = new("ExitDrivingCar");
    public static readonly Event EnterPassengerCar = new("EnterPassengerCar");
    public static readonly Event ExitPassengerCar = new("ExitPassengerCar");

    /// He kneels down to mend it.
    public static readonly Event<Vehicle> RepairBegins = new("RepairBegins");

    /// He is through with getting in, however that ended.
    public static readonly Event EVehicleRepairIng = new("EVehicleRepairIng");
}
