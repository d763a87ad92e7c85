/*
 * Checks the way from edited road segments to a network on which cars can drive: building,
 * converting, drawing, joining, storing and reporting faults. A test usually puts segments into a
 * RoadField, builds it with FieldBuilder.Build, which returns the network together with the
 * faults, and hands the network to RoadChecks. Where behaviour matters, a DrivenCity runs traffic
 * on it. Conversions and edits change the segment objects in place, so whatever is needed for a
 * comparison has to be recorded before them. Town makes the larger field that several tests share,
 * and the helpers at the end work out where a segment's axis begins and ends.
 */
using CitySim.Roads;
using CitySim.Roads.Records;
using CitySim.Traffic;
using CitySim.Traffic.Areas;
using CitySim.Traffic.Avoidance;
using CitySim.Traffic.Lanes;
using CitySim.Traffic.Parking;
using CitySim.Workshop;
using CitySim.Workshop.Grounds;
using Engine.Entities;

namespace CityTests;

public partial class WorkshopTests
{
    /// <summary>Each kind of segment, with several numbers of lanes.</summary>
    public static TheoryData<RoadSegmentType, int, int> Segments
    {
        get
        {
            // CustomSegment is left out because it needs ends of its own, which the test using
            // this data doesn't provide. The number of lanes on the side roads alternates: 1 to 4
            // lanes go with 2, 1, 2 and 1. A new kind of segment is included without a change
            // here.
            var all = new TheoryData<RoadSegmentType, int, int>();
            foreach (var type in Enum.GetValues<RoadSegmentType>().Where(static type => type != RoadSegmentType.CustomSegment))
                for (var lanes = 1; lanes <= 4; lanes++)
                    all.Add(type, lanes, 1 + lanes % 2);
            return all;
        }
    }

    /// <summary>Roads connect the segment's ends with each other.</summary>
    [Theory, MemberData(nameof(Segments))]
    public void Every_kind_of_road_segment_can_be_driven_and_walked(RoadSegmentType type, int lanes, int subLanes)
    {
        // The number of lanes also switches other settings, so that they are covered without more
        // parameters: U-turns with two lanes, a divider with three, and another type of corners
        // with odd numbers. The points matter to drawn roads only, and the raised one in the
        // middle gives them a slope.
        var segment = new RoadSegmentCreator
        {
            RoadSegmentType = type, LaneCount = lanes, SubLaneCount = subLanes, Heading = 30, UTurns = lanes == 2, CrossroadWidth = 20,
            SubTrafficNodeDistanceFromCenter = 22, DividerWidth = lanes == 3 ? 2 : 0, Corners = (CornerType)(lanes % 2),
            Points = [new(-30, 0, -20), new(0, 1, 0), new(30, 0, -20)],
        };
        // The ring gets two lanes at most, also when its roads have three or four.
        segment.Roundabout.InnerLaneCount = Math.Min(lanes, 2);
        var field = new RoadField { Segments = [segment] };
        // Only roads have two tips to connect. For crossroads the array is empty, and no second
        // segment is added.
        Vector3[] ends = segment.IsRoad ? [SegmentTip(segment, false), SegmentTip(segment, true)] : [];
        // The additional road makes a circuit. It leaves the last tip straight ahead for 40
        // metres, passes 200 metres away in z, and comes back into the first tip from straight
        // ahead. Because it runs from the last tip to the first, one-way traffic can go round as
        // well.
        if (ends.Length == 2)
            field.Segments.Add(new RoadSegmentCreator
            {
                RoadSegmentType = RoadSegmentType.CustomStraightRoad, LaneCount = lanes, OneWay = segment.IsOneWay,
                Points = [ends[1], ends[1] + OutOf(segment, true) * 40, ends[1] + OutOf(segment, true) * 40 + new Vector3(0, 0, -200),
                    ends[0] + OutOf(segment, false) * 40 + new Vector3(0, 0, -200), ends[0] + OutOf(segment, false) * 40, ends[0]],
            });
        var (network, faults) = FieldBuilder.Build(field);
        // Roads that aren't connected have ends, which are reported.
        Assert.True(ends.Length == 0 || faults.Count == 0, string.Join('\n', faults));
        RoadChecks.CheckLanes(network, 300);
        // The pavements of a single road aren't connected, because people can only cross at crossroads.
        if (!segment.IsRoad)
            RoadChecks.CheckPavements(network);
    }

    /// <summary>
    /// One road of a crossroad has no crosswalk, and the lights of another one are moved and turned. At a roundabout, one road begins
    /// farther out, and neighbours are green in turn.
    /// </summary>
    [Theory]
    [InlineData(RoadSegmentType.DefaultCrossRoad)]
    [InlineData(RoadSegmentType.Roundabout)]
    public void Single_roads_of_a_crossroad_have_their_own_settings(RoadSegmentType type)
    {
        var segment = new RoadSegmentCreator { RoadSegmentType = type, CrossroadWidth = 26, AddTrafficLights = true };
        // The usual network is built first, because the same segment object is changed below.
        var usual = FieldBuilder.Build(new RoadField { Segments = [segment] }).Network;
        (segment.CustomCrossWalksData, segment.CrosswalkNodeWidth, segment.PedestrianRouteWidth) = ([true, false], 3, 0.8f);
        // With this offset, 2 is added to the length of the crosswalk as a whole, and -1 moves it
        // towards the middle.
        segment.CustomCrossWalkOffset = new(2, 0, -1);
        // The entries belong to the roads in order. The first road's lights are moved and turned,
        // the second road's are switched off, and roads without an entry keep the usual ones.
        segment.LightObjectDatas = [new() { TrafficLightOffset = new(0, 1, 0), AngleOffsets = new(30, 0), PedestrianAngleOffset = 10 },
            new() { Enabled = false }];
        // Only the third road differs. It begins at 26 + 8 = 34 metres from the middle, which is
        // checked below.
        if (type == RoadSegmentType.Roundabout)
            segment.Roundabout.Entrances = [new(), new(), new() { AdditiveOffset = 8, AdditiveRotation = 20, DividerWidth = 3 }];
        var network = FieldBuilder.Build(FieldText.Read(FieldText.Write(new RoadField { Segments = [segment] }))).Network;
        RoadChecks.CheckLanes(network, 300);
        RoadChecks.CheckPavements(network);

        var (before, after) = (Crosswalks(usual), Crosswalks(network));
        // Four crosswalks with two nodes each make eight. The list of crosswalks names only two
        // roads, and those it doesn't name keep theirs, so only the second road loses its two
        // nodes.
        Assert.Equal((8, 6), (before.Length, after.Length));
        Assert.All(after, static node => Assert.Equal(3, node.Width));
        // The narrower width applies to nodes that belong to no crossroad, while those of the
        // crosswalks are 3 metres wide.
        Assert.Contains(network.PedestrianNodes, static node => node is { Crossroad: 0, Width: 0.8f });
        // The first crosswalk is longer by a metre on each side, and a metre nearer to the middle.
        Assert.Equal(Vector3.Distance(before[0].Position, before[1].Position) + 2,
            Vector3.Distance(after[0].Position, after[1].Position), 0.01f);
        Assert.Equal(Flat(before[0].Position + before[1].Position).Length() / 2 - 1,
            Flat(after[0].Position + after[1].Position).Length() / 2, 0.01f);

        var (old, lights) = (usual.Crossroads[0].LightGroups, network.Crossroads[0].LightGroups);
        Assert.Equal([2, 2], old.Select(static group => group.Heads.Count));
        // The lights of opposite roads share a group. Switching off the second road's therefore
        // takes one head from the second group and none from the first.
        Assert.Equal([2, 1], lights.Select(static group => group.Heads.Count));
        Assert.Equal(old[0].Heads[0].Position + Vector3.UnitY, lights[0].Heads[0].Position);
        Assert.Equal(old[0].Heads[0].Heading + 30, lights[0].Heads[0].Heading, 0.01f);
        // The first road's setting for pedestrian lights shows up in the second group: people
        // cross that road while the cars of its neighbours have green.
        Assert.Equal(old[1].WalkerHeads[0].Heading + 10, lights[1].WalkerHeads[0].Heading, 0.01f);
        if (type == RoadSegmentType.Roundabout)
            Assert.Equal((34, 3), ((int)MathF.Round(network.Nodes[2].Position.Length()), network.Nodes[2].DividerWidth));
        // 20 cars drive for 3000 frames, which are two minutes. More than five must still be
        // moving at the end, so the changed settings haven't blocked the traffic.
        using var city = new DrivenCity(0, 20, usesWorkers: false, network: network);
        for (var frame = 0; frame < 3000; frame++)
            city.Run();
        Assert.True(city.CountDriving() > 5);

        // The nodes come in pairs in the order of the roads, so the first two are the sides of the
        // first crosswalk.
        static PedestrianNode[] Crosswalks(RoadNetwork network) =>
            [.. network.PedestrianNodes.Where(node => node.Crossroad == network.Crossroads[0].Id)];

        // Leaves out the height, because only the distance on the ground is compared.
        static Vector2 Flat(Vector3 place) => new(place.X, place.Z);
    }

    /// <summary>
    /// A crossroad becomes a custom one with the same ends. Then the way straight on from one of them is drawn by hand, which replaces its
    /// turns, and another road gets a way for only one of its two lanes, which is reported.
    /// </summary>
    [Fact]
    public void Ways_across_a_custom_crossroad_can_be_drawn()
    {
        // The crossroad is turned and away from the origin, so that a mistake between its own
        // coordinates and those of the field can't go unnoticed.
        var segment = new RoadSegmentCreator { LaneCount = 2, Heading = 90, Position = new(5, 0, 5), CrossroadWidth = 20 };
        var field = new RoadField { Segments = [segment] };
        var (before, _) = FieldBuilder.Build(field);
        segment.ConvertToCustom();
        var (network, faults) = FieldBuilder.Build(field);
        // The order of the nodes must be the same too, because the code below uses the index of an
        // end as the index of its node.
        Assert.Equal(before.Nodes.Select(Describe), network.Nodes.Select(Describe));
        Assert.Equal(before.Paths.Count, network.Paths.Count);

        // The positions of ends are relative to the segment, and PlaceOf turns them into places in
        // the field. The ends 0 and 2 are opposite each other.
        var (near, far) = (segment.PlaceOf(segment.Ends[0].Position), segment.PlaceOf(segment.Ends[2].Position));
        // The way between these ends runs along x, so 6 metres in z bend it to the side.
        var bend = (near + far) / 2 + new Vector3(0, 0, 6);
        // The drawn line begins 0.3 metres beside the lane, as by hand, and has to be assigned to
        // that lane all the same.
        foreach (var lane in new[] { 0, 1 })
            Assert.True(field.AddPath([network.Nodes[0].LanePoint(LaneSide.Right, lane) + Vector3.UnitX * 0.3f, bend, far]));
        // A line that begins far from any road's end is refused.
        Assert.False(field.AddPath([new(300, 0, 0), new(300, 0, 10)]));
        (network, faults) = FieldBuilder.Build(FieldText.Read(FieldText.Write(field)));
        RoadChecks.CheckLanes(network, 300);
        var own = network.Paths.Where(path => path.SourceNode == network.Nodes[0].Id && path.SourceSide == LaneSide.Right).ToArray();
        // The right side of the first node is where cars come in. Its two lanes now have just the
        // drawn ways to the opposite road, so the usual turns are gone.
        Assert.Equal([(0, network.Nodes[2].Id), (1, network.Nodes[2].Id)], own.Select(static path => (path.SourceLane, path.TargetNode)));
        Assert.All(own, path => Assert.True(path.Waypoints.Min(point => Vector3.Distance(point.Position, bend)) < 3));

        // This road has two lanes coming in, but only lane 1 gets a way. As soon as a road has
        // ways of its own, the others aren't added for it, so lane 0 leads nowhere and is
        // reported.
        segment.Ends[1].Paths.Add(new() { Waypoints = [default, segment.Ends[3].Position], StartLaneIndex = 1, ConnectedNodeIndex = 3 });
        Assert.Contains(FieldBuilder.Build(field).Faults, static fault => fault.Text == "A lane has no way across the crossroad.");
        // Both drawn ways pass the bend. One call removes one of them, so the first end keeps the
        // other.
        Assert.True(field.RemovePath(bend));
        Assert.Single(segment.Ends[0].Paths);

        // Describes what a conversion must preserve. The heading is brought into the range from 0
        // to 360 first, so that -90 and 270 count as the same.
        static string Describe(TrafficNode node) =>
            $"{node.Position:0.0} {(node.Heading + 360) % 360:0} {node.RightLanes} {node.LeftLanes} {node.HasCrosswalk} {node.LightGroup}";
    }

    /// <summary>
    /// Goes through all kinds of segments, so a new kind must be convertible too, or this test
    /// fails.
    /// </summary>
    [Fact]
    public void All_segments_but_drawn_roads_can_be_converted_and_keep_their_ends()
    {
        foreach (var type in Enum.GetValues<RoadSegmentType>())
        {
            // All kinds get the same settings, and each uses what it needs: the points are for
            // drawn roads, the two ends for custom segments.
            var segment = new RoadSegmentCreator { RoadSegmentType = type, Heading = 30, LaneCount = 2, Points = [default, new(0, 0, 60)],
                Position = new(5, 0, 9), Ends = [new(), new()] };
            // The ends are copied into an array before the conversion, since the segment itself is
            // changed by it.
            var ends = SegmentShapes.EndsOf(segment).ToArray();
            segment.ConvertToCustom();
            // A drawn road keeps its type, while everything else becomes a custom segment.
            Assert.Equal(type == RoadSegmentType.CustomStraightRoad ? type : RoadSegmentType.CustomSegment, segment.RoadSegmentType);
            Assert.All(ends.Zip(SegmentShapes.EndsOf(segment)), static end => Assert.True(Vector3.Distance(end.First, end.Second) < 0.01f));
            // The custom segment here has nothing but two default ends at the same place, so there
            // is nothing to drive on.
            if (type != RoadSegmentType.CustomSegment)
                RoadChecks.CheckLanes(FieldBuilder.Build(new RoadField { Segments = [segment] }).Network, 200);
        }
    }

    /// <summary>A roundabout keeps its ring, without lights. Its roads can then be moved and added, and have their own ways.</summary>
    [Fact]
    public void A_converted_roundabout_stays_one()
    {
        var segment = new RoadSegmentCreator { RoadSegmentType = RoadSegmentType.Roundabout, Heading = 20, Position = new(5, 0, 9) };
        var field = new RoadField { Segments = [segment] };
        var before = Ways(field);
        segment.ConvertToCustom();
        field = FieldText.Read(FieldText.Write(field));
        segment = field.Segments[0];
        Assert.Equal(before, Ways(field));
        Assert.All(FieldBuilder.Build(field).Network.Crossroads, static crossroad => Assert.Empty(crossroad.LightGroups));

        segment.Ends.Add(new SegmentEnd());
        // A new end has no place until PlaceNewEnds has found one for it, so this call has to
        // follow the addition.
        segment.PlaceNewEnds();
        segment.MoveEnd(1, segment.Position + new Vector3(0, 0, 40));
        segment.Ends[0].Paths.Add(new());
        // In the same way, a new way is empty until LeadNewPaths has given it points.
        segment.LeadNewPaths();
        var (network, faults) = FieldBuilder.Build(field);
        // Nothing is connected to the roundabout, so open ends are to be expected, but no other
        // fault is.
        Assert.All(faults, static fault => Assert.Equal("A road ends here.", fault.Text));
        RoadChecks.CheckLanes(network, 300);
        // 10 metres from the middle is within the ring, where no road can begin.
        segment.MoveEnd(1, segment.Position + new Vector3(0, 0, 10));
        Assert.Contains("outside of its ring", segment.FindFault());

        // Describes each path by priority, points and speed limits. The network is built at the
        // call, and only the texts are made when the sequence is read, so a result taken earlier
        // still describes the earlier network.
        static IEnumerable<string> Ways(RoadField field) => FieldBuilder.Build(field).Network.Paths.Select(static path =>
            $"{path.Priority} {string.Join(' ', path.Waypoints.Select(static point => $"{point.Position:0.0} {point.SpeedLimit}"))}");
    }

    /// <summary>New ways across a crossroad lead straight on from each lane, then to the sides. No car comes from the last road.</summary>
    [Fact]
    public void New_ways_across_a_custom_crossroad_have_points()
    {
        var segment = new RoadSegmentCreator { LaneCount = 2 };
        segment.ConvertToCustom();
        // The last road only leads away from the crossroad now. Ways from it are impossible, but
        // ways to it are still allowed.
        segment.Ends[3].LanesIn = 0;
        // The first road gets four ways one after the other, because the choice for a new way
        // depends on those that exist. The last road then gets one that can't be led anywhere.
        foreach (var end in new[] { 0, 0, 0, 0, 3 })
        {
            segment.Ends[end].Paths.Add(new());
            segment.LeadNewPaths();
            Assert.Null(segment.FindFault());
        }
        // The empty way has been removed again, rather than left as a fault.
        Assert.Empty(segment.Ends[3].Paths);
        var (network, faults) = FieldBuilder.Build(new RoadField { Segments = [segment] });
        Assert.All(faults, static fault => Assert.Equal("A road ends here.", fault.Text));
        int[] roads = [.. network.Nodes.Take(4).Select(static node => node.Id)];
        // Each pair is a lane and the index of the road it leads to. First both lanes go straight
        // on to road 2, then lane 0 leads to road 1 and lane 1 to road 3.
        Assert.Equal([(0, 2), (1, 2), (0, 1), (1, 3)], network.Paths
            .Where(path => path.SourceNode == roads[0] && path.SourceSide == LaneSide.Right)
            .Select(path => (path.SourceLane, Array.IndexOf(roads, path.TargetNode))));
    }

    /// <summary>Three drawn roads end around a square. A crossroad joins them where they are nearest to each other.</summary>
    [Fact]
    public void A_crossroad_joins_drawn_roads()
    {
        // Each road has one end 12 metres from the origin. The first and the third end there,
        // while the second begins there and leads away.
        RoadSegmentCreator[] roads =
        [
            new() { RoadSegmentType = RoadSegmentType.CustomStraightRoad, Points = [new(0, 0, -100), new(0, 0, -12)], LaneCount = 2 },
            new() { RoadSegmentType = RoadSegmentType.CustomStraightRoad, Points = [new(12, 0, 0), new(100, 0, 0)], OneWay = true },
            new() { RoadSegmentType = RoadSegmentType.CustomStraightRoad, Points = [new(-100, 0, 0), new(-12, 0, 0)] },
        ];
        var joined = SegmentShapes.CreateIntersection(roads)!;
        // The lanes are seen from the crossroad. Cars only leave by the one-way road, so it has no
        // lane in and one lane out.
        Assert.Equal([(2, 2), (0, 1), (1, 1)], joined.Ends.Select(static end => (end.LanesIn, end.LanesOut)));
        var (network, faults) = FieldBuilder.Build(new RoadField { Segments = [.. roads, joined] });
        Assert.Empty(faults);
        RoadChecks.CheckLanes(network, 200);
        // One of the roads is replaced by a crossroad with a free end.
        RoadSegmentCreator[] others = [roads[0], new() { Position = new(40, 0, 0), LaneCount = 3 }, roads[2]];
        // The replacing crossroad has arms at (28, 0, 0), (52, 0, 0) and (40, 0, ±12). The
        // condition excludes the nearest one at x = 28. Of the others, the one at z = -12 is
        // nearest to the first road, which lies on that side.
        joined = SegmentShapes.CreateIntersection(others, static end => end.X > 30)!;
        Assert.Equal((new Vector3(40, 0, -12), 3), (joined.PlaceOf(joined.Ends[1].Position), joined.Ends[1].LanesIn));
        joined = SegmentShapes.CreateIntersection(others)!;
        (network, faults) = FieldBuilder.Build(new RoadField { Segments = [.. others, joined] });
        // Without the condition, one of the four arms is connected, and the other three are
        // reported.
        Assert.Equal(3, faults.Count);
        Assert.Equal(3, FieldBuilder.FindUnusedEnds(new RoadField { Segments = [.. others, joined] }).Count);
        RoadChecks.CheckLanes(network, 200);
        // One road isn't enough for a crossroad, and neither is the same road given twice.
        Assert.Null(SegmentShapes.CreateIntersection(roads[..1]));
        Assert.Null(SegmentShapes.CreateIntersection([roads[0], roads[0]]));
    }

    /// <summary>A custom crossroad begins exactly where two others end, one of them at an angle.</summary>
    [Fact]
    public void Crossroads_can_touch_each_other()
    {
        // The first point is the edge of the crossroad at the origin, and the last one that of the
        // other crossroad, at x = 60 - 12 = 48. Nothing is connected to the second point.
        var joined = SegmentShapes.FromEnds([new(0, 0, 12), new(20, 0, 40), new(48, 0, 30)]);
        joined.TrafficSpawnTestInfos = [new()];
        var field = new RoadField { Segments = [new(), new() { Position = new(60, 0, 30) }, joined] };
        var (network, faults) = FieldBuilder.Build(field);
        // Each of the two crossroads has three arms left over, and the custom one has a single
        // free end: 3 + 3 + 1 = 7.
        Assert.Equal(7, faults.Count);
        RoadChecks.CheckLanes(network, 300);
        RoadChecks.CheckPavements(network);
        using var city = new DrivenCity(0, 0, usesWorkers: false, network: network);
        city.Run();
        city.World.System<TrafficRoadDebugger>().Spawn(field, network);
        city.Run();
        // The city was made without cars, so this one is the test car of the custom crossroad.
        Assert.Equal(1, city.Cars.Count);
    }

    /// <summary>One test car stands at its place, another one appears later and drives off. Both can be removed.</summary>
    [Fact]
    public void Test_cars_appear_where_they_are_wanted()
    {
        // The first car stands halfway along its path. The second one appears after a delay of two
        // seconds.
        TrafficSpawnTestInfo[] wanted =
            [new() { TrafficNodeIndex = 1, NormalizedPathPosition = 0.5f, IdleCar = true }, new() { SpawnDelay = 2, PathIndexInLane = 1 }];
        var field = new RoadField { Segments = [new() { AddTrafficLights = false, TrafficSpawnTestInfos = [.. wanted] }] };
        var (network, _) = FieldBuilder.Build(field);
        using var city = new DrivenCity(0, 0, usesWorkers: false, network: network);
        var cars = city.World.System<TrafficRoadDebugger>();
        city.Run();
        cars.Spawn(field, network);
        city.Run();
        // Only the car without a delay is there after one frame.
        var standing = Assert.Single(cars.SpawnedCars);
        var place = city.World.Read<LocalTransform>(standing).Position;
        // Half of the path across this crossroad is near its middle, at the origin.
        Assert.InRange(place.Length(), 0, 8);
        // Five seconds are enough for the delay and for the second car to pick up speed.
        for (var time = 0f; time < 5; time += DrivenCity.Step)
            city.Run();
        Assert.Equal(2, cars.SpawnedCars.Count);
        // The positions are compared exactly, because an idle car must not move at all. Cars are
        // listed in the order in which they appeared, so the second one is at index 1.
        Assert.Equal(place, city.World.Read<LocalTransform>(standing).Position);
        Assert.True(city.World.Read<SpeedComponent>(cars.SpawnedCars[1]).Value > 1);
        cars.Clear();
        // Cars aren't gone as soon as Clear returns, so two frames pass before they are counted.
        city.Run();
        city.Run();
        Assert.Equal(0, city.Cars.Count);
    }

    /// <summary>All drivers want to change lanes all the time. Test cars only do if they may.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Test_cars_can_be_kept_in_their_lanes(bool isKept)
    {
        // The restriction is set on the crossroad where the test car appears. The second
        // crossroad, 170 metres away, gives the car a road on which it could change lanes.
        var field = new RoadField { Segments = [new() { LaneCount = 2, AddTrafficLights = false, DisableLaneChanging = isKept,
            TrafficSpawnTestInfos = [new()] }, new() { LaneCount = 2, Position = new(0, 0, 170), AddTrafficLights = false }] };
        var (network, _) = FieldBuilder.Build(field);
        using var city = new DrivenCity(0, 0, usesWorkers: false, network: network);
        // With a chance of 1, a car that stays in its lane does so because of the restriction and
        // not by luck.
        city.World.SetConfig(new TrafficChangeLaneConfig { RandomChangeLaneChance = 1 });
        city.Run();
        var cars = city.World.System<TrafficRoadDebugger>();
        cars.Spawn(field, network);
        var isChanging = false;
        // A change of lanes lasts only for some frames, so each frame of the 30 seconds is looked
        // at and a single sighting is enough.
        for (var time = 0f; time < 30; time += DrivenCity.Step)
        {
            city.Run();
            isChanging |= cars.SpawnedCars.Any(car => city.World.IsOn<TrafficChangingLaneEventTag>(car));
        }
        // The case without the restriction is needed as well: it shows that a change would have
        // been seen if there had been one.
        Assert.Equal(!isKept, isChanging);
    }

    /// <summary>
    /// The grid comes ready-made from RoadGrid.Make, with several squares and numbers of lanes. It
    /// must not cause a single fault, so no road may end in the open.
    /// </summary>
    [Theory]
    [InlineData(3, 2)]
    [InlineData(5, 1)]
    public void All_roads_of_a_grid_are_connected(int count, int lanes)
    {
        var (network, faults) = FieldBuilder.Build(RoadGrid.Make(new RoadGridSettings { SquareCount = count, LaneCount = lanes }));
        Assert.Empty(faults);
        RoadChecks.CheckLanes(network, 300);
        RoadChecks.CheckPavements(network);
    }

    /// <summary>
    /// Invalid segments must neither stop the build nor add anything to the network, and the valid
    /// ones must be built as if they were alone.
    /// </summary>
    [Fact]
    public void Only_invalid_segments_are_reported_and_left_out()
    {
        var field = Town();
        // The number of paths in the valid town is the measure: if part of an invalid segment got
        // into the network, there would be more.
        var whole = FieldBuilder.Build(field).Network.Paths.Count;
        // Six kinds of invalid input: a line without length, a negative number of lanes, a width
        // that isn't a number, an infinite position, far too many entrances, and a custom end with
        // negative lanes. The billion entrances must be refused before anything is made for each
        // of them.
        field.Segments.AddRange([
            new() { Name = "Bend", RoadSegmentType = RoadSegmentType.CustomStraightRoad, Points = [default, default] },
            new() { LaneCount = -1 }, new() { CrossroadWidth = float.NaN }, new() { Position = new(float.PositiveInfinity, 0, 0) },
            new() { RoadSegmentType = RoadSegmentType.Roundabout, Roundabout = new() { EntranceNodeCount = 1_000_000_000 } },
            new() { RoadSegmentType = RoadSegmentType.CustomSegment, Ends = [new() { LanesIn = -3 }, new()] },
        ]);
        var (network, faults) = FieldBuilder.Build(field);
        Assert.Equal(whole, network.Paths.Count);
        // The town has 12 segments, so the invalid ones have the indices 12 to 17. They are
        // reported first and in order, and only these six faults are looked at.
        Assert.Equal(Enumerable.Range(field.Segments.Count - 6, 6), faults.Take(6).Select(static fault => fault.Segment));
        // The message begins with the name of the segment, so that it can be found.
        Assert.StartsWith("Bend needs a line", faults[0].Text);
    }

    /// <summary>
    /// The text is used for comparing fields here: two fields count as equal when they are written
    /// in the same way.
    /// </summary>
    [Fact]
    public void A_field_is_read_back_as_written_and_fifty_steps_can_be_undone()
    {
        var (field, history) = (Town(), new FieldHistory());
        var first = FieldText.Write(field);
        Assert.Equal(first, FieldText.Write(FieldText.Read(first)));
        Assert.Equal(FieldBuilder.Build(field).Network.Paths.Count, FieldBuilder.Build(FieldText.Read(first)).Network.Paths.Count);
        // The state before the first step has to be noted too, or there would be nothing to return
        // to. With the 50 steps, the history then holds 51 states.
        history.Note(field);
        for (var step = 0; step < 50; step++)
        {
            // The first nine segments of the town, its crossroads and the roundabout, are turned
            // in rotation, so each state differs from the one before. The same field object is
            // changed each time, so the history has to keep states that later changes don't reach.
            field.Segments[step % 9].Heading += 10;
            history.Note(field);
        }
        // Each step back returns the field to go on with, and the last of the 50 returns the first
        // state.
        for (var step = 0; step < 50; step++)
            field = history.Go(-1)!;
        Assert.Equal(first, FieldText.Write(field));
        // At the oldest state, a further step back returns null and changes nothing: one step
        // forward still leads to the next state.
        Assert.Null(history.Go(-1));
        Assert.NotEqual(first, FieldText.Write(history.Go(1)!));
    }

    /// <summary>A road gets a point, is continued and cut. One end is dragged, and a new arm is added where there is room.</summary>
    [Fact]
    public void Roads_and_crossroads_can_be_changed_later()
    {
        // With this position and heading, the road runs along x from (10, 0, 0) to (110, 0, 0).
        var road = new RoadSegmentCreator
        {
            RoadSegmentType = RoadSegmentType.CustomStraightRoad, Position = new(10, 0, 0), Heading = 90,
            Points = [default, new(0, 0, 100)],
        };
        // The point lies 7 metres beside the line and is put between the two existing ones. The
        // result is its index.
        Assert.Equal(1, road.AddPoint(new(50, 0, 7)));
        road.Points[1] += new Vector3(30, 0, 0);
        // The new place is nearer to the last end, so the road is continued there.
        road.ContinuePath(new(110, 0, 60));
        Assert.Equal(4, road.Points.Count);
        Near(new(110, 0, 60), road.PlaceOf(road.Points[3]));
        // This place is nearer to the first end, so the point is put in front of all others and
        // the indices of the old ones go up by one.
        road.ContinuePath(new(-20, 0, 0));
        Near(new(-20, 0, 0), road.PlaceOf(road.Points[0]));
        // The road is cut at the nearest place on its line, (110, 0, 20). The short rest beyond it
        // is dropped, and the road now ends there.
        road.CutSegment(new(112, 0, 20));
        Near(new(110, 0, 20), road.PlaceOf(road.Points[^1]));
        // Here the short part is at the beginning, from x = -20 to x = 0, so the road loses its
        // start instead of its end.
        road.CutSegment(new(0, 0, 1));
        Near(new(0, 0, 0), road.PlaceOf(road.Points[0]));
        // Each cut puts one new point in the place of the one it dropped, so the number is still
        // five.
        Assert.Equal(5, road.Points.Count);
        // 5 metres are beyond the reach of 4, so nothing is removed. The next line names the place
        // exactly and succeeds.
        Assert.False(road.RemovePoint(road.PlaceOf(road.Points[2]) + Vector3.UnitX * 5, reach: 4));
        Assert.True(road.RemovePoint(road.PlaceOf(road.Points[2]), reach: 4));
        Assert.Null(road.FindFault());

        var crossing = SegmentShapes.FromEnds([new(0, 0, 20), new(20, 0, 0), new(0, 0, -20)]);
        var middle = crossing.Position;
        crossing.Ends.Add(new SegmentEnd());
        crossing.PlaceNewEnds();
        // The three ends leave room on the side of negative x only, so the new one has to be put
        // there.
        Assert.True(crossing.PlaceOf(crossing.Ends[3].Position).X < middle.X - 10);
        crossing.MoveEnd(3, middle + new Vector3(-30, 0, 30));
        // Headings point outwards and are counted from z towards x: 30 metres back in x and 30
        // ahead in z give -45 degrees.
        Assert.Equal(-45, crossing.Ends[3].Heading, 0.1f);
        RoadChecks.CheckLanes(FieldBuilder.Build(new RoadField { Segments = [road, crossing] }).Network, 300);

        static void Near(Vector3 wanted, Vector3 place) =>
            Assert.True(Vector3.Distance(wanted, place) < 0.01f, $"The place is {place} instead of {wanted}.");
    }

    /// <summary>
    /// The settings of the entrances must reach the nodes of the roads, and every additional lane
    /// must be usable from the ring.
    /// </summary>
    [Fact]
    public void Each_road_of_a_roundabout_has_its_own_number_of_lanes()
    {
        // Only three of the four roads have an entry here, and the fourth gets the usual single
        // lane.
        var ring = new RoundaboutSettings
            { Entrances = [new() { LaneCount = 3 }, new(), new() { LaneCount = 2, Type = EntranceType.OnewayOut }] };
        var (network, _) = FieldBuilder.Build(new RoadField
            { Segments = [new() { RoadSegmentType = RoadSegmentType.Roundabout, Roundabout = ring }] });
        TrafficNode[] roads = [.. network.Nodes.Where(node => node.Crossroad == network.Crossroads[0].Id)];
        // The right lanes lead into the roundabout and the left ones out of it. The third road
        // only leads out, so it has no right lanes.
        Assert.Equal([(3, 3), (1, 1), (0, 2), (1, 1)], roads.Select(static road => (road.RightLanes, road.LeftLanes)));
        RoadChecks.CheckLanes(network, 300);
        // Cars can also get onto the additional lanes.
        Assert.All(Enumerable.Range(0, 3),
            lane => Assert.Contains(network.Paths, path => (path.TargetNode, path.TargetLane) == (roads[0].Id, lane)
                && path.SourceSide == LaneSide.Left && !path.EndsOnOppositeSide));
    }

    /// <summary>
    /// Three roads lie on the same side of a roundabout. One node of the ring, between the last and the first road, is moved. Places are in
    /// hundredths of the circle.
    /// </summary>
    [Theory]
    [InlineData(RoundaboutType.SingleInnerNode, 2, 70)]
    [InlineData(RoundaboutType.DoubleInnerNodes, 5, 95)]
    public void Roads_and_nodes_of_a_roundabout_can_be_moved(RoundaboutType type, int node, int usual)
    {
        // The step of 0.2 puts the three roads at 0, 20 and 40 hundredths. The unusual priority of
        // 3 makes the paths of the entrances recognisable.
        var ring = new RoundaboutSettings { Type = type, EntranceNodeCount = 3, StepOffset = 0.2f, EntrancePathPriority = 3 };
        var field = new RoadField { Segments = [new() { RoadSegmentType = RoadSegmentType.Roundabout, Roundabout = ring }] };
        var before = NodesOf(field);
        Assert.Equal([0, 20, 40], before[..3]);
        // The gap between the last road and the first goes from 40 to 100. A single node lies in
        // its middle, at 70. Of two nodes, the second lies shortly before the first road, at 95.
        Assert.Contains(usual, before[3..]);
        // The entries before the wanted node are only there to give it the right index, and move
        // nothing.
        ring.InnerNodes = [.. Enumerable.Range(0, node + 1).Select(i => new RingNode { AdditiveCircularPosition = i == node ? 0.03f : 0 })];
        // Exactly one place is new, 3 hundredths farther on, so no road and no other node has
        // moved.
        Assert.Equal([usual + 3], NodesOf(FieldText.Read(FieldText.Write(field))).Except(before));

        static int[] NodesOf(RoadField field)
        {
            var (network, _) = FieldBuilder.Build(field);
            RoadChecks.CheckLanes(network, 300);
            // Each of the three roads has one path with the priority given above.
            Assert.Equal(3, network.Paths.Count(static path => path.Priority == 3));
            // The nodes of the roads come first, then one or two nodes of the ring for each road:
            // 3 + 3 = 6 or 3 + 6 = 9. Adding 100 before taking the remainder turns a negative
            // angle such as -5 into 95.
            return [.. network.Nodes.Take(field.Segments[0].Roundabout.Type == RoundaboutType.SingleInnerNode ? 6 : 9)
                .Select(static node => (int)MathF.Round(MathF.Atan2(node.Position.Z, node.Position.X) / MathF.Tau * 100 + 100) % 100)];
        }
    }

    /// <summary>Runs ten minutes in a town of its own.</summary>
    [Fact]
    public void A_hundred_cars_drive_in_a_town_without_jams_and_avoid_the_bus_lane()
    {
        var (network, _) = FieldBuilder.Build(Town());
        var busLanes = network.Paths.FindAll(static path => path.Groups == TrafficGroupType.PublicTransport)
            .Select(static path => path.Length).ToArray();
        // The road with the bus lane has one such lane in each direction.
        Assert.Equal(2, busLanes.Length);
        using var city = new DrivenCity(0, 100, usesWorkers: false, network: network);
        // The limits are out of reach, so that no car is treated as stuck and a real jam shows up
        // in the measured time.
        city.World.SetConfig(new TrafficAntistuckConfig { ObstacleStuckTime = float.MaxValue, LongestWait = float.MaxValue });
        var longest = 0.0;
        // The side street is the only area in the town, so a single one can be asked for.
        var area = city.World.Single<TrafficAreaComponent>();
        var on = city.World.System<TrafficObstacleSystem>().Cars;
        var visitors = new HashSet<Entity>();
        // The gate is the first path that follows the first waiting lane of the area.
        var gate = city.Graph.GetConnectedPaths(area.Waiting[0])[0];
        var driving = new HashSet<Entity>();
        var (parking, left) = (city.World.Query().All<TrafficTag, TrafficParkingComponent>(), new HashSet<Entity>());
        var (moved, wrong, pushing, together) = (0, 0, 0, 0);
        for (var frame = 0; frame < 15_000; frame++)
        {
            city.Run();
            foreach (var rows in city.Cars)
                foreach (var i in rows)
                {
                    // A standing car has a start time above zero. The longest time that any car
                    // has stood is kept, in seconds.
                    if (city.World.TryRead<TrafficStuckInfoComponent>(rows.Entities[i], out var stuck) && stuck.StandsSince > 0)
                        longest = Math.Max(longest, Time.Now - stuck.StandsSince);
                    var path = rows.Read<TrafficPathComponent>()[i];
                    // A car that has turned into the lane needs a moment to leave it.
                    wrong += path.Progress > 60
                        && city.Graph.GetPathData(path.CurrentGlobalPathIndex).TrafficGroup == TrafficGroupType.PublicTransport ? 1 : 0;
                }
            // A car that comes through the gate must not meet one that drives about inside.
            foreach (var car in on.On(gate))
                if (visitors.Add(car.Entity) && driving.Count > 0)
                    pushing++;
            // These are the cars inside that have a driver and aren't just waiting at their
            // places. They are collected after the gate has been checked, so a car at the gate is
            // compared with those that were inside in the frame before. Existence is tested first,
            // before any component of the car is read.
            driving = [.. area.Inside.SelectMany(path => on.On(path).ToArray()).Select(static car => car.Entity)
                .Where(car => city.World.Exists(car) && city.World.IsOn<HasDriverTag>(car)
                    && !(city.World.IsOn<TrafficParkingComponent>(car)
                        && city.World.Read<TrafficParkingComponent>(car).State == ParkingState.WaitingToLeave))];
            var leaving = 0;
            foreach (var rows in parking)
                foreach (var i in rows)
                    if (rows.Read<TrafficParkingComponent>()[i] is { State: ParkingState.DrivingOut } car && IsInside(car.Place))
                    {
                        // The count is for this frame only and gives the largest number at once,
                        // while the set collects all cars over the whole run.
                        leaving++;
                        left.Add(rows.Entities[i]);
                    }
            together = Math.Max(together, leaving);
            // Adds up the driving cars of the last 999 frames. Divided by 1000 below, this is
            // close to their average number, once the traffic has settled.
            moved += frame > 14_000 ? city.CountDriving() : 0;
        }
        // No car may have stood for more than 100 seconds at a time.
        Assert.InRange(longest, 0, 100);
        Assert.InRange(moved / 1000f, 40, 120);
        Assert.Equal(0, wrong);
        // Enough cars must have come through the gate for the check to mean something. A single
        // early one is accepted.
        Assert.True(visitors.Count > 5 && pushing <= 1, $"{visitors.Count} cars were let in, {pushing} of them too early");
        // At least two cars must have left their places, and never two in the same frame, as the
        // area's exit order demands.
        Assert.True(left.Count > 1 && together == 1, $"{left.Count} cars left their places, up to {together} at once");

        // The bent road has parking places too, and those don't count. A place belongs to the area
        // if the lane at its way out is one of the lanes inside.
        bool IsInside(int place) =>
            area.Inside.Contains(city.World.Single<RoadMap>().Distances.LaneUnder(city.Graph.Places[place].WayOut).Lane);
    }

    /// <summary>
    /// Makes a town with crossroads, a roundabout with five arms, a bent road with parking places, and a road with a bus lane.
    /// </summary>
    internal static RoadField Town()
    {
        // Eight crossroads, 110 metres apart, leave the middle free for the roundabout. These nine
        // segments have to come first, because the test for undoing turns them by index. The row
        // at z = 220 has two lanes, to match the road with the bus lane.
        var field = new RoadField();
        for (var x = 0; x < 3; x++)
            for (var z = 0; z < 3; z++)
                if ((x, z) != (1, 1))
                    field.Segments.Add(new RoadSegmentCreator { Position = new Vector3(x * 110, 0, z * 110), LaneCount = z == 2 ? 2 : 1 });
        // Five arms would be 0.2 of the circle apart. The offsets turn the first four to 0, 0.25,
        // 0.5 and 0.75, where they face the neighbouring crossroads. The fifth goes to 0.8 - 0.175
        // = 0.625, diagonally between two of them.
        field.Segments.Add(new RoadSegmentCreator
        {
            Position = new Vector3(110, 0, 110), RoadSegmentType = RoadSegmentType.Roundabout,
            Roundabout = new RoundaboutSettings { EntranceNodeCount = 5, Entrances =
                [new(), new() { Offset = 0.05f }, new() { Offset = 0.1f }, new() { Offset = 0.15f }, new() { Offset = -0.175f }] },
        });
        // This road leads from the fifth arm of the roundabout to the edge of the town.
        var (sin, cos) = MathF.SinCos((0.8f - 0.175f) * MathF.Tau);
        // The direction of the fifth arm is 225 degrees, that is about (-0.71, 0, -0.71), so a
        // change of its offset above must be repeated here.
        var arm = new Vector3(cos, 0, sin);
        // The points are relative to the middle of the roundabout. The last one is (0, 0, -12) in
        // the field, the free arm of the crossroad at the origin.
        field.Segments.Add(new RoadSegmentCreator
        {
            RoadSegmentType = RoadSegmentType.CustomStraightRoad, Position = new Vector3(110, 0, 110),
            Points = [arm * 26, arm * 70, new(-55, 0, -140), new(-110, 0, -180), new(-110, 0, -122)],
            ParkingLines = [new ParkingLineSettings { PlaceCount = 3, Start = 60 }],
        });
        // Fills the gap between two crossroads of the last row. The first lane is for general
        // traffic and the second for public transport only.
        field.Segments.Add(new RoadSegmentCreator
        {
            RoadSegmentType = RoadSegmentType.CustomStraightRoad, LaneCount = 2, Points = [new(12, 0, 220), new(98, 0, 220)],
            LaneGroups = [TrafficGroupType.Road, TrafficGroupType.PublicTransport],
        });
        // This side street has parking places and lets in one car at a time.
        field.Segments.Add(new RoadSegmentCreator
        {
            RoadSegmentType = RoadSegmentType.CustomStraightRoad, OneWay = true,
            QueueCount = 2, HasExitOrder = true, MaxSkipOrderCount = 2, ChanceToSpawn = 0,
            Points = [new(-12, 0, 0), new(-70, 0, 0), new(-70, 0, 110), new(-12, 0, 110)],
            ParkingLines = [new ParkingLineSettings { PlaceCount = 6, Start = 70 }],
        });
        return field;
    }

    /// <summary>
    /// Returns one end of the segment's axis. The segment's position isn't added, so this is a
    /// place in the field only for segments at the origin.
    /// </summary>
    static Vector3 SegmentTip(RoadSegmentCreator segment, bool isLast)
    {
        var points = Line(segment);
        return isLast ? points[^1] : points[0];
    }

    /// <summary>
    /// Returns the direction in which the road leaves the segment at one end. The height is taken
    /// out after the length has been set to 1, so on a slope the result is slightly shorter.
    /// </summary>
    static Vector3 OutOf(RoadSegmentCreator segment, bool isLast)
    {
        var points = Line(segment);
        return Vector3.Normalize(isLast ? points[^1] - points[^2] : points[0] - points[1]) * new Vector3(1, 0, 1);
    }

    /// <summary>
    /// Returns the axis of a road, turned by its heading. For drawn roads it consists of their own
    /// points, and for the other kinds it reaches 20 metres from the middle, so it only fits the
    /// width of 20 that the calling test sets.
    /// </summary>
    static Vector3[] Line(RoadSegmentCreator segment)
    {
        Vector3[] local = segment.RoadSegmentType switch
        {
            RoadSegmentType.CustomStraightRoad => [.. segment.Points],
            RoadSegmentType.TurnRoad or RoadSegmentType.OneWayTurn => [new(0, 0, -20), default, new(-20, 0, 0)],
            _ => [new(0, 0, -20), new(0, 0, 20)],
        };
        return [.. local.Select(point => Vector3.Transform(point, Core.Angles.ToRotation(new Vector3(0, segment.Heading, 0))))];
    }
}
