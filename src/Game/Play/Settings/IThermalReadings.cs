namespace Veyra.Play.Settings;

/// <summary>Reads the device's temperature.</summary>
public interface IThermalReadings
{
    /// <summary>Returns the battery's temperature in degrees Celsius.</summary>
    float GetBatteryTemperature();

    /// <summary>
    /// Returns how much the device limits itself because of heat: 0 for none, 2 for moderate, 6 for shutting down; negative if unknown.
    /// </summary>
    int GetThermalStatus();
}
