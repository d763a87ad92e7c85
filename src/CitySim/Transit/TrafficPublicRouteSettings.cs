using CitySim.Roads.Records;

namespace CitySim.Transit;

/// A line of buses or trams. Its way is a list of FixedRouteNodeElement on the same entity.
public struct TrafficPublicRouteSettings : IComponent
{
    /// As in the records.
    public int Id;

    public RouteType TrafficPublicType;
    public int MaxVehicleCount;

    /// Metres between its vehicles when a new one comes.
    public float PreferredIntervalDistance;
}
