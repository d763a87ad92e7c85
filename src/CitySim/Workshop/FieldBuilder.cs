using CitySim.Roads.Records;

namespace CitySim.Workshop;

/// <summary>
/// Builds a road network from all segments of a field. Roads are joined to the segments they touch, and ends that face each other are
/// connected by a new road.
/// </summary>
public sealed class FieldBuilder
{
    /// <summary>Distance in metres within which two ends count as the same.</summary>
    const float Touch = 3;

    /// <summary>Greatest distance in metres between two facing ends that are connected.</summary>
    const float Reach = 150;

    /// <summary>Length of road in metres for each car in a queue.</summary>
    const float RoomOfCar = 7;

    /// <summary>Length in metres that is cut off each of two roads that meet.</summary>
    const float PlainRoom = 1;

    /// <summary>Length in metres that is cut off each of three or more roads that meet, to make room for a crossroad.</summary>
    const float CrossroadRoom = 10;

    readonly RoadNetwork network = new();
    readonly List<Junction> junctions = [];
    readonly List<Road> roads = [];
    readonly List<(Road Queue, Road Beyond)> queues = [];

    /// <summary>Places of the ends of crossroads that no other segment joins.</summary>
    readonly HashSet<Vector3> unused;

    FieldBuilder(RoadField field)
    {
        foreach (var (number, segment) in field.Segments.Index())
            if (segment.FindFault() is { } fault)
                Faults.Add(new FieldFault(number, segment.Position,
                    $"{(segment.Name == "" ? segment.RoadSegmentType : segment.Name)} {fault}."));
            else if (segment.IsRoad)
                Add(SegmentShapes.RoadOf(segment, number));
            else
                junctions.Add(SegmentShapes.JunctionOf(segment, number));
        JoinTips();
        JoinTouchingEnds();
        unused = [.. FreeEnds.Select(static end => end.Position)];
        JoinFacingEnds();
        foreach (var junction in junctions)
            if (junction.Settings.IsRing)
                new RingBuilder(network, junction, Faults).Build();
            else
                new JunctionBuilder(network, junction, Faults).Build();
        foreach (var road in roads)
            new StretchBuilder(network, road).Build();
        foreach (var junction in junctions)
            if (junction.Settings.HasOwnEnds)
            {
                junction.Settings.LineDatas.ForEach(new ParkingLotBuilder(network, junction, Faults).Build);
                if (junction.Settings.ParkingLines.Count > 0)
                    AddPlacesBesideWays(junction);
            }
        foreach (var (queue, beyond) in queues)
            network.Areas.Add(new TrafficArea(network.NewId(), [queue.First!.Node.Id], [queue.Last!.Node.Id], [beyond.Last!.Node.Id],
                queue.Settings.QueueCount, queue.Settings.HasExitOrder, queue.Settings.MaxSkipOrderCount));
        foreach (var path in field.Footpaths)
            new FootpathBuilder(network, Faults).Build(path);
        network.PedestrianNodes.RemoveAll(static node => node.Connections.Count == 0);
        CrossingFinder.Find(network.Paths);
    }

    List<FieldFault> Faults { get; } = [];

    /// <summary>Builds the network. Segments with a fault are left out and reported.</summary>
    public static (RoadNetwork Network, List<FieldFault> Faults) Build(RoadField field) => new FieldBuilder(field) is var builder
        ? (builder.network, builder.Faults) : default;

    /// <summary>Returns the places where a crossroad ends and no other segment begins. Automatic roads don't count.</summary>
    public static IReadOnlySet<Vector3> FindUnusedEnds(RoadField field) => new FieldBuilder(field).unused;

    void Add(Road road)
    {
        var length = road.Settings.QueueCount * RoomOfCar;
        if (length > 0 && length < road.Length - RoomOfCar)
        {
            queues.Add(road.Split(length));
            roads.AddRange([queues[^1].Queue, queues[^1].Beyond]);
            return;
        }
        if (length > 0)
            Faults.Add(new FieldFault(road.Segment, road.TipAt(false), "The road is too short for its queue."));
        roads.Add(road);
    }

    IEnumerable<End> FreeEnds => junctions.SelectMany(static junction => junction.Ends).Where(static end => end.Road == null);

    void JoinTips()
    {
        var open = new List<(Road Road, bool IsLast)>();
        foreach (var road in roads)
            foreach (var isLast in new[] { false, true })
                if (FreeEnds.Where(end => Vector3.Distance(end.Position, road.TipAt(isLast)) < Touch
                        && Vector2.Dot(end.Outward, road.InwardAt(isLast)) > 0.5f)
                    .MinBy(end => Vector3.Distance(end.Position, road.TipAt(isLast))) is { } end)
                    road.Join(isLast, end);
                else
                    open.Add((road, isLast));
        while (open.Count > 0)
        {
            var place = open[0].Road.TipAt(open[0].IsLast);
            var here = open.FindAll(tip => Vector3.Distance(tip.Road.TipAt(tip.IsLast), place) < Touch);
            open.RemoveAll(here.Contains);
            Meet(here, place);
        }
    }

    /// <summary>
    /// Creates a junction where the ends of roads meet without a crossroad. If there is only one road, cars turn round there.
    /// </summary>
    void Meet(List<(Road Road, bool IsLast)> tips, Vector3 place)
    {
        var isCrossroad = tips.Count > 2;
        var settings = new RoadSegmentCreator
        {
            RoadSegmentType = RoadSegmentType.CustomSegment, AddTrafficLights = isCrossroad,
            PedestrianRouteWidth = tips[0].Road.Settings.PedestrianRouteWidth,
        };
        var ends = new List<End>();
        foreach (var (road, isLast) in tips)
        {
            var end = new End
            {
                Segment = road.Segment, Outward = road.InwardAt(isLast), HasCrosswalk = tips.Count != 2,
                Position = tips.Count == 1 ? place : road.Cut(isLast, isCrossroad ? CrossroadRoom : PlainRoom),
                LaneWidth = road.Settings.LaneWidth, Crosswalk = settings.Crosswalk,
                DividerWidth = road.Settings.DividerWidth, In = road.LanesAt(isLast).Out, Out = road.LanesAt(isLast).In,
                // No pavement begins where the road ends if there is none at its other end.
                HasPavement = road.Settings.AddPedestrianNodes && (tips.Count > 1 || road.EndAt(!isLast) is not { HasPavement: false }),
            };
            road.Join(isLast, end);
            ends.Add(end);
        }
        junctions.Add(new Junction(settings, place, ends));
    }

    /// <summary>Where the ends of two crossroads lie at the same place, makes room for a short road between them.</summary>
    void JoinTouchingEnds()
    {
        End[] free = [.. FreeEnds.OrderBy(static end => end.Place.X)];
        for (var i = 0; i < free.Length; i++)
            for (var next = i + 1; next < free.Length && free[next].Place.X - free[i].Place.X < PlainRoom; next++)
                if (free[i] is { Road: null } end && free[next] is { Road: null } other && other.Segment != end.Segment
                    && Vector3.Distance(end.Position, other.Position) < PlainRoom && Vector2.Dot(end.Outward, other.Outward) < -0.5f)
                {
                    foreach (var one in new[] { end, other })
                        one.Position -= new Vector3(one.Outward.X, 0, one.Outward.Y) * PlainRoom;
                    Join(end, other);
                }
    }

    void JoinFacingEnds()
    {
        foreach (var end in FreeEnds.ToArray())
        {
            if (end.Road != null)
                continue;
            var other = FreeEnds.Where(other => other.Segment != end.Segment && Faces(end, other) && Faces(other, end))
                .MinBy(other => Vector2.Distance(end.Place, other.Place));
            if (other == null)
            {
                Faults.Add(new FieldFault(end.Segment, end.Position, "A road ends here."));
                // A short road is added at the end, so that cars can turn round.
                var stub = new Road(Plain, end.Segment, [end.Place, end.Place + end.Outward * 40], end.Position.Y, end.Position.Y);
                stub.Join(isLast: false, end);
                roads.Add(stub);
                Meet([(stub, true)], stub.TipAt(isLast: true));
                (stub.Last!.In, stub.Last.Out) = (end.Out, end.In);
                continue;
            }
            Join(end, other);
        }
    }

    /// <summary>Adds the parking places that a road has kept when it became a custom segment.</summary>
    void AddPlacesBesideWays(Junction junction)
    {
        var road = SegmentShapes.RoadOf(junction.Settings, junction.Ends[0].Segment);
        (road.First, road.Last) = (junction.Ends[0], junction.Ends[1]);
        new StretchBuilder(network, road).AddPlaces(WaysFrom(road.First, road.Last), WaysFrom(road.Last, road.First));

        List<LanePath> WaysFrom(End from, End to) => [.. network.Paths.Where(path => path.SourceNode == from.Node.Id
            && path.SourceSide == LaneSide.Right && path.TargetNode == to.Node.Id).OrderBy(static path => path.SourceLane)];
    }

    static RoadSegmentCreator Plain => new() { RoadSegmentType = RoadSegmentType.StraightRoad };

    void Join(End end, End other)
    {
        var road = new Road(Plain, end.Segment, [end.Place, other.Place], end.Position.Y, other.Position.Y);
        road.Join(isLast: false, end);
        road.Join(isLast: true, other);
        roads.Add(road);
    }

    static bool Faces(End end, End other) => Vector2.Distance(end.Place, other.Place) is > 1 and < Reach
        && Vector2.Dot(Vector2.Normalize(other.Place - end.Place), end.Outward) > 0.97f;
}
