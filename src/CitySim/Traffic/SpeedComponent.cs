namespace CitySim.Traffic;

/// In metres per second.
public struct SpeedComponent : IComponent
{
    public float Value;

    /// What the lane allows, and what is wise at this moment.
    public float LaneLimit, CurrentLimit;

    /// How hard it brakes while it is faster than that.
    public float Braking;
}
