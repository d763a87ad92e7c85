namespace CitySim.Roads.Records;

/// The end of a road at a crossroad, a place to park, or a stop. Its heading points away from the crossroad. Lane 0 lies next
/// to the middle of the road. Where two roads end at the same place without a crossroad between them, each end names the other
/// as its merge node.
public sealed record TrafficNode(
    int Id, Vector3 Position, float Heading, int Crossroad, TrafficNodeType Type, int RightLanes, int LeftLanes, float LaneWidth,
    int LightGroup = -1, int MergeNode = 0, bool HasCrosswalk = false, float ChanceToSpawn = 1, float Weight = 1)
{
    /// Metres between the lanes that lead in and those that lead out.
    public float DividerWidth { get; init; }

    /// Where a lane begins or ends. All lanes lie evenly around the node's position.
    public Vector3 LanePoint(LaneSide side, int lane)
    {
        var fromLeft = side == LaneSide.Right ? LeftLanes + lane : LeftLanes - 1 - lane;
        var (sin, cos) = MathF.SinCos(Heading * Angles.ToRadians);
        return Position - new Vector3(cos, 0, -sin) * ((fromLeft - (RightLanes + LeftLanes - 1) / 2f) * LaneWidth
            + (side == LaneSide.Right ? DividerWidth : -DividerWidth) / 2);
    }

    public int LanesOn(LaneSide side) => side == LaneSide.Right ? RightLanes : LeftLanes;
}
