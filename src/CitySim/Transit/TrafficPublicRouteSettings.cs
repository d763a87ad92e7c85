using CitySim.Roads.Records;

namespace CitySim.Transit;

/// <summary>A bus or tram line. Its route is a buffer of <see cref="FixedRouteNodeElement"/> on the same entity.</summary>
public struct TrafficPublicRouteSettings : IComponent, ISaved
{
    /// <summary>Id of the line in the road records.</summary>
    public int Id;

    public RouteType TrafficPublicType;
    public int MaxVehicleCount;

    /// <summary>Least distance in metres between a new vehicle and the others of the line.</summary>
    public float PreferredIntervalDistance;

    /// <summary>Name of the kind of vehicle; empty or null for the first bus or tram.</summary>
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
