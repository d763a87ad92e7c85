using CitySim.Crowd.Bodies;

namespace CitySim.Crowd;

/// <summary>Settings for how people walk, in metres and seconds. Ranges are spread over the people.</summary>
public sealed record PedestrianSettingsConfig
{
    public NpcRigType RigType { get; init; } = NpcRigType.HybridOnRequestAndGPU;

    /// <summary>Distance from the camera within which people get body objects, for the rig types that use them.</summary>
    public float BodyDistance { get; init; } = 26;

    public Vector2 WalkingSpeed { get; init; } = new(1.3f, 1.5f);

    public Vector2 RunningSpeed { get; init; } = new(2.8f, 3.2f);

    /// <summary>Rate per second at which people turn.</summary>
    public float RotationSpeed { get; init; } = 4;

    /// <summary>Distance within which a person has reached a node on the way.</summary>
    public float AchieveDistance { get; init; } = 1;

    /// <summary>Distance within which a person has reached a seat or another place to stay.</summary>
    public float ExactDistance { get; init; } = 0.25f;

    /// <summary>Time without progress after which a person turns back.</summary>
    public float Patience { get; init; } = 8;

    public float ColliderRadius { get; init; } = 0.3f;

    public ObstacleAvoidanceType ObstacleAvoidanceType { get; init; } = ObstacleAvoidanceType.CalcNavPath;

    /// <summary>Range of body sizes relative to the model.</summary>
    public Vector2 Size { get; init; } = new(0.94f, 1.05f);

    /// <summary>Health points of a pedestrian.</summary>
    public int Health { get; init; } = 1;

    /// <summary>Time that people stay at an idle place.</summary>
    public Vector2 IdleTime { get; init; } = new(5, 10);

    /// <summary>Time that people sit on a bench.</summary>
    public Vector2 SeatTime { get; init; } = new(20, 60);

    /// <summary>Time after which people stop waiting at a stop.</summary>
    public Vector2 StationTime { get; init; } = new(40, 60);

    /// <summary>Time that a person needs to get into a parked car. After that, the driver in the car is drawn instead.</summary>
    public float GettingIn { get; init; } = 1.5f;

    /// <summary>Speed below which cars are ignored at a crosswalk without lights.</summary>
    public float CrosswalkMinSpeed { get; init; } = 25 / 3.6f;

    /// <summary>People wait at a crosswalk without lights if a car arrives in less than this time.</summary>
    public float CrosswalkBrakingRate { get; init; } = 1;
}
