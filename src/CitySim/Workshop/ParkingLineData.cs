using CitySim.Roads;

namespace CitySim.Workshop;

/// <summary>
/// A row of parking places within a custom crossroad. Cars drive through them: in from the one side, out on the other. Places and angles
/// are in the segment's local space.
/// </summary>
public sealed class ParkingLineData
{
    public ParkingConnectionSourceType ParkingConnectionSourceType { get; set; }

    /// <summary>Number of the end from which cars come, from 0 on.</summary>
    public int SourceTrafficNode { get; set; }

    /// <summary>Number of the end by which cars leave.</summary>
    [ShowIf(nameof(HasTarget))]
    public int TargetTrafficNode { get; set; } = 1;

    /// <summary>Number of the lane from which cars come and into which they leave, counted from the middle of the road.</summary>
    public int ConnectionLaneIndex { get; set; }

    public int PlaceCount { get; set; } = 4;

    /// <summary>Size of a place in metres, across and along it.</summary>
    public Vector2 PlaceSize { get; set; } = new(2.6f, 5);

    /// <summary>Gap in metres between two places.</summary>
    public float ParkingPlaceSpacingOffset { get; set; } = 0.4f;

    /// <summary>Middle of the first place.</summary>
    public Vector3 LineStartPointLocal { get; set; }

    /// <summary>Direction in degrees in which the places follow each other.</summary>
    public float LineDirection { get; set; } = 90;

    /// <summary>Direction in degrees in which parked cars look.</summary>
    public float NodeDirection { get; set; }

    /// <summary>Points of the way from the road to the first place. The ways to the other places are moved along.</summary>
    public List<Vector3> EnterPath { get; set; } = [];

    /// <summary>Points of the way from the first place back to the road.</summary>
    public List<Vector3> ExitPath { get; set; } = [];

    /// <summary>Number of points at the beginning of the way in that are the same for all places.</summary>
    public int NodeCloneCount { get; set; }

    /// <summary>Number of points at the end of the way out that are the same for all places.</summary>
    public int NodeSkipLastCount { get; set; }

    /// <summary>Speed limit in km/h on the ways in and out.</summary>
    public float InitialPathSpeedLimit { get; set; } = 15;

    /// <summary>Vehicles that may park here.</summary>
    public TrafficGroupType Groups { get; set; } = ParkingLineSettings.Usual;

    public float Weight { get; set; } = 0.1f;

    public bool HasTarget => ParkingConnectionSourceType == ParkingConnectionSourceType.Node;

    /// <summary>Returns the distance from the first place to another one.</summary>
    internal Vector3 OffsetOf(int place)
    {
        var along = MathF.Abs(MathF.Cos((LineDirection - NodeDirection) * Angles.ToRadians));
        return Direction(LineDirection) * (place * (float.Lerp(PlaceSize.X, PlaceSize.Y, along) + ParkingPlaceSpacingOffset));
    }

    internal static Vector3 Direction(float heading) =>
        MathF.SinCos(heading * Angles.ToRadians) is var (sin, cos) ? new Vector3(sin, 0, cos) : default;

    internal string? FindFault(int ends) =>
        PlaceCount is < 0 or > 200 || !(PlaceSize is { X: > 1 and < 50, Y: > 1 and < 50 })
            || !float.IsFinite(ParkingPlaceSpacingOffset + LineStartPointLocal.Length() + LineDirection + NodeDirection)
            || !EnterPath.Concat(ExitPath).All(static point => float.IsFinite(point.Length()))
            || InitialPathSpeedLimit is not (> 0 and < 1000)
            ? "has a row of places without a sound size"
        : (uint)SourceTrafficNode >= (uint)ends || HasTarget && (uint)TargetTrafficNode >= (uint)ends || ConnectionLaneIndex < 0
            ? "has a row of places at a road that doesn't exist"
        : null;
}
