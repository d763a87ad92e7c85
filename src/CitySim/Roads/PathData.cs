namespace CitySim.Roads;

/// What a path is like: the way of one lane to the next node.
public struct PathData
{
    /// Its road isn't there.
    internal static readonly PathData Missing = new() { Light = -1, ConnectedPathIndex = -1, Place = -1, Lane = -1 };

    public int NodeIndex, NodeCount;
    public float PathLength;
    public TrafficGroupType TrafficGroup;

    /// Some of it is closed to some of them.
    public bool IsPartlyClosed;

    /// Who has the higher one goes first.
    public int Priority;

    /// How often it is chosen among others; 0 for never.
    public float Weight;

    /// How often cars appear on it, from 0 to 1.
    public float ChanceToSpawn;

    /// It leads through a place where several roads meet.
    public bool EntersCrossroad;

    /// Everybody stands for a moment where it ends.
    public bool EndsInPause;

    /// Whoever comes to its end is gone, as where the city ends.
    public bool EndsOutside;

    /// Who wants to drive onto it obeys these lights. -1 for none.
    public int Light;

    /// The path on which this one ends, or -1.
    public int ConnectedPathIndex;

    /// The parking place to which it leads, or -1.
    public int Place;

    /// The path along a lane from which this one leads aside to a place or a stop, or back into it; -1 for all others.
    public int Lane;

    internal Slice Connected, Neighbours, Parallels, Intersections;
}
