using System.Numerics;
using CitySim.Roads;
using CitySim.Roads.Records;
using CitySim.Core;
using CitySim.Crowd;
using CitySim.Traffic;
using CitySim.Traffic.Areas;
using CitySim.Traffic.Avoidance;
using CitySim.Traffic.Parking;
using CitySim.Workshop;
using CitySim.Workshop.Grounds;
using Engine;
using Engine.Drawing;
using Engine.Entities;

namespace CityTests;

public class WorkshopTests
{
    /// <summary>Each kind of segment, with several numbers of lanes.</summary>
    public static TheoryData<RoadSegmentType, int, int> Segments
    {
        get
        {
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
        var segment = new RoadSegmentCreator
        {
            RoadSegmentType = type, LaneCount = lanes, SubLaneCount = subLanes, Heading = 30, UTurns = lanes == 2, CrossroadWidth = 20,
            SubTrafficNodeDistanceFromCenter = 22, DividerWidth = lanes == 3 ? 2 : 0, Corners = (CornerType)(lanes % 2),
            Points = [new(-30, 0, -20), new(0, 1, 0), new(30, 0, -20)],
        };
        segment.Roundabout.InnerLaneCount = Math.Min(lanes, 2);
        var field = new RoadField { Segments = [segment] };
        Vector3[] ends = segment.IsRoad ? [SegmentTip(segment, false), SegmentTip(segment, true)] : [];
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
        var usual = FieldBuilder.Build(new RoadField { Segments = [segment] }).Network;
        (segment.CustomCrossWalksData, segment.CrosswalkNodeWidth, segment.PedestrianRouteWidth) = ([true, false], 3, 0.8f);
        segment.CustomCrossWalkOffset = new(2, 0, -1);
        segment.LightObjectDatas = [new() { TrafficLightOffset = new(0, 1, 0), AngleOffsets = new(30, 0), PedestrianAngleOffset = 10 },
            new() { Enabled = false }];
        if (type == RoadSegmentType.Roundabout)
            segment.Roundabout.Entrances = [new(), new(), new() { AdditiveOffset = 8, AdditiveRotation = 20, DividerWidth = 3 }];
        var network = FieldBuilder.Build(FieldText.Read(FieldText.Write(new RoadField { Segments = [segment] }))).Network;
        RoadChecks.CheckLanes(network, 300);
        RoadChecks.CheckPavements(network);

        var (before, after) = (Crosswalks(usual), Crosswalks(network));
        Assert.Equal((8, 6), (before.Length, after.Length));
        Assert.All(after, static node => Assert.Equal(3, node.Width));
        Assert.Contains(network.PedestrianNodes, static node => node is { Crossroad: 0, Width: 0.8f });
        // The first crosswalk is longer by a metre on each side, and a metre nearer to the middle.
        Assert.Equal(Vector3.Distance(before[0].Position, before[1].Position) + 2,
            Vector3.Distance(after[0].Position, after[1].Position), 0.01f);
        Assert.Equal(Flat(before[0].Position + before[1].Position).Length() / 2 - 1,
            Flat(after[0].Position + after[1].Position).Length() / 2, 0.01f);

        var (old, lights) = (usual.Crossroads[0].LightGroups, network.Crossroads[0].LightGroups);
        Assert.Equal([2, 2], old.Select(static group => group.Heads.Count));
        Assert.Equal([2, 1], lights.Select(static group => group.Heads.Count));
        Assert.Equal(old[0].Heads[0].Position + Vector3.UnitY, lights[0].Heads[0].Position);
        Assert.Equal(old[0].Heads[0].Heading + 30, lights[0].Heads[0].Heading, 0.01f);
        Assert.Equal(old[1].WalkerHeads[0].Heading + 10, lights[1].WalkerHeads[0].Heading, 0.01f);
        if (type == RoadSegmentType.Roundabout)
            Assert.Equal((34, 3), ((int)MathF.Round(network.Nodes[2].Position.Length()), network.Nodes[2].DividerWidth));
        using var city = new DrivenCity(0, 20, usesWorkers: false, network: network);
        for (var frame = 0; frame < 3000; frame++)
            city.Run();
        Assert.True(city.CountDriving() > 5);

        static PedestrianNode[] Crosswalks(RoadNetwork network) =>
            [.. network.PedestrianNodes.Where(node => node.Crossroad == network.Crossroads[0].Id)];

        static Vector2 Flat(Vector3 place) => new(place.X, place.Z);
    }

    /// <summary>Where a road ends, people cross before the place where cars turn round, and wait for a gap.</summary>
    [Fact]
    public void People_cross_at_the_end_of_a_road_before_cars_turn_round()
    {
        var (network, _) = FieldBuilder.Build(new RoadField { Segments =
            [new() { RoadSegmentType = RoadSegmentType.CustomStraightRoad, LaneCount = 2, Points = [default, new(0, 0, 100)] }] });
        foreach (var end in network.PedestrianNodes.Where(static node => node.Crossroad > 0).ToLookup(static node => node.TrafficNode))
        {
            var turns = network.Paths.Where(path => path.IsTurn && path.SourceNode == end.Key).SelectMany(static path => path.Waypoints);
            var (a, b) = (end.First().Position, end.Last().Position);
            Assert.Contains(end.Last().Id, end.First().Connections);
            Assert.All(turns, point => Assert.True(MathF.Abs(point.Position.Z - a.Z) > 1.9f && MathF.Abs(a.Z - b.Z) < 0.01f,
                $"Cars turn at {point.Position}, people cross at {a}."));
        }
        RoadChecks.CheckPavements(network);
        using var city = new DrivenCity(0, 6, usesWorkers: false, network: network);
        city.AddPeople(20, talking: 0);
        var people = city.World.Query().All<StateComponent>();
        var isCrossed = false;
        for (var frame = 0; frame < 6000 && !isCrossed; frame++)
        {
            city.Run();
            foreach (var rows in people)
                foreach (var i in rows)
                    isCrossed |= rows.Read<StateComponent>()[i].ActionState == ActionState.CrossingTheRoad;
        }
        Assert.True(isCrossed);
    }

    /// <summary>
    /// A crossroad becomes a custom one with the same ends. Then the way straight on from one of them is drawn by hand, which replaces its
    /// turns, and another road gets a way for only one of its two lanes, which is reported.
    /// </summary>
    [Fact]
    public void Ways_across_a_custom_crossroad_can_be_drawn()
    {
        var segment = new RoadSegmentCreator { LaneCount = 2, Heading = 90, Position = new(5, 0, 5), CrossroadWidth = 20 };
        var field = new RoadField { Segments = [segment] };
        var (before, _) = FieldBuilder.Build(field);
        segment.ConvertToCustom();
        var (network, faults) = FieldBuilder.Build(field);
        Assert.Equal(before.Nodes.Select(Describe), network.Nodes.Select(Describe));
        Assert.Equal(before.Paths.Count, network.Paths.Count);

        var (near, far) = (segment.PlaceOf(segment.Ends[0].Position), segment.PlaceOf(segment.Ends[2].Position));
        var bend = (near + far) / 2 + new Vector3(0, 0, 6);
        foreach (var lane in new[] { 0, 1 })
            Assert.True(field.AddPath([network.Nodes[0].LanePoint(LaneSide.Right, lane) + Vector3.UnitX * 0.3f, bend, far]));
        Assert.False(field.AddPath([new(300, 0, 0), new(300, 0, 10)]));
        (network, faults) = FieldBuilder.Build(FieldText.Read(FieldText.Write(field)));
        RoadChecks.CheckLanes(network, 300);
        var own = network.Paths.Where(path => path.SourceNode == network.Nodes[0].Id && path.SourceSide == LaneSide.Right).ToArray();
        Assert.Equal([(0, network.Nodes[2].Id), (1, network.Nodes[2].Id)], own.Select(static path => (path.SourceLane, path.TargetNode)));
        Assert.All(own, path => Assert.True(path.Waypoints.Min(point => Vector3.Distance(point.Position, bend)) < 3));

        segment.Ends[1].Paths.Add(new() { Waypoints = [default, segment.Ends[3].Position], StartLaneIndex = 1, ConnectedNodeIndex = 3 });
        Assert.Contains(FieldBuilder.Build(field).Faults, static fault => fault.Text == "A lane has no way across the crossroad.");
        Assert.True(field.RemovePath(bend));
        Assert.Single(segment.Ends[0].Paths);

        static string Describe(TrafficNode node) =>
            $"{node.Position:0.0} {(node.Heading + 360) % 360:0} {node.RightLanes} {node.LeftLanes} {node.HasCrosswalk} {node.LightGroup}";
    }

    [Fact]
    public void All_segments_but_drawn_roads_can_be_converted_and_keep_their_ends()
    {
        foreach (var type in Enum.GetValues<RoadSegmentType>())
        {
            var segment = new RoadSegmentCreator { RoadSegmentType = type, Heading = 30, LaneCount = 2, Points = [default, new(0, 0, 60)],
                Position = new(5, 0, 9), Ends = [new(), new()] };
            var ends = SegmentShapes.EndsOf(segment).ToArray();
            segment.ConvertToCustom();
            Assert.Equal(type == RoadSegmentType.CustomStraightRoad ? type : RoadSegmentType.CustomSegment, segment.RoadSegmentType);
            Assert.All(ends.Zip(SegmentShapes.EndsOf(segment)), static end => Assert.True(Vector3.Distance(end.First, end.Second) < 0.01f));
            if (type != RoadSegmentType.CustomSegment)
                RoadChecks.CheckLanes(FieldBuilder.Build(new RoadField { Segments = [segment] }).Network, 200);
        }
    }

    /// <summary>Three drawn roads end around a square. A crossroad joins them where they are nearest to each other.</summary>
    [Fact]
    public void A_crossroad_joins_drawn_roads()
    {
        RoadSegmentCreator[] roads =
        [
            new() { RoadSegmentType = RoadSegmentType.CustomStraightRoad, Points = [new(0, 0, -100), new(0, 0, -12)], LaneCount = 2 },
            new() { RoadSegmentType = RoadSegmentType.CustomStraightRoad, Points = [new(12, 0, 0), new(100, 0, 0)], OneWay = true },
            new() { RoadSegmentType = RoadSegmentType.CustomStraightRoad, Points = [new(-100, 0, 0), new(-12, 0, 0)] },
        ];
        var joined = SegmentShapes.CreateIntersection(roads)!;
        Assert.Equal([(2, 2), (0, 1), (1, 1)], joined.Ends.Select(static end => (end.LanesIn, end.LanesOut)));
        var (network, faults) = FieldBuilder.Build(new RoadField { Segments = [.. roads, joined] });
        Assert.Empty(faults);
        RoadChecks.CheckLanes(network, 200);
        Assert.Null(SegmentShapes.CreateIntersection(roads[..1]));
        Assert.Null(SegmentShapes.CreateIntersection([roads[0], roads[0]]));
    }

    /// <summary>One test car stands at its place, another one appears later and drives off. Both can be removed.</summary>
    [Fact]
    public void Test_cars_appear_where_they_are_wanted()
    {
        TrafficSpawnTestInfo[] wanted =
            [new() { TrafficNodeIndex = 1, NormalizedPathPosition = 0.5f, IdleCar = true }, new() { SpawnDelay = 2, PathIndexInLane = 1 }];
        var field = new RoadField { Segments = [new() { AddTrafficLights = false, TrafficSpawnTestInfos = [.. wanted] }] };
        var (network, _) = FieldBuilder.Build(field);
        using var city = new DrivenCity(0, 0, usesWorkers: false, network: network);
        var cars = city.World.System<TrafficRoadDebugger>();
        city.Run();
        cars.Spawn(field, network);
        city.Run();
        var standing = Assert.Single(cars.SpawnedCars);
        var place = city.World.Read<LocalTransform>(standing).Position;
        Assert.InRange(place.Length(), 0, 8);
        for (var time = 0f; time < 5; time += DrivenCity.Step)
            city.Run();
        Assert.Equal(2, cars.SpawnedCars.Count);
        Assert.Equal(place, city.World.Read<LocalTransform>(standing).Position);
        Assert.True(city.World.Read<SpeedComponent>(cars.SpawnedCars[1]).Value > 1);
        cars.Clear();
        city.Run();
        city.Run();
        Assert.Equal(0, city.Cars.Count);
    }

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

    [Fact]
    public void Only_invalid_segments_are_reported_and_left_out()
    {
        var field = Town();
        var whole = FieldBuilder.Build(field).Network.Paths.Count;
        field.Segments.AddRange([
            new() { Name = "Bend", RoadSegmentType = RoadSegmentType.CustomStraightRoad, Points = [default, default] },
            new() { LaneCount = -1 }, new() { CrossroadWidth = float.NaN }, new() { Position = new(float.PositiveInfinity, 0, 0) },
            new() { RoadSegmentType = RoadSegmentType.Roundabout, Roundabout = new() { EntranceNodeCount = 1_000_000_000 } },
            new() { RoadSegmentType = RoadSegmentType.CustomSegment, Ends = [new() { LanesIn = -3 }, new()] },
        ]);
        var (network, faults) = FieldBuilder.Build(field);
        Assert.Equal(whole, network.Paths.Count);
        Assert.Equal(Enumerable.Range(field.Segments.Count - 6, 6), faults.Take(6).Select(static fault => fault.Segment));
        Assert.StartsWith("Bend needs a line", faults[0].Text);
    }

    [Fact]
    public void A_field_is_read_back_as_written_and_fifty_steps_can_be_undone()
    {
        var (field, history) = (Town(), new FieldHistory());
        var first = FieldText.Write(field);
        Assert.Equal(first, FieldText.Write(FieldText.Read(first)));
        Assert.Equal(FieldBuilder.Build(field).Network.Paths.Count, FieldBuilder.Build(FieldText.Read(first)).Network.Paths.Count);
        history.Note(field);
        for (var step = 0; step < 50; step++)
        {
            field.Segments[step % 9].Heading += 10;
            history.Note(field);
        }
        for (var step = 0; step < 50; step++)
            field = history.Go(-1)!;
        Assert.Equal(first, FieldText.Write(field));
        Assert.Null(history.Go(-1));
        Assert.NotEqual(first, FieldText.Write(history.Go(1)!));
    }

    /// <summary>A road gets a point, is continued and cut. One end is dragged, and a new arm is added where there is room.</summary>
    [Fact]
    public void Roads_and_crossroads_can_be_changed_later()
    {
        var road = new RoadSegmentCreator
        {
            RoadSegmentType = RoadSegmentType.CustomStraightRoad, Position = new(10, 0, 0), Heading = 90,
            Points = [default, new(0, 0, 100)],
        };
        Assert.Equal(1, road.AddPoint(new(50, 0, 7)));
        road.Points[1] += new Vector3(30, 0, 0);
        road.ContinuePath(new(110, 0, 60));
        Assert.Equal(4, road.Points.Count);
        Near(new(110, 0, 60), road.PlaceOf(road.Points[3]));
        road.ContinuePath(new(-20, 0, 0));
        Near(new(-20, 0, 0), road.PlaceOf(road.Points[0]));
        road.CutSegment(new(112, 0, 20));
        Near(new(110, 0, 20), road.PlaceOf(road.Points[^1]));
        road.CutSegment(new(0, 0, 1));
        Near(new(0, 0, 0), road.PlaceOf(road.Points[0]));
        Assert.Equal(5, road.Points.Count);
        Assert.False(road.RemovePoint(road.PlaceOf(road.Points[2]) + Vector3.UnitX * 5, reach: 4));
        Assert.True(road.RemovePoint(road.PlaceOf(road.Points[2]), reach: 4));
        Assert.Null(road.FindFault());

        var crossing = SegmentShapes.FromEnds([new(0, 0, 20), new(20, 0, 0), new(0, 0, -20)]);
        var middle = crossing.Position;
        crossing.Ends.Add(new SegmentEnd());
        crossing.PlaceNewEnds();
        Assert.True(crossing.PlaceOf(crossing.Ends[3].Position).X < middle.X - 10);
        crossing.MoveEnd(3, middle + new Vector3(-30, 0, 30));
        Assert.Equal(-45, crossing.Ends[3].Heading, 0.1f);
        RoadChecks.CheckLanes(FieldBuilder.Build(new RoadField { Segments = [road, crossing] }).Network, 300);

        static void Near(Vector3 wanted, Vector3 place) =>
            Assert.True(Vector3.Distance(wanted, place) < 0.01f, $"The place is {place} instead of {wanted}.");
    }

    /// <summary>
    /// A row of parking places that has a name is stored with the field as a preset. Other rows can take over its settings, but stay where
    /// they are.
    /// </summary>
    [Fact]
    public void A_row_of_places_becomes_a_preset()
    {
        var own = new ParkingLineSettings { Name = "Lorries", PlaceCount = 3, PlaceSize = new(3.5f, 12), Start = 40 };
        var field = new RoadField();
        field.Keep(new ParkingLineSettings());
        Assert.Empty(field.ParkingPresets);
        field.Keep(own);
        own.PlaceCount = 5;
        field.Keep(own);
        field.Keep(new ParkingLineSettings { Name = "Bicycles", PlaceSize = new(1.2f, 2) });
        field = FieldText.Read(FieldText.Write(field));
        var line = new ParkingLineSettings { Start = 25, IsOnOtherSide = true };
        field.TakeNextPreset(line);
        Assert.Equal(("Lorries", 5, 12, 25, true), (line.Name, line.PlaceCount, line.PlaceSize.Y, line.Start, line.IsOnOtherSide));
        field.TakeNextPreset(line);
        Assert.Equal("Bicycles", line.Name);
    }

    /// <summary>
    /// A footpath leads from a corner into the middle of a pavement, by a long detour. A path without a connection is reported.
    /// </summary>
    [Fact]
    public void People_walk_on_a_footpath()
    {
        var field = new RoadField { Segments = [new RoadSegmentCreator(), new RoadSegmentCreator { Position = new(0, 0, 100) }] };
        var corner = FieldBuilder.Build(field).Network.PedestrianNodes
            .First(static node => node.Type == PedestrianNodeType.Default && node.Position.Z < 20);
        field.Footpaths.Add(new Footpath { Points = [corner.Position + new Vector3(1, 0, 1), new(40, 0.15f, 50), new(5, 0.15f, 50)] });
        field.Footpaths.Add(new Footpath { Points = [new(200, 0, 200), new(220, 0, 200)] });
        field = FieldText.Read(FieldText.Write(field));
        var (network, faults) = FieldBuilder.Build(field);
        Assert.Equal(2, faults.Count(static fault => fault.Text == "A footpath ends here."));
        field.Footpaths.RemoveAt(1);
        network = FieldBuilder.Build(field).Network;
        RoadChecks.CheckPavements(network);
        using var city = new DrivenCity(0, 0, usesWorkers: false, network: network);
        city.AddPeople(40, talking: 0);
        var people = city.World.Query().All<StateComponent, LocalTransform>();
        var isWalked = false;
        for (var frame = 0; frame < 9000 && !isWalked; frame++)
        {
            city.Run();
            foreach (var rows in people)
                foreach (var i in rows)
                    isWalked |= Vector3.Distance(rows.Read<LocalTransform>()[i].Position, new(32, 0.15f, 50)) < 4;
        }
        Assert.True(isWalked);
    }

    /// <summary>Cars can get into and out of parking places in every arrangement, also at a roundabout with one-way roads.</summary>
    [Theory]
    [InlineData(ParkingPreset.AlongKerb, RoundaboutType.SingleInnerNode, false)]
    [InlineData(ParkingPreset.AlongKerb, RoundaboutType.SingleInnerNode, true)]
    [InlineData(ParkingPreset.Slanted, RoundaboutType.DoubleInnerNodes, false)]
    [InlineData(ParkingPreset.Across, RoundaboutType.DoubleInnerNodes, false)]
    public void Cars_can_use_every_arrangement_of_parking_places(ParkingPreset preset, RoundaboutType ring, bool haveShapedWays)
    {
        var field = new RoadField
        {
            Segments =
            [
                new() { RoadSegmentType = RoadSegmentType.Roundabout, Roundabout = new() { Type = ring } },
                new() { Position = new(0, 0, 160), LightLocation = LightLocation.RightLeft },
                new()
                {
                    RoadSegmentType = RoadSegmentType.CustomStraightRoad, Points = [new(0, 0, 26), new(0, 0, 148)],
                    ParkingLines = [new() { PlaceCount = 6, Start = 25, Weight = 3, Preset = preset }],
                },
            ],
        };
        Assert.Equal(preset, field.Segments[2].ParkingLines[0].Preset);
        if (haveShapedWays)
            field.Segments[2].ShapeWays(field.Segments[2].ParkingLines[0]);
        var (network, _) = FieldBuilder.Build(field);
        RoadChecks.CheckLanes(network, 300);
        Assert.All(network.Crossroads.SelectMany(static crossroad => crossroad.LightGroups),
            static group => Assert.Equal(4, group.Heads.Count));
        AssertCarsPark(network);
    }

    /// <summary>
    /// A car park lies between two roads, or beside one. The ways in and out are shaped by points, and each place can be used.
    /// </summary>
    [Theory]
    [InlineData(ParkingConnectionSourceType.Node)]
    [InlineData(ParkingConnectionSourceType.SingleNode)]
    public void Cars_can_use_a_car_park_within_a_crossroad(ParkingConnectionSourceType source)
    {
        var lot = SegmentShapes.FromEnds([new(0, 0, -40), new(0, 0, 40)]);
        lot.LineDatas.Add(new ParkingLineData
        {
            ParkingConnectionSourceType = source, LineStartPointLocal = new(20, 0, -12), LineDirection = 0, NodeDirection = 90, Weight = 3,
            EnterPath = [new(2, 0, -30), new(9, 0, -24)], NodeCloneCount = 2,
            ExitPath = source == ParkingConnectionSourceType.Node ? [new(34, 0, 32), new(4, 0, 36)]
                : [new(34, 0, -34), new(4, 0, -36)], NodeSkipLastCount = 2,
        });
        var field = new RoadField { Segments = [lot, new() { Position = new(0, 0, 150) }, new() { Position = new(0, 0, -150) }] };
        var (network, _) = FieldBuilder.Build(FieldText.Read(FieldText.Write(field)));
        Assert.Equal(4, network.Nodes.Count(static node => node.Type == TrafficNodeType.Parking));
        RoadChecks.CheckLanes(network, 300);
        AssertCarsPark(network);
    }

    static void AssertCarsPark(RoadNetwork network)
    {
        using var city = new DrivenCity(0, 25, usesWorkers: false, network: network);
        var parking = city.World.Query().All<TrafficTag, TrafficParkingComponent>();
        var (came, left) = (new HashSet<Entity>(), new HashSet<Entity>());
        for (var frame = 0; frame < 15_000 && left.Count < 3; frame++)
        {
            city.Run();
            foreach (var rows in parking)
                foreach (var i in rows)
                    if (rows.Read<TrafficParkingComponent>()[i].State != ParkingState.DrivingOut)
                        came.Add(rows.Entities[i]);
                    else if (came.Contains(rows.Entities[i]))
                        left.Add(rows.Entities[i]);
        }
        Assert.True(left.Count >= 3, $"{came.Count} cars came, {left.Count} left again");
    }

    /// <summary>
    /// The crossroad's lights wait for vehicles. People get green while no vehicle comes, and together with the cars of their direction.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(12)]
    public void People_cross_at_lights_that_wait_for_vehicles(int cars)
    {
        var (network, _) = FieldBuilder.Build(new RoadField { Segments = [new RoadSegmentCreator { TriggerDistance = 30 }] });
        using var city = new DrivenCity(0, cars, usesWorkers: false, network: network);
        city.AddPeople(30, talking: 0);
        var people = city.World.Query().All<StateComponent>();
        var crossed = new HashSet<Entity>();
        for (var frame = 0; frame < 7500 && crossed.Count < 15; frame++)
        {
            city.Run();
            foreach (var rows in people)
                foreach (var i in rows)
                    if (rows.Read<StateComponent>()[i].ActionState == ActionState.CrossingTheRoad)
                        crossed.Add(rows.Entities[i]);
        }
        Assert.True(crossed.Count >= 15, $"Only {crossed.Count} of 30 people have crossed a road.");
    }

    [Theory]
    [InlineData(0)]
    [InlineData(10)]
    [InlineData(-10)]
    [InlineData(1000)]
    public void A_shifted_cycle_of_lights_shows_the_same_states_later(float shift)
    {
        var cycle = LightTimes.Cycle(1, 3);
        var (before, after) = (new LightCycle([.. cycle]), new LightCycle([.. LightTimes.Shift(cycle, shift)]));
        for (var time = 0.5; time < 70; time++)
            Assert.Equal(before.StateAt(time + 6600 - shift), after.StateAt(time));
    }

    /// <summary>The lights on the road are red for 15 s, green for 10 s and yellow for 3 s.</summary>
    [Theory]
    [InlineData(0, 10, "Red 15, Green 10, Red 3")]
    [InlineData(5, 10, "Green 2, Red 18, Green 8")]
    [InlineData(-5, 4, "Red 10, Green 4, Red 14")]
    [InlineData(-20, 10, "Green 5, Red 18, Green 5")]
    [InlineData(300, 2, "Red 7, Green 2, Red 19")]
    [InlineData(0, 100, "Green 15, Green 13")]
    public void A_turn_arrow_has_its_own_times_in_the_cycle_of_its_road(float later, float duration, string expected)
    {
        var arrow = LightTimes.Arrow([new(LightState.Red, 15), new(LightState.Green, 10), new(LightState.Yellow, 3)], later, duration);
        Assert.Equal(expected, string.Join(", ", arrow.Select(static phase => $"{phase.State} {phase.Duration}")));
    }

    /// <summary>The arrows are green in the second half of the roads' green, and the inner lanes only lead to the left.</summary>
    [Fact]
    public void Cars_turn_left_when_their_arrow_is_green()
    {
        var (network, _) = FieldBuilder.Build(new RoadField
            { Segments = [new RoadSegmentCreator { LaneCount = 2, LeftArrows = true, ArrowShift = 9, ArrowDuration = 9 }] });
        RoadChecks.CheckLanes(network, 300);
        int[] arrows = [.. network.Paths.Index().Where(static path => path.Item.LightGroup >= 0).Select(static path => path.Index)];
        Assert.Equal(4, arrows.Length);
        using var city = new DrivenCity(0, 25, usesWorkers: false, network: network);
        var (turning, on) = (new HashSet<Entity>(), city.World.System<TrafficObstacleSystem>().Cars);
        for (var frame = 0; frame < 7500 && turning.Count < 6; frame++)
        {
            city.Run();
            foreach (var arrow in arrows)
                foreach (var car in on.On(arrow))
                    if (turning.Add(car.Entity))
                        Assert.Equal(LightState.Green, city.Graph.LightOf(arrow));
        }
        Assert.True(turning.Count >= 6, $"Only {turning.Count} cars have turned left.");
    }

    [Fact]
    public void Each_road_of_a_roundabout_has_its_own_number_of_lanes()
    {
        var ring = new RoundaboutSettings
            { Entrances = [new() { LaneCount = 3 }, new(), new() { LaneCount = 2, Type = EntranceType.OnewayOut }] };
        var (network, _) = FieldBuilder.Build(new RoadField
            { Segments = [new() { RoadSegmentType = RoadSegmentType.Roundabout, Roundabout = ring }] });
        TrafficNode[] roads = [.. network.Nodes.Where(node => node.Crossroad == network.Crossroads[0].Id)];
        Assert.Equal([(3, 3), (1, 1), (0, 2), (1, 1)], roads.Select(static road => (road.RightLanes, road.LeftLanes)));
        RoadChecks.CheckLanes(network, 300);
        // Cars can also get onto the additional lanes.
        Assert.All(Enumerable.Range(0, 3),
            lane => Assert.Contains(network.Paths, path => (path.TargetNode, path.TargetLane) == (roads[0].Id, lane)
                && path.SourceSide == LaneSide.Left && !path.EndsOnOppositeSide));
    }

    /// <summary>
    /// In one talk area three groups stay for ever, in the other one three groups leave after five seconds. There are no other people.
    /// </summary>
    [Fact]
    public void Talk_areas_keep_their_groups_for_the_configured_time()
    {
        var (network, _) = FieldBuilder.Build(new RoadField { Segments = [new RoadSegmentCreator()] });
        foreach (var (x, time) in new[] { (60, float.PositiveInfinity), (-60, 5) })
        {
            var area = new PedestrianNode(network.NewId(), new Vector3(x, 0, 60), PedestrianNodeType.TalkArea, Width: 10)
                { StayTime = new(time, time), Groups = (3, 3) };
            var next = network.PedestrianNodes[0];
            area.Connections.Add(next.Id);
            next.Connections.Add(area.Id);
            network.PedestrianNodes.Add(area);
        }
        using var city = new DrivenCity(0, 0, usesWorkers: false, network: network);
        city.AddPeople(0, talking: 0);
        var people = city.World.Query().All<StateComponent, LocalTransform>();
        city.Run(5);
        var (forever, soon) = Count();
        Assert.InRange(forever, 6, 15);
        Assert.InRange(soon, 6, 15);
        city.Run(300);
        Assert.Equal((forever, 0), Count());

        (int Forever, int Soon) Count()
        {
            var (right, left) = (0, 0);
            foreach (var rows in people)
                foreach (var i in rows)
                    if (rows.Read<StateComponent>()[i].ActionState == ActionState.Talking)
                        if (rows.Read<LocalTransform>()[i].Position.X > 0)
                            right++;
                        else
                            left++;
            return (right, left);
        }
    }

    /// <summary>
    /// One place attracts everybody. People count as arrived at a greater distance than elsewhere, and stay for three minutes.
    /// </summary>
    [Fact]
    public void A_places_own_arrival_distance_and_stay_time_apply()
    {
        var (network, _) = FieldBuilder.Build(new RoadField { Segments = [new RoadSegmentCreator()] });
        var corner = network.PedestrianNodes[0];
        var place = new PedestrianNode(network.NewId(), corner.Position + new Vector3(12, 0, 12),
            PedestrianNodeType.Idle, Width: 0, Capacity: 1, Weight: 1e6f)
            { StayTime = new(180, 180), AchieveDistance = 4 };
        place.Connections.Add(corner.Id);
        corner.Connections.Add(place.Id);
        network.PedestrianNodes.Add(place);
        using var city = new DrivenCity(0, 0, usesWorkers: false, network: network);
        city.AddPeople(15, talking: 0);
        city.World.SetConfig(city.World.Config<PedestrianSpawnerConfig>() with { WindowShare = 0 });
        var people = city.World.Query().All<StateComponent, LocalTransform>();
        (float Away, double Left)? found = null;
        for (var frame = 0; frame < 7500 && found == null; frame++)
        {
            city.Run();
            foreach (var rows in people)
                foreach (var i in rows)
                    if (rows.Read<StateComponent>()[i] is { ActionState: ActionState.Idle } state)
                        found = (Vector3.Distance(rows.Read<LocalTransform>()[i].Position, place.Position), state.Until - Time.Now);
        }
        Assert.NotNull(found);
        Assert.InRange(found.Value.Away, 3, 4.1f);
        Assert.InRange(found.Value.Left, 178, 180);
    }

    /// <summary>The camera sees the whole place, and half of the people have left.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void People_appear_in_view_only_where_it_is_allowed(bool may)
    {
        var (network, _) = FieldBuilder.Build(new RoadField { Segments = [new RoadSegmentCreator()] });
        for (var i = 0; i < network.PedestrianNodes.Count; i++)
        {
            var old = network.PedestrianNodes[i];
            network.PedestrianNodes[i] = old with { CanSpawnInView = may };
        }
        using var city = new DrivenCity(0, 0, usesWorkers: false, network: network);
        Graphics.DrawWith(new NullDrawer());
        var camera = new SceneObject("camera") { Tag = "MainCamera" }.Add<Camera>();
        GameLoop.Current.Render += Graphics.DrawFrame;
        camera.Transform.SetPose(new Vector3(0, 100, 0), Core.Angles.ToRotation(new Vector3(90, 0, 0)));
        city.AddPeople(10, talking: 0);
        var people = city.World.Query().All<StateComponent>();
        city.Run(2);
        city.World.System<PedestrianSpawnerSystem>().SendAway(new(0, 0, 1000), 1000);
        city.Run();
        var left = people.Count;
        Assert.InRange(left, 1, 9);
        city.Run(50);
        Assert.Equal(may ? 10 : left, people.Count);
        camera.Object.DestroyNow();
    }

    /// <summary>Runs ten minutes in a town of its own.</summary>
    [Fact]
    public void A_hundred_cars_drive_in_a_town_without_jams_and_avoid_the_bus_lane()
    {
        var (network, _) = FieldBuilder.Build(Town());
        var busLanes = network.Paths.FindAll(static path => path.Groups == TrafficGroupType.PublicTransport)
            .Select(static path => path.Length).ToArray();
        Assert.Equal(2, busLanes.Length);
        using var city = new DrivenCity(0, 100, usesWorkers: false, network: network);
        city.World.SetConfig(new TrafficAntistuckConfig { ObstacleStuckTime = float.MaxValue, LongestWait = float.MaxValue });
        var longest = 0.0;
        var area = city.World.Single<TrafficAreaComponent>();
        var on = city.World.System<TrafficObstacleSystem>().Cars;
        var visitors = new HashSet<Entity>();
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
            driving = [.. area.Inside.SelectMany(path => on.On(path).ToArray()).Select(static car => car.Entity)
                .Where(car => city.World.Exists(car) && city.World.IsOn<HasDriverTag>(car)
                    && !(city.World.IsOn<TrafficParkingComponent>(car)
                        && city.World.Read<TrafficParkingComponent>(car).State == ParkingState.WaitingToLeave))];
            var leaving = 0;
            foreach (var rows in parking)
                foreach (var i in rows)
                    if (rows.Read<TrafficParkingComponent>()[i] is { State: ParkingState.DrivingOut } car && IsInside(car.Place))
                    {
                        leaving++;
                        left.Add(rows.Entities[i]);
                    }
            together = Math.Max(together, leaving);
            moved += frame > 14_000 ? city.CountDriving() : 0;
        }
        Assert.InRange(longest, 0, 100);
        Assert.InRange(moved / 1000f, 40, 120);
        Assert.Equal(0, wrong);
        Assert.True(visitors.Count > 5 && pushing <= 1, $"{visitors.Count} cars were let in, {pushing} of them too early");
        Assert.True(left.Count > 1 && together == 1, $"{left.Count} cars left their places, up to {together} at once");

        bool IsInside(int place) =>
            area.Inside.Contains(city.World.Single<RoadMap>().Distances.LaneUnder(city.Graph.Places[place].WayOut).Lane);
    }

    /// <summary>
    /// Makes a town with crossroads, a roundabout with five arms, a bent road with parking places, and a road with a bus lane.
    /// </summary>
    internal static RoadField Town()
    {
        var field = new RoadField();
        for (var x = 0; x < 3; x++)
            for (var z = 0; z < 3; z++)
                if ((x, z) != (1, 1))
                    field.Segments.Add(new RoadSegmentCreator { Position = new Vector3(x * 110, 0, z * 110), LaneCount = z == 2 ? 2 : 1 });
        field.Segments.Add(new RoadSegmentCreator
        {
            Position = new Vector3(110, 0, 110), RoadSegmentType = RoadSegmentType.Roundabout,
            Roundabout = new RoundaboutSettings { EntranceNodeCount = 5, Entrances =
                [new(), new() { Offset = 0.05f }, new() { Offset = 0.1f }, new() { Offset = 0.15f }, new() { Offset = -0.175f }] },
        });
        // This road leads from the fifth arm of the roundabout to the edge of the town.
        var (sin, cos) = MathF.SinCos((0.8f - 0.175f) * MathF.Tau);
        var arm = new Vector3(cos, 0, sin);
        field.Segments.Add(new RoadSegmentCreator
        {
            RoadSegmentType = RoadSegmentType.CustomStraightRoad, Position = new Vector3(110, 0, 110),
            Points = [arm * 26, arm * 70, new(-55, 0, -140), new(-110, 0, -180), new(-110, 0, -122)],
            ParkingLines = [new ParkingLineSettings { PlaceCount = 3, Start = 60 }],
        });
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

    static Vector3 SegmentTip(RoadSegmentCreator segment, bool isLast)
    {
        var points = Line(segment);
        return isLast ? points[^1] : points[0];
    }

    static Vector3 OutOf(RoadSegmentCreator segment, bool isLast)
    {
        var points = Line(segment);
        return Vector3.Normalize(isLast ? points[^1] - points[^2] : points[0] - points[1]) * new Vector3(1, 0, 1);
    }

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
