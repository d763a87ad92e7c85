namespace Veyra.Play.Settings;

/// <summary>Constant readings for desktop computers, which cool themselves and report no temperature.</summary>
sealed class DesktopThermalReadings : IThermalReadings
{
    public float GetBatteryTemperature() => 25;

    public int GetThermalStatus() => -1;
}
