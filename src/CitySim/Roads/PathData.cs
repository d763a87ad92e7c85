namespace CitySim.Roads;

/// <summary>Data of one path: the way along one lane to the next node.</summary>
public struct PathData
{
    /// <summary>Data of a path whose road isn't loaded.</summary>
    internal static readonly PathData Missing = new() { Light = -1, ConnectedPathIndex = -1, Place = -1, Lane = -1 };

    public int NodeIndex, NodeCount;
    public float PathLength;
    public TrafficGroupType TrafficGroup;

    /// <summary>Whether parts of the path are closed to some of its traffic groups.</summary>
    public bool IsPartlyClosed;

    /// <summary>Cars on the path with the higher priority go first.</summary>
    public int Priority;

    /// <summary>Relative chance that a car chooses this path among several; 0 for never.</summary>
    public float Weight;

    /// <summary>Chance from 0 to 1 that a car appears on the path.</summary>
    public float ChanceToSpawn;

    /// <summary>Whether the path leads through a crossroad, where several roads meet.</summary>
    public bool EntersCrossroad;

    /// <summary>Whether cars stop for a moment at the end of the path.</summary>
    public bool EndsInPause;

    /// <summary>Whether cars disappear at the end of the path, as at the edge of the city.</summary>
    public bool EndsOutside;

    /// <summary>Number of the traffic light that cars must obey before they enter the path, or -1.</summary>
    public int Light;

    /// <summary>Path that this one joins at its end, or -1.</summary>
    public int ConnectedPathIndex;

    /// <summary>Parking place at the end of the path, or -1.</summary>
    public int Place;

    /// <summary>
    /// For a path that leaves a lane for a parking place or stop, or returns from one: the path along that lane. Otherwise -1.
    /// </summary>
    public int Lane;

    internal Slice Connected, Neighbours, Parallels, Intersections;
}
