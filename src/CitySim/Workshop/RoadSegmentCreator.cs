using CitySim.Roads;

namespace CitySim.Workshop;

/// All that somebody sets on a piece of road. The roads themselves are made from it, anew with each change. Metres, degrees and km/h.
public sealed partial class RoadSegmentCreator
{
    const int MostLanes = 8;

    public string Name { get; set; } = "";

    public RoadSegmentType RoadSegmentType { get; set; }

    public Vector3 Position { get; set; }

    public float Heading { get; set; }

    public int LaneCount { get; set; } = 1;

    /// Against the line of a custom road; -1 for as many as along it.
    [ShowIf(nameof(IsTwoWayRoad))]
    public int BackwardLaneCount { get; set; } = -1;

    [ShowIf(nameof(HasSubLanes))]
    public int SubLaneCount { get; set; } = 1;

    public float LaneWidth { get; set; } = 3.5f;

    /// Between those who come and those who go.
    public float DividerWidth { get; set; }

    /// Of a crossroad: 3 or 4.
    [ShowIf(nameof(IsCrossroad))]
    public int DirectionCount { get; set; } = 4;

    /// From the middle to the ends of its roads, and to those with lanes of their own.
    [HideIf(nameof(IsDrawn))]
    public float CrossroadWidth { get; set; } = 12;

    [ShowIf(nameof(IsMerging))]
    public float SubTrafficNodeDistanceFromCenter { get; set; } = 14;

    [ShowIf(nameof(IsMerging))]
    public bool FlipSubLaneNode { get; set; }

    [ShowIf(nameof(IsDrawn))]
    public bool OneWay { get; set; }

    public bool ShouldRevertDirection { get; set; }

    /// How many lanes of a crossroad may turn, and whether one may turn back.
    [HideIf(nameof(IsRoad))]
    public int LeftTurnCount { get; set; } = 1;

    [HideIf(nameof(IsRoad))]
    public int RightTurnCount { get; set; } = 1;

    [HideIf(nameof(IsRoad))]
    public bool UTurns { get; set; }

    public bool AddPedestrianNodes { get; set; } = true;

    /// How one gets on the pavement from one road to the next.
    [HideIf(nameof(IsRoad))]
    public CornerType Corners { get; set; }

    [HideIf(nameof(IsRoad))]
    public bool AddCrosswalks { get; set; } = true;

    /// Between the places where people turn on the pavement along a custom road.
    [ShowIf(nameof(IsRoad))]
    public float NodeSpacing { get; set; } = 20;

    [HideIf(nameof(IsRoad))]
    public bool AddTrafficLights { get; set; } = true;

    /// Seconds by which they change later than others.
    [ShowIf(nameof(AddTrafficLights))]
    public float LightShift { get; set; }

    /// Above 0, its lights wait until somebody is so near.
    [ShowIf(nameof(AddTrafficLights))]
    public float TriggerDistance { get; set; }

    /// <summary>The side of the road on which the lamps stand, for those who come.</summary>
    [ShowIf(nameof(AddTrafficLights))]
    public LightLocation LightLocation { get; set; }

    /// <summary>Metres by which the lamps stand farther from the road, above the pavement and farther from the crossroad.</summary>
    [ShowIf(nameof(AddTrafficLights))]
    public Vector3 TrafficLightOffset { get; set; }

    public float StraightRoadPathSpeedLimit { get; set; } = 50;

    [HideIf(nameof(IsRoad))]
    public float TurnRoadPathSpeedLimit { get; set; } = 25;

    /// The line of a custom road, in its own frame.
    public List<Vector3> Points { get; set; } = [];

    /// In metres, of its bends.
    [ShowIf(nameof(IsRoad))]
    public float BendRadius { get; set; } = 15;

    /// Who may use a lane, from the middle of the road on. Lanes without an entry are everybody's.
    [ShowIf(nameof(IsRoad))]
    public List<TrafficGroupType> LaneGroups { get; set; } = [];

    /// Above 0, one car at a time is let into this one-way road, and so many wait at its beginning.
    [ShowIf(nameof(IsOneWay))]
    public int QueueCount { get; set; }

    /// Who has parked behind the queue leaves in his turn, and after so many it is the turn of one who waits there; 0 for never.
    [ShowIf(nameof(IsOneWay))]
    public bool HasExitOrder { get; set; }

    [ShowIf(nameof(HasExitOrder))]
    public int MaxSkipOrderCount { get; set; }

    /// How often cars appear on it, from 0 to 1.
    [ShowIf(nameof(IsRoad))]
    public float ChanceToSpawn { get; set; } = 1;

    [ShowIf(nameof(IsRoad))]
    public List<ParkingLineSettings> ParkingLines { get; set; } = [];

    [ShowIf(nameof(HasOwnEnds))]
    public List<SegmentEnd> Ends { get; set; } = [];

    [ShowIf(nameof(IsRing))]
    public RoundaboutSettings Roundabout { get; set; } = new();

    /// Where a point of its own frame is on the field, and the way back.
    public Vector3 PlaceOf(Vector3 point) => Position + Vector3.Transform(point, Angles.ToRotation(new Vector3(0, Heading, 0)));

    public Vector3 PointAt(Vector3 place) => Vector3.Transform(place - Position, Angles.ToRotation(new Vector3(0, -Heading, 0)));

    public bool IsRoad => RoadSegmentType is RoadSegmentType.StraightRoad or RoadSegmentType.TurnRoad or RoadSegmentType.MergeStraightRoad
        or RoadSegmentType.OneWayStraight or RoadSegmentType.OneWayTurn or RoadSegmentType.CustomStraightRoad;

    public bool IsDrawn => RoadSegmentType == RoadSegmentType.CustomStraightRoad;

    public bool HasOwnEnds => RoadSegmentType == RoadSegmentType.CustomSegment;

    public bool IsRing => RoadSegmentType == RoadSegmentType.Roundabout;

    public bool IsMerging => RoadSegmentType is RoadSegmentType.MergeCrossRoad or RoadSegmentType.MergeCrossRoadToOneWayRoad;

    /// <summary>Some of its ends have a number of lanes of their own.</summary>
    public bool HasSubLanes => IsMerging || RoadSegmentType == RoadSegmentType.MergeStraightRoad;

    public bool IsCrossroad => RoadSegmentType == RoadSegmentType.DefaultCrossRoad || IsMerging;

    public bool IsTwoWayRoad => IsRoad && !IsOneWay;

    public bool IsOneWay => RoadSegmentType is RoadSegmentType.OneWayStraight or RoadSegmentType.OneWayTurn
        || RoadSegmentType == RoadSegmentType.CustomStraightRoad && OneWay;

    /// Null when a road can be made of it.
    public string? FindFault()
    {
        float[] sizes = [LaneWidth, CrossroadWidth, SubTrafficNodeDistanceFromCenter, StraightRoadPathSpeedLimit, TurnRoadPathSpeedLimit, NodeSpacing];
        if (!float.IsFinite(Position.Length() + Heading + LightShift + TriggerDistance + BendRadius + ChanceToSpawn + TrafficLightOffset.Length())
            || DividerWidth is not (>= 0 and <= 20))
            return "has a number that is none";
        if (sizes.FirstOrDefault(static size => !(size is > 0 and < 10_000), 1) is var wrong && wrong != 1)
            return $"has a size of {wrong}";
        if (LaneCount is < 1 or > MostLanes || BackwardLaneCount > MostLanes || SubLaneCount is < 1 or > MostLanes)
            return $"can't have so many lanes: there are 1 to {MostLanes}";
        if (RoadSegmentType == RoadSegmentType.CustomStraightRoad && (Points.Count < 2 || Points.Zip(Points.Skip(1),
            static (a, b) => Vector3.Distance(a, b)).Any(static length => !(length is > 0.5f and < 100_000))))
            return "needs a line of two points or more, each half a metre from the next";
        if (QueueCount is < 0 or > 20 || QueueCount > 0 && !IsOneWay)
            return "has a queue, which only one-way roads can have, for 20 cars at most";
        if (RoadSegmentType == RoadSegmentType.CustomSegment && Ends.Count < 2)
            return "needs two ends or more";
        if (Ends.Find(static end => end.LanesIn is < 0 or > MostLanes || end.LanesOut is < 0 or > MostLanes || end.LanesIn + end.LanesOut == 0
            || !float.IsFinite(end.Position.Length() + end.Heading)) is { } bad)
            return $"has an end with {bad.LanesIn} and {bad.LanesOut} lanes at {bad.Position}";
        if (ParkingLines.Exists(static line => line.PlaceCount is < 0 or > 200 || !(line.PlaceSize.X > 1 && line.PlaceSize.Y > 1)
            || !float.IsFinite(line.Start + line.Aside + line.ParkingPlaceSpacingOffset) || line.PlaceAngle is not (>= 0 and <= 90)
            || line.LineAngle is not (>= 0 and <= 45) || line.WayIn is not (>= 4 and <= 60) || line.WayOut is not (>= 4 and <= 60)))
            return "has a row of places without a sound size";
        return RoadSegmentType == RoadSegmentType.Roundabout ? Roundabout.FindFault() : null;
    }
}
