namespace CitySim.Roads.Records;

/// A place on the pavement. Connections lead both ways and stand at both ends.
public sealed record PedestrianNode(
    int Id, Vector3 Position, PedestrianNodeType Type, int TrafficNode = 0, int Crossroad = 0, int LightGroup = -1,
    string Shape = "Circle", float Width = 1.5f, float Height = 1.5f, int Capacity = -1, float Weight = 1, float ChanceToSpawn = 1,
    float Heading = 0)
{
    public List<int> Connections { get; } = [];
}
