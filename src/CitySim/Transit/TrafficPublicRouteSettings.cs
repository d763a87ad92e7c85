using CitySim.Roads.Records;

namespace CitySim.Transit;

/// A line of buses or trams. Its way is a list of FixedRouteNodeElement on the same entity.
public struct TrafficPublicRouteSettings : IComponent, ISaved
{
    /// As in the records.
    public int Id;

    public RouteType TrafficPublicType;
    public int MaxVehicleCount;

    /// Metres between its vehicles when a new one comes.
    public float PreferredIntervalDistance;

    /// The name of their kind. Empty or null for the first bus or tram.
    public string? Vehicle;

    public readonly void Write(BinaryWriter writer)
    {
        writer.Write(Id);
        writer.Write((int)TrafficPublicType);
        writer.Write(MaxVehicleCount);
        writer.Write(PreferredIntervalDistance);
        writer.Write(Vehicle ?? "");
    }

    public void Read(BinaryReader reader) => (Id, TrafficPublicType, MaxVehicleCount, PreferredIntervalDistance, Vehicle) =
        (reader.ReadInt32(), (RouteType)reader.ReadInt32(), reader.ReadInt32(), reader.ReadSingle(), reader.ReadString());
}
