namespace CitySim.Transit;

/// What a vehicle of a line does at its stop.
public enum StationState
{
    /// It drives.
    Default,

    /// It stands, and the doors are still shut.
    IdleAfterStop,

    /// People get out, then others get in.
    Proccesing,
}
