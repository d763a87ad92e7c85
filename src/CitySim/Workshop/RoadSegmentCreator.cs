using System.Text.Json.Serialization;
using CitySim.Roads;
using CitySim.Roads.Records;

namespace CitySim.Workshop;

/// <summary>All settings of a road segment, in metres, degrees and km/h. The roads are built again from these after each change.</summary>
public sealed partial class RoadSegmentCreator
{
    internal const int MostLanes = 8;

    /// <summary>Distance in metres from the middle of a pavement within which people walk, if nothing else is set.</summary>
    const float UsualWidth = 1;

    public string Name { get; set; } = "";

    public RoadSegmentType RoadSegmentType
    {
        get;
        set
        {
            field = value;
            Roundabout.IsConverted &= value == RoadSegmentType.CustomSegment;
        }
    }

    public Vector3 Position { get; set; }

    public float Heading { get; set; }

    [HideIf(nameof(HasOwnEnds))]
    public int LaneCount { get; set; } = 1;

    /// <summary>
    /// Number of lanes of a custom road that lead from the end of its line to the beginning; -1 for as many as in the other direction.
    /// </summary>
    [ShowIf(nameof(IsTwoWayRoad))]
    public int BackwardLaneCount { get; set; } = -1;

    /// <summary>Number of lanes of the roads that don't use <see cref="LaneCount"/>, for types of segments that have such roads.</summary>
    [ShowIf(nameof(HasSubLanes))]
    public int SubLaneCount { get; set; } = 1;

    public float LaneWidth { get; set; } = 3.5f;

    /// <summary>Width in metres between both driving directions.</summary>
    public float DividerWidth { get; set; }

    /// <summary>Number of roads at a crossroad: 3 or 4.</summary>
    [ShowIf(nameof(IsCrossroad))]
    public int DirectionCount { get; set; } = 4;

    /// <summary>Distance in metres from the middle to the ends of the roads.</summary>
    [ShowIf(nameof(HasWidth))]
    public float CrossroadWidth { get; set; } = 12;

    /// <summary>Distance in metres from the middle to the ends of roads with their own lane count.</summary>
    [ShowIf(nameof(IsMerging))]
    public float SubTrafficNodeDistanceFromCenter { get; set; } = 14;

    [ShowIf(nameof(IsMerging))]
    public bool FlipSubLaneNode { get; set; }

    [ShowIf(nameof(IsDrawn))]
    public bool OneWay { get; set; }

    [ShowIf(nameof(HasDirection))]
    public bool ShouldRevertDirection { get; set; }

    /// <summary>Number of lanes of a crossroad that may turn left.</summary>
    [ShowIf(nameof(IsCrossroad))]
    public int LeftTurnCount { get; set; } = 1;

    /// <summary>Number of lanes of a crossroad that may turn right.</summary>
    [ShowIf(nameof(IsCrossroad))]
    public int RightTurnCount { get; set; } = 1;

    /// <summary>Whether cars may turn round at the crossroad.</summary>
    [ShowIf(nameof(IsCrossroad))]
    public bool UTurns { get; set; }

    public bool AddPedestrianNodes { get; set; } = true;

    /// <summary>
    /// Whether each road of the crossroad has pavements, in the same order as <see cref="CustomCrossWalksData"/>. Roads without an entry
    /// have them. Nobody crosses a road without pavements.
    /// </summary>
    [ShowIf(nameof(HasListedPavements))]
    public List<bool> CustomPedestrianNodesData { get; set; } = [];

    /// <summary>Distance in metres from the middle of the pavement within which people walk.</summary>
    [ShowIf(nameof(AddPedestrianNodes))]
    public float PedestrianRouteWidth { get; set; } = UsualWidth;

    /// <summary>How people get on the pavement from one road to the next.</summary>
    [ShowIf(nameof(HasCorners))]
    public CornerType Corners { get; set; }

    [ShowIf(nameof(HasCorners))]
    public bool AddCrosswalks { get; set; } = true;

    /// <summary>
    /// Whether each road of the crossroad has a crosswalk: the near one, then those on the left, far and right side, or counterclockwise
    /// at a roundabout. Roads without an entry have one.
    /// </summary>
    [ShowIf(nameof(HasListedCrosswalks))]
    public List<bool> CustomCrossWalksData { get; set; } = [];

    /// <summary>Shape of the area at each end of a crosswalk to which people walk.</summary>
    [ShowIf(nameof(AddCrosswalks))]
    public NodeShape CrossWalkNodeShape { get; set; }

    /// <summary>Half the width of a crosswalk in metres.</summary>
    [ShowIf(nameof(AddCrosswalks))]
    public float CrosswalkNodeWidth { get; set; } = UsualWidth;

    /// <summary>Half the length in metres of the area at each end of a crosswalk. Only used for rectangles.</summary>
    [ShowIf(nameof(AddCrosswalks))]
    public float CrosswalkNodeHeight { get; set; } = UsualWidth;

    /// <summary>
    /// Offset in metres of the ends of each crosswalk: from the kerb onto the pavement, upwards, and away from the crossroad.
    /// </summary>
    [ShowIf(nameof(AddCrosswalks))]
    public Vector3 CustomCrossWalkOffset { get; set; } = Vector3.UnitX;

    /// <summary>Whether people walk past the side of a crossroad that has no road, if it joins only three.</summary>
    [ShowIf(nameof(IsCrossroad))]
    public bool LoopPedestrianConnection { get; set; } = true;

    /// <summary>Distance in metres by which the pavements along the road lie farther out than at its ends.</summary>
    [ShowIf(nameof(IsRoad))]
    public float LineNodeOffset { get; set; }

    /// <summary>Distance in metres between the pavement nodes along the road.</summary>
    [ShowIf(nameof(IsRoad))]
    public float NodeSpacing { get; set; } = 20;

    /// <summary>Whether there are traffic lights. Unless this is set, crossroads have them and roundabouts don't.</summary>
    [HideIf(nameof(IsRoad)), JsonIgnore]
    public bool AddTrafficLights
    {
        get => OwnLights ?? !IsRing;
        set => OwnLights = value;
    }

    /// <summary>The value of <see cref="AddTrafficLights"/> if it was set.</summary>
    [JsonPropertyName(nameof(AddTrafficLights))]
    public bool? OwnLights { get; set; }

    /// <summary>Least number of roads at which there are lights. With 2, people can also cross a single road at lights.</summary>
    [ShowIf(nameof(AddTrafficLights))]
    public int MinTrafficNodesCountForAddLight { get; set; } = 3;

    /// <summary>Seconds by which the lights change later than those of other crossroads.</summary>
    [ShowIf(nameof(AddTrafficLights))]
    public float LightShift { get; set; }

    /// <summary>Distance in metres at which an approaching vehicle turns the lights green; 0 for lights that follow the clock.</summary>
    [ShowIf(nameof(AddTrafficLights))]
    public float TriggerDistance { get; set; }

    /// <summary>Whether lights follow the clock.</summary>
    [ShowIf(nameof(AddTrafficLights))]
    public bool HasTimedLights => TriggerDistance <= 0;

    /// <summary>Whether the lights can have arrows. Nobody turns left at a roundabout.</summary>
    [ShowIf(nameof(HasTimedLights))]
    public bool MayHaveArrows => !IsRing;

    /// <summary>Whether left turns have an arrow with its own times, and a lane of their own if the road has several.</summary>
    [ShowIf(nameof(MayHaveArrows))]
    public bool LeftArrows { get; set; }

    /// <summary>Seconds from the green of the road's other lights to that of the arrows; negative if the arrows come first.</summary>
    [ShowIf(nameof(LeftArrows))]
    public float ArrowShift { get; set; }

    /// <summary>Seconds for which the arrows are green.</summary>
    [ShowIf(nameof(LeftArrows))]
    public float ArrowDuration { get; set; } = LightTimes.Green;

    [ShowIf(nameof(AddTrafficLights))]
    public LightPrefabType SelectedLightPrefabType { get; set; }

    /// <summary>Side of the road on which the lights stand, seen by approaching cars.</summary>
    [ShowIf(nameof(AddTrafficLights))]
    public LightLocation LightLocation { get; set; }

    /// <summary>Offset of the lights in metres: away from the road, upwards and away from the crossroad.</summary>
    [ShowIf(nameof(AddTrafficLights))]
    public Vector3 TrafficLightOffset { get; set; }

    /// <summary>Whether there are lights for people at the crosswalks.</summary>
    [ShowIf(nameof(AddTrafficLights))]
    public bool AddPedestrianLights { get; set; } = true;

    /// <summary>Offset of the lights for people in metres: away from the road, upwards and away from the crossroad.</summary>
    [ShowIf(nameof(AddTrafficLights))]
    public Vector3 PedestrianLightOffset { get; set; }

    /// <summary>
    /// Settings of the lights at single roads, in the same order as the crosswalks. Roads without an entry have the usual ones.
    /// </summary>
    [ShowIf(nameof(AddTrafficLights))]
    public List<LightObjectData> LightObjectDatas { get; set; } = [];

    public float StraightRoadPathSpeedLimit { get; set; } = 50;

    [HideIf(nameof(IsRoad))]
    public float TurnRoadPathSpeedLimit { get; set; } = 25;

    /// <summary>Line of a custom road in the segment's local space.</summary>
    public List<Vector3> Points { get; set; } = [];

    /// <summary>Radius of the bends in metres.</summary>
    [ShowIf(nameof(IsRoad))]
    public float BendRadius { get; set; } = 15;

    /// <summary>Vehicles that may use each lane, from the middle of the road on. Lanes without an entry are open to all.</summary>
    [ShowIf(nameof(IsLikeRoad))]
    public List<TrafficGroupType> LaneGroups { get; set; } = [];

    /// <summary>
    /// Number of cars that can wait at the beginning of a one-way road which only one car at a time may enter; 0 for a normal road.
    /// </summary>
    [ShowIf(nameof(IsOneWay))]
    public int QueueCount { get; set; }

    /// <summary>Whether cars that have parked behind the queue leave one by one, first come, first served.</summary>
    [ShowIf(nameof(IsOneWay))]
    public bool HasExitOrder { get; set; }

    /// <summary>Number of leaving cars after which a waiting car may enter; 0 if the waiting cars always come last.</summary>
    [ShowIf(nameof(HasExitOrder))]
    public int MaxSkipOrderCount { get; set; }

    /// <summary>Chance from 0 to 1 that cars appear on the road.</summary>
    [ShowIf(nameof(IsRoad))]
    public float ChanceToSpawn { get; set; } = 1;

    /// <summary>Rows of parking places beside the road, or beside the ways between the first two ends of a custom segment.</summary>
    [ShowIf(nameof(IsLikeRoad))]
    public List<ParkingLineSettings> ParkingLines { get; set; } = [];

    [ShowIf(nameof(HasOwnEnds))]
    public List<SegmentEnd> Ends { get; set; } = [];

    /// <summary>Rows of parking places within a custom crossroad.</summary>
    [ShowIf(nameof(HasOwnEnds))]
    public List<ParkingLineData> LineDatas { get; set; } = [];

    /// <summary>Cars that appear at the crossroad to test it.</summary>
    [HideIf(nameof(IsRoad))]
    public List<TrafficSpawnTestInfo> TrafficSpawnTestInfos { get; set; } = [];

    /// <summary>Whether the test cars stay in their lanes.</summary>
    [ShowIf(nameof(HasTestCars))]
    public bool DisableLaneChanging { get; set; } = true;

    /// <summary>Whether the test cars appear when the simulation starts, and not only on demand.</summary>
    [ShowIf(nameof(HasTestCars))]
    public bool SpawnOnPlay { get; set; } = true;

    /// <summary>Whether earlier test cars are removed when new ones appear.</summary>
    [ShowIf(nameof(HasTestCars))]
    public bool AutoClearOnSpawn { get; set; } = true;

    [ShowIf(nameof(IsRing))]
    public RoundaboutSettings Roundabout { get; set; } = new();

    internal CrosswalkSettings Crosswalk => new(CustomCrossWalkOffset, CrossWalkNodeShape, CrosswalkNodeWidth, CrosswalkNodeHeight);

    /// <summary>Returns the vehicles that may use a lane.</summary>
    internal TrafficGroupType GroupsOn(int lane) =>
        IsLikeRoad && lane < LaneGroups.Count ? LaneGroups[lane] : TrafficGroupType.Road;

    /// <summary>Converts a point from the segment's local space to the field.</summary>
    public Vector3 PlaceOf(Vector3 point) => Position + Vector3.Transform(point, Angles.ToRotation(new Vector3(0, Heading, 0)));

    /// <summary>Converts a place on the field to the segment's local space.</summary>
    public Vector3 PointAt(Vector3 place) => Vector3.Transform(place - Position, Angles.ToRotation(new Vector3(0, -Heading, 0)));

    public bool IsRoad => RoadSegmentType is RoadSegmentType.StraightRoad or RoadSegmentType.TurnRoad or RoadSegmentType.MergeStraightRoad
        or RoadSegmentType.OneWayStraight or RoadSegmentType.OneWayTurn or RoadSegmentType.CustomStraightRoad;

    /// <summary>Whether the segment is a road, or a custom segment that was one and has kept its parking places or lanes.</summary>
    public bool IsLikeRoad => IsRoad || HasOwnEnds && ParkingLines.Count + LaneGroups.Count > 0;

    public bool IsDrawn => RoadSegmentType == RoadSegmentType.CustomStraightRoad;

    public bool HasOwnEnds => RoadSegmentType == RoadSegmentType.CustomSegment;

    /// <summary>Whether the distance from the middle to all ends is the same. Other segments have it elsewhere.</summary>
    public bool HasWidth => !IsDrawn && !HasOwnEnds && !IsRing;

    [HideIf(nameof(IsRoad))]
    public bool HasTestCars => TrafficSpawnTestInfos.Count > 0;

    public bool HasDirection => IsRoad || RoadSegmentType == RoadSegmentType.MergeCrossRoadToOneWayRoad;

    /// <summary>
    /// Whether the segment can become a custom one. Drawn roads would lose their line, and roads with a queue the order of their cars.
    /// </summary>
    public bool MayBeConverted => !IsDrawn && !HasOwnEnds && QueueCount == 0;

    /// <summary>Whether the segment is a roundabout, or a custom segment that was one.</summary>
    public bool IsRing => RoadSegmentType == RoadSegmentType.Roundabout || HasOwnEnds && Roundabout.IsConverted;

    /// <summary>Whether the pavements of several roads meet.</summary>
    [ShowIf(nameof(AddPedestrianNodes))]
    public bool HasCorners => !IsRoad;

    /// <summary>Whether the segment lists which of its roads have pavements.</summary>
    [ShowIf(nameof(HasCorners))]
    public bool HasListedPavements => !HasOwnEnds;

    /// <summary>Whether the segment lists the crosswalks of its roads. Custom crossroads have the setting at each of their ends.</summary>
    [ShowIf(nameof(AddCrosswalks))]
    public bool HasListedCrosswalks => !HasOwnEnds;

    public bool IsMerging => RoadSegmentType is RoadSegmentType.MergeCrossRoad or RoadSegmentType.MergeCrossRoadToOneWayRoad;

    /// <summary>Whether some roads of the segment have their own lane count.</summary>
    public bool HasSubLanes => IsMerging || RoadSegmentType == RoadSegmentType.MergeStraightRoad;

    public bool IsCrossroad => RoadSegmentType == RoadSegmentType.DefaultCrossRoad || IsMerging;

    public bool IsTwoWayRoad => IsRoad && !IsOneWay;

    public bool IsOneWay => RoadSegmentType is RoadSegmentType.OneWayStraight or RoadSegmentType.OneWayTurn
        || RoadSegmentType == RoadSegmentType.CustomStraightRoad && OneWay;

    /// <summary>Returns a description of the first fault in the settings, or null if the segment can be built.</summary>
    public string? FindFault()
    {
        float[] sizes = [LaneWidth, CrossroadWidth, SubTrafficNodeDistanceFromCenter,
            StraightRoadPathSpeedLimit, TurnRoadPathSpeedLimit, NodeSpacing];
        var sum = Position.Length() + Heading + LightShift + ArrowShift + TriggerDistance + BendRadius + ChanceToSpawn
            + TrafficLightOffset.Length() + PedestrianLightOffset.Length();
        if (!float.IsFinite(sum) || DividerWidth is not (>= 0 and <= 20))
            return "has a number that is none";
        if (sizes.FirstOrDefault(static size => !(size is > 0 and < 10_000), 1) is var wrong && wrong != 1)
            return $"has a size of {wrong}";
        if (LaneCount is < 1 or > MostLanes || BackwardLaneCount > MostLanes || SubLaneCount is < 1 or > MostLanes)
            return $"can't have so many lanes: there are 1 to {MostLanes}";
        if (LightObjectDatas.Exists(static light => !light.IsFinite))
            return "has a light without a sound place";
        if (LineNodeOffset is not (>= 0 and <= 50) || PedestrianRouteWidth is not (> 0 and <= 10) || !Crosswalk.IsSound
            || Ends.Exists(static end => end.Crosswalk is { IsSound: false }))
            return "has a pavement or crosswalk without a sound size or place";
        if (!(ArrowDuration > 0))
            return "has arrows that are never green";
        if (RoadSegmentType == RoadSegmentType.CustomStraightRoad && (Points.Count < 2 || Points.Zip(Points.Skip(1),
            static (a, b) => Vector3.Distance(a, b)).Any(static length => !(length is > 0.5f and < 100_000))))
            return "needs a line of two points or more, each half a metre from the next";
        if (QueueCount is < 0 or > 20 || QueueCount > 0 && !IsOneWay)
            return "has a queue, which only one-way roads can have, for 20 cars at most";
        if (RoadSegmentType == RoadSegmentType.CustomSegment && Ends.Count < 2)
            return "needs two ends or more";
        if (Ends.Find(static end => end.LanesIn is < 0 or > MostLanes || end.LanesOut is < 0 or > MostLanes
            || end.LanesIn + end.LanesOut == 0
            || !float.IsFinite(end.Position.Length() + end.Heading) || end.DividerWidth is not (>= 0 and <= 20)
            || end.LaneWidth is not (>= 0 and <= 20)) is { } bad)
            return $"has an end with {bad.LanesIn} and {bad.LanesOut} lanes at {bad.Position}";
        if (HasOwnEnds && LineDatas.Select(line => line.FindFault(Ends.Count)).FirstOrDefault(static fault => fault != null) is { } row)
            return row;
        if (Ends.Exists(static end => end.Paths.Exists(static path => !path.IsSound)))
            return "has a path that needs two points or more and a sound speed limit";
        if (ParkingLines.Exists(static line => !line.IsSound || !float.IsFinite(line.Start + line.Aside)
            || line.PlaceAngle is not (>= 0 and <= 90)
            || line.LineAngle is not (>= 0 and <= 45) || line.WayIn is not (>= 4 and <= 60) || line.WayOut is not (>= 4 and <= 60)))
            return "has a row of places without a sound size";
        if (HasOwnEnds && IsRing && Ends.Exists(end => end.Position.Length() < Roundabout.InnerRadius + RoundaboutSettings.Room))
            return $"needs roads {RoundaboutSettings.Room} m outside of its ring";
        return IsRing ? Roundabout.FindFault(HasOwnEnds ? Ends.Count : Roundabout.EntranceNodeCount) : null;
    }
}
