namespace CitySim.Traffic.Avoidance;

/// <summary>State of a car that makes room for others.</summary>
public struct TrafficAvoidanceComponent : IComponent
{
    public AvoidanceState State;

    /// <summary>Game time in seconds at which the car gives up the current state.</summary>
    public double Until;

    /// <summary>Distance in metres that the car keeps from an obstacle to be able to get round it; 0 for the normal distance.</summary>
    public float Room;

    /// <summary>Least distance in metres that the car reverses.</summary>
    public float Way;

    /// <summary>Place where the car began to reverse.</summary>
    public Vector3 From;
}
