namespace Veyra.Base.Input;

/// What the player asks of the vehicle that he sits in.
public static class VehicleKeyEvents
{
    public static readonly Event<bool> HonkVehicleHorn = new("HonkVehicleHorn");
    public static readonly Event<int> PassengerSwitchToSeat = new("PassengerSwitchToSeat");
    public static readonly Event SwitchLowBeam = new("SwitchLowBeam");
    public static readonly Event TrySwitchWeaponOnVehicle = new("TrySwitchWeaponOnVehicle");
    public static readonly Event SwitchCameraDistance = new("SwitchCameraDistance");
}
