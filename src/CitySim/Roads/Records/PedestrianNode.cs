namespace CitySim.Roads.Records;

/// <summary>A place on the pavement. Connections lead both ways and are listed at both ends, except for one-way connections.</summary>
public sealed record PedestrianNode(
    int Id, Vector3 Position, PedestrianNodeType Type, int TrafficNode = 0, int Crossroad = 0, int LightGroup = -1,
    NodeShape Shape = NodeShape.Circle, float Width = 1.5f, float Height = 1.5f, int Capacity = -1, float Weight = 1,
    float ChanceToSpawn = 1, float Heading = 0)
{
    public List<int> Connections { get; } = [];

    /// <summary>Connections that lead only away from this node.</summary>
    public List<int> OneWay { get; } = [];

    /// <summary>Range of seconds for which people stay or talk here. 0 uses the general setting, infinity means for ever.</summary>
    public Vector2 StayTime { get; init; }

    /// <summary>Least and greatest number of groups in a talk area.</summary>
    public (int Least, int Most) Groups { get; init; } = (1, 1);

    /// <summary>Whether people may appear here while the player looks.</summary>
    public bool CanSpawnInView { get; init; }

    /// <summary>Distance in metres within which a person has reached the node. 0 uses the general setting.</summary>
    public float AchieveDistance { get; init; }
}
