namespace Veyra.Play.Settings;

/// A desktop cools itself, and says nothing.
sealed class DesktopThermalReadings : IThermalReadings
{
    public float GetBatteryTemperature() => 25;

    public int GetThermalStatus() => -1;
}
