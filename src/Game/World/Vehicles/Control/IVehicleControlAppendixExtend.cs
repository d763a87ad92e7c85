namespace Veyra.World.Vehicles;

/// <summary>Implemented by vehicles that can be fitted with other parts.</summary>
public interface IVehicleControlAppendixExtend
{
    void Fit(CarAbility parts);

    /// <summary>Changes the look of the tyres. Null restores the original ones.</summary>
    void UpdateWheelModeByConfig(Config.CarTyreConfigs? tyres) { }
}
