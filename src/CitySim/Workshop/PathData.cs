namespace CitySim.Workshop;

/// <summary>A way across a custom crossroad, drawn by hand. It belongs to the end at which it begins.</summary>
public sealed class PathData
{
    /// <summary>Value of <see cref="Priority"/> for the usual priority of such a way.</summary>
    public const int EmptyPriority = 10;

    /// <summary>Points in the segment's local space. The first and the last one are moved onto the lanes that they are next to.</summary>
    public List<Vector3> Waypoints { get; set; } = [];

    /// <summary>Lane on which the way begins, counted from the middle of the road; -1 for the nearest one.</summary>
    public int StartLaneIndex { get; set; } = -1;

    /// <summary>Lane on which the way ends, counted from the middle of the road; -1 for the nearest one.</summary>
    public int ConnectedLaneIndex { get; set; } = -1;

    /// <summary>Number of the end to which the way leads, from 0 on; -1 for the nearest one.</summary>
    public int ConnectedNodeIndex { get; set; } = -1;

    /// <summary>Speed limit in km/h; 0 for the usual one.</summary>
    public float SpeedLimit { get; set; }

    public int Priority { get; set; } = EmptyPriority;

    internal bool IsSound => Waypoints.Count >= 2 && Waypoints.TrueForAll(static point => float.IsFinite(point.Length()))
        && SpeedLimit is >= 0 and < 1000;
}
