using CitySim.Traffic.Avoidance;

namespace CitySim.Traffic;

/// Where a car is on the path that it drives, and where it goes from there.
public struct TrafficPathComponent : IComponent
{
    public int CurrentGlobalPathIndex;

    /// The path after this one; -1 until it is chosen.
    public int NextGlobalPathIndex;

    /// Of the point of the path that it comes to next.
    public int LocalPathNodeIndex;

    /// Metres from the start of the path to the middle of the car.
    public float Progress;

    /// Some metres ahead on its way: it steers there.
    public Vector3 DestinationWayPoint;

    public Detour Detour;
}
