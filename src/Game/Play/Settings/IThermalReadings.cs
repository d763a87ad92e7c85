namespace Veyra.Play.Settings;

/// <summary>Reads how hot the device is.</summary>
public interface IThermalReadings
{
    /// <summary>Returns the battery's temperature in degrees Celsius.</summary>
    float GetBatteryTemperature();

    /// <summary>Returns the system's thermal status: 0 for none, 2 for moderate, up to 6 for shutting down; negative if unknown.</summary>
    int GetThermalStatus();
}
