namespace CitySim.Traffic;

/// <summary>Speed of a car and its limits, in metres per second.</summary>
public struct SpeedComponent : IComponent
{
    public float Value;

    /// <summary>Speed limit of the lane.</summary>
    public float LaneLimit;

    /// <summary>Speed at which the car may drive at the moment, considering what is ahead.</summary>
    public float CurrentLimit;

    /// <summary>Deceleration in m/s² while the car is faster than its current limit.</summary>
    public float Braking;

    /// <summary>Game time at which the driver of a standing car reacts and moves off; 0 while the car has to wait.</summary>
    public double StartsAt;

    /// <summary>Whether the brake lights are on: the car is slowing down or standing.</summary>
    public readonly bool IsBraking => Value > CurrentLimit + 0.1f || Value < 0.1f;

    /// <summary>Limits the current speed so that the car has at most the wanted speed after this distance in metres.</summary>
    public void Arrive(float distance, float wanted, TrafficCarSettingsConfig config)
    {
        var limit = distance > 0 ? MathF.Sqrt(wanted * wanted + 2 * config.GentleBraking * distance) : MathF.Max(0, wanted + distance);
        CurrentLimit = MathF.Min(CurrentLimit, limit);
        BrakeWithin(distance, wanted, config);
    }

    /// <summary>
    /// Limits the speed so that the car keeps its distance to the one ahead. Brakes hard only if it would otherwise come too close.
    /// <paramref name="gap"/> is the distance between the bumpers in metres.
    /// </summary>
    public void Follow(float gap, float theirs, TrafficCarSettingsConfig config)
    {
        var braking = Braking;
        Arrive(gap - config.StandingGap - Value * config.Headway, theirs, config);
        Braking = braking;
        BrakeWithin(gap - config.StandingGap, theirs, config);
    }

    void BrakeWithin(float distance, float wanted, TrafficCarSettingsConfig config) =>
        Braking = Math.Clamp((Value * Value - wanted * wanted) / (2 * MathF.Max(distance, 0.1f)), Braking, config.BrakePower);
}
