using CitySim.Traffic.Wheels;

namespace CitySim.Traffic;

/// <summary>Settings for how all cars are driven, in metres and seconds.</summary>
public sealed record TrafficCarSettingsConfig
{
    public float MaxSpeed { get; init; } = 60 / 3.6f;

    /// <summary>Speed limit while reversing.</summary>
    public float BackwardSpeed { get; init; } = 1.5f;

    /// <summary>Speed limit for a car that is off its lane.</summary>
    public float LostSpeed { get; init; } = 3;

    public float Acceleration { get; init; } = 2.5f;

    /// <summary>Strongest possible deceleration.</summary>
    public float BrakePower { get; init; } = 9;

    /// <summary>Deceleration for things that drivers see in time.</summary>
    public float GentleBraking { get; init; } = 2.5f;

    /// <summary>Deceleration for a light that has just changed.</summary>
    public float FirmBraking { get; init; } = 4;

    /// <summary>Greatest steering angle of the front wheels, in radians.</summary>
    public float MaxSteerAngle { get; init; } = 0.75f;

    /// <summary>Reaction time in seconds before a driver moves off; shorter for drivers in a hurry.</summary>
    public float Reaction { get; init; } = 0.25f;

    /// <summary>Distance between the bumpers of two standing cars.</summary>
    public float StandingGap { get; init; } = 1.8f;

    /// <summary>Time gap in seconds to the car in front.</summary>
    public float Headway { get; init; } = 0.8f;

    /// <summary>Health points of a car. A crash at 60 km/h costs 70.</summary>
    public int Health { get; init; } = 200;

    public EntityType EntityType { get; init; } = EntityType.PureEntityCustomPhysics;

    public float StoppingDistance(float speed) => speed * speed / (2 * GentleBraking);

    /// <summary>Returns the seconds that a car at this speed needs for a distance in metres if it accelerates.</summary>
    public float ShortestTime(float distance, float speed) =>
        (MathF.Sqrt(speed * speed + 2 * Acceleration * distance) - speed) / Acceleration;

    public float ShortestStop(float speed) => speed * speed / (2 * FirmBraking);
}
