namespace CitySim.Roads.Records;

/// A place on the pavement. Connections lead both ways and stand at both ends, but for those that are one-way.
public sealed record PedestrianNode(
    int Id, Vector3 Position, PedestrianNodeType Type, int TrafficNode = 0, int Crossroad = 0, int LightGroup = -1,
    NodeShape Shape = NodeShape.Circle, float Width = 1.5f, float Height = 1.5f, int Capacity = -1, float Weight = 1, float ChanceToSpawn = 1,
    float Heading = 0)
{
    public List<int> Connections { get; } = [];

    /// Those of the connections from where nobody comes back.
    public List<int> OneWay { get; } = [];

    /// Seconds for which somebody stays or talks there, for ever with an endless number. As everywhere when it is 0.
    public Vector2 StayTime { get; init; }

    /// In a talk area, from so many groups up to so many.
    public (int Least, int Most) Groups { get; init; } = (1, 1);

    /// People may begin there while one looks.
    public bool CanSpawnInView { get; init; }

    /// Metres within which somebody has come there. As everywhere when it is 0.
    public float AchieveDistance { get; init; }
}
