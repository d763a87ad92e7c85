namespace CitySim.Roads;

public enum LightState
{
    /// No state yet: cars pass, people wait.
    Uninitialized = -1,
    RedYellow,
    Green,
    Yellow,
    Red,
}
