namespace CitySim.Workshop;

/// <summary>Common arrangements of parking places beside a road.</summary>
public enum ParkingPreset
{
    /// <summary>The values match none of the presets.</summary>
    Custom,
    AlongKerb,
    Slanted,
    Across,
}
