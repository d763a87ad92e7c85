namespace Veyra.World.Vehicles;

/// What a vehicle does with parts other than its own.
public interface IVehicleControlAppendixExtend
{
    void Fit(CarAbility parts);

    /// Null for the tyres with which it was built.
    void UpdateWheelModeByConfig(Config.CarTyreConfigs? tyres) { }
}
