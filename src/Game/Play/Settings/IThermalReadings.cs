namespace Veyra.Play.Settings;

/// How hot the machine is.
public interface IThermalReadings
{
    /// Degrees Celsius.
    float GetBatteryTemperature();

    /// From 0, none, over 2, moderate, to 6, shutting down; below 0 when the system doesn't say.
    int GetThermalStatus();
}
