namespace Veyra.Play.Settings;

/// <summary>Readings for desktop computers, which need no protection from heat: always a normal temperature.</summary>
sealed class DesktopThermalReadings : IThermalReadings
{
    public float GetBatteryTemperature() => 25;

    public int GetThermalStatus() => -1;
}
