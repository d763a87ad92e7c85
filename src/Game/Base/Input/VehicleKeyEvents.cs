/*
 * Holds the shared event objects through which key handling and vehicle code can meet. The horn
 * event carries a bool and the seat event an int, while the others are bare signals without data.
 */
namespace Veyra.Base.Input;

/// <summary>Events raised by the keys for the player's vehicle.</summary>
public static class VehicleKeyEvents
{
    public static readonly Event<bool> HonkVehicleHorn = new("HonkVehicleHorn");
    public static readonly Event<int> PassengerSwitchToSeat = new("PassengerSwitchToSeat");
    public static readonly Event SwitchToNextSeat = new("SwitchToNextSeat");
    public static readonly Event SwitchLowBeam = new("SwitchLowBeam");
    public static readonly Event TrySwitchWeaponOnVehicle = new("TrySwitchWeaponOnVehicle");
    public static readonly Event SwitchCameraDistance = new("SwitchCameraDistance");
}
