using CitySim.Traffic.Avoidance;

namespace CitySim.Traffic;

/// <summary>Place of a car on its current path, and where it goes next.</summary>
public struct TrafficPathComponent : IComponent
{
    public int CurrentGlobalPathIndex;

    /// <summary>Path after the current one, or -1 until it is chosen.</summary>
    public int NextGlobalPathIndex;

    /// <summary>Index of the next point on the path.</summary>
    public int LocalPathNodeIndex;

    /// <summary>Distance in metres from the start of the path to the middle of the car.</summary>
    public float Progress;

    /// <summary>Point some metres ahead to which the car steers.</summary>
    public Vector3 DestinationWayPoint;

    public Detour Detour;
}
