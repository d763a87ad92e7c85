namespace CitySim.Roads;

public enum LightState
{
    /// <summary>No light here: cars may drive, and pedestrians wait.</summary>
    Uninitialized = -1,
    RedYellow,
    Green,
    Yellow,
    Red,
}
