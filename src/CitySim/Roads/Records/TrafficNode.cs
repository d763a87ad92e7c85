namespace CitySim.Roads.Records;

/// <summary>
/// The end of a road at a crossroad, a parking place, or a stop. Its heading points away from the crossroad. Lane 0 is next to the middle
/// of the road. Where two roads meet without a crossroad, each end names the other as its merge node.
/// </summary>
public sealed record TrafficNode(
    int Id, Vector3 Position, float Heading, int Crossroad, TrafficNodeType Type, int RightLanes, int LeftLanes, float LaneWidth,
    int LightGroup = -1, int MergeNode = 0, bool HasCrosswalk = false, float ChanceToSpawn = 1, float Weight = 1)
{
    /// <summary>Distance in metres between the lanes that lead in and those that lead out.</summary>
    public float DividerWidth { get; init; }

    /// <summary>Returns the point where a lane begins or ends. The lanes are centred on the node's position.</summary>
    public Vector3 LanePoint(LaneSide side, int lane)
    {
        var fromLeft = side == LaneSide.Right ? LeftLanes + lane : LeftLanes - 1 - lane;
        var (sin, cos) = MathF.SinCos(Heading * Angles.ToRadians);
        return Position - new Vector3(cos, 0, -sin) * ((fromLeft - (RightLanes + LeftLanes - 1) / 2f) * LaneWidth
            + (side == LaneSide.Right ? DividerWidth : -DividerWidth) / 2);
    }

    public int LanesOn(LaneSide side) => side == LaneSide.Right ? RightLanes : LeftLanes;
}
