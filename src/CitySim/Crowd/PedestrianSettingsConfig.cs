using CitySim.Crowd.Bodies;

namespace CitySim.Crowd;

/// How people walk. Metres and seconds; of two numbers each person has one between them.
public sealed record PedestrianSettingsConfig
{
    public NpcRigType RigType { get; init; } = NpcRigType.HybridOnRequestAndGPU;

    /// Metres from the camera within which rigs that give everybody a body do so.
    public float BodyDistance { get; init; } = 26;

    public Vector2 WalkingSpeed { get; init; } = new(1.3f, 1.5f);

    public Vector2 RunningSpeed { get; init; } = new(2.8f, 3.2f);

    public float RotationSpeed { get; init; } = 4;

    /// From a place on his way somebody goes on when he is so near; a seat or a door he reaches exactly.
    public float AchieveDistance { get; init; } = 1;

    public float ExactDistance { get; init; } = 0.25f;

    /// Seconds without coming nearer after which one turns back.
    public float Patience { get; init; } = 8;

    public float ColliderRadius { get; init; } = 0.3f;

    public ObstacleAvoidanceType ObstacleAvoidanceType { get; init; } = ObstacleAvoidanceType.CalcNavPath;

    /// Against the usual body.
    public Vector2 Size { get; init; } = new(0.94f, 1.05f);

    /// Points that a blow takes from.
    public int Health { get; init; } = 1;

    /// At a place where one stays a while.
    public Vector2 IdleTime { get; init; } = new(5, 10);

    public Vector2 SeatTime { get; init; } = new(20, 60);

    /// Until somebody gives up waiting at a stop.
    public Vector2 StationTime { get; init; } = new(40, 60);

    /// Into a car, where his driver is seen from then on.
    public float GettingIn { get; init; } = 1.5f;

    /// Slower cars are no reason to wait at a crosswalk without lights; faster ones are, within so many seconds.
    public float CrosswalkMinSpeed { get; init; } = 25 / 3.6f;

    public float CrosswalkBrakingRate { get; init; } = 1;
}
