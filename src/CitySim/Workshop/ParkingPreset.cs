namespace CitySim.Workshop;

/// <summary>How places usually lie beside a road.</summary>
public enum ParkingPreset
{
    /// <summary>As nothing usual.</summary>
    Custom,
    AlongKerb,
    Slanted,
    Across,
}
