namespace CitySim.Traffic;

/// In metres per second.
public struct SpeedComponent : IComponent
{
    public float Value;

    /// What the lane allows, and what is wise at this moment.
    public float LaneLimit, CurrentLimit;

    /// How hard it brakes while it is faster than that.
    public float Braking;

    /// When the driver of a standing car has noticed that he may go; 0 while he may not.
    public double StartsAt;

    /// Or about to stand. Then its brake lights are on.
    public readonly bool IsBraking => Value > CurrentLimit + 0.1f || Value < 0.1f;

    /// So many metres ahead it shall have that speed at most.
    public void Arrive(float distance, float wanted, TrafficCarSettingsConfig config)
    {
        var limit = distance > 0 ? MathF.Sqrt(wanted * wanted + 2 * config.GentleBraking * distance) : MathF.Max(0, wanted + distance);
        CurrentLimit = MathF.Min(CurrentLimit, limit);
        var needed = (Value * Value - wanted * wanted) / (2 * MathF.Max(distance, 0.1f));
        Braking = Math.Clamp(needed, Braking, config.BrakePower);
    }
}
