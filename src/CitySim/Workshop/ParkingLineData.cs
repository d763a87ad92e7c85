namespace CitySim.Workshop;

/// <summary>
/// A row of parking places within a custom crossroad. Cars drive through them: in from the one side, out on the other. Places and angles
/// are in the segment's local space.
/// </summary>
public sealed class ParkingLineData : ParkingRow
{
    public ParkingLineData() => (PlaceSize, ParkingPlaceSpacingOffset) = (new Vector2(2.6f, 5), 0.4f);

    public ParkingConnectionSourceType ParkingConnectionSourceType { get; set; }

    /// <summary>Number of the end from which cars come, from 0 on.</summary>
    public int SourceTrafficNode { get; set; }

    /// <summary>Number of the end by which cars leave, or to which the way across the crossroad leads.</summary>
    [ShowIf(nameof(HasTarget))]
    public int TargetTrafficNode { get; set; } = 1;

    /// <summary>Number of the lane from which cars come and into which they leave, counted from the middle of the road.</summary>
    public int ConnectionLaneIndex { get; set; }

    /// <summary>Middle of the first place.</summary>
    public Vector3 LineStartPointLocal { get; set; }

    /// <summary>Direction in degrees in which the places follow each other.</summary>
    public float LineDirection { get; set; } = 90;

    /// <summary>Direction in degrees in which parked cars look.</summary>
    public float NodeDirection { get; set; }

    /// <summary>Number of points at the beginning of the way in that are the same for all places.</summary>
    public int NodeCloneCount { get; set; }

    /// <summary>Number of points at the end of the way out that are the same for all places.</summary>
    public int NodeSkipLastCount { get; set; }

    /// <summary>Speed limit in km/h on the ways in and out.</summary>
    public float InitialPathSpeedLimit { get; set; } = 15;

    public bool HasTarget => ParkingConnectionSourceType != ParkingConnectionSourceType.SingleNode;

    internal override Vector3? ShiftOf(int place)
    {
        if (place < 0 || place >= PlaceCount)
            return null;
        var along = MathF.Abs(MathF.Cos((LineDirection - NodeDirection) * Angles.ToRadians));
        return Direction(LineDirection) * (place * (float.Lerp(PlaceSize.X, PlaceSize.Y, along) + ParkingPlaceSpacingOffset));
    }

    internal override bool IsShared(int point, bool isExit) =>
        isExit ? point >= ExitPath.Count - NodeSkipLastCount : point < NodeCloneCount;

    internal static Vector3 Direction(float heading) =>
        MathF.SinCos(heading * Angles.ToRadians) is var (sin, cos) ? new Vector3(sin, 0, cos) : default;

    internal string? FindFault(int ends) =>
        !IsSound || !float.IsFinite(LineStartPointLocal.Length() + LineDirection + NodeDirection)
            || InitialPathSpeedLimit is not (> 0 and < 1000)
            ? "has a row of places without a sound size"
        : (uint)SourceTrafficNode >= (uint)ends || HasTarget && (uint)TargetTrafficNode >= (uint)ends || ConnectionLaneIndex < 0
            ? "has a row of places at a road that doesn't exist"
        : null;
}
