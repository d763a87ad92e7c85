namespace Veyra.Rules.Vehicles;

/// <summary>What a car with a driver of the city does, as sent in messages.</summary>
public static class DrivingActions
{
    public const int Drives = 0, Waits = 90;
}
