/*
 * Checks that pavements, crosswalks, footpaths and talk areas end up in the network as configured,
 * and that people use them. The networks come from FieldBuilder.Build, and some tests add
 * pedestrian nodes or replace them afterwards. This has to happen before a DrivenCity is made from
 * the network. The city is then run frame by frame or for some seconds, and the states and
 * positions of the people are read from queries, in some tests only until the expected event is
 * seen for the first time.
 */
using CitySim.Crowd;
using CitySim.Roads.Records;
using CitySim.Workshop;
using Engine.Drawing;
using Engine.Entities;

namespace CityTests;

// Pavements, footpaths and the people on them.
public partial class WorkshopTests
{
    /// <summary>
    /// Two crossroads are connected. The road between them has no pavements: because of its own settings, or because one of the crossroads
    /// has none there. People get past it.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(2)]
    public void A_single_road_can_do_without_pavements(int way)
    {
        // The crossroads are 110 metres apart, and each reaches 12 metres from its middle, so the
        // road between them runs from x = 12 to x = 98.
        RoadSegmentCreator west = new(), east = new() { Position = new(110, 0, 0) };
        var road = new RoadSegmentCreator { RoadSegmentType = RoadSegmentType.CustomStraightRoad, Points = [new(12, 0, 0), new(98, 0, 0)],
            ParkingLines = [new()] };
        var field = new RoadField { Segments = [west, east, road] };
        // With pavements, ten nodes lie beside the road, and two crossroads with four crosswalks
        // each make eight.
        Assert.Equal((10, 8), Count(field));
        // The road's own setting leaves the crosswalks alone. In the other cases, the west
        // crossroad gives up the pavement of its fourth road, the one towards the east, and with
        // it one crosswalk, so seven remain.
        if (way == 2)
            road.AddPedestrianNodes = false;
        else
            west.CustomPedestrianNodesData = [true, true, true, false];
        // The conversion comes after the setting, which the custom crossroad must take over.
        if (way == 1)
            west.ConvertToCustom();
        Assert.Equal((0, way == 2 ? 8 : 7), Count(FieldText.Read(FieldText.Write(field))));

        // Counts the pavement nodes beside the road and the crosswalks of both crossroads, and
        // checks the network on the way.
        static (int Beside, int Crosswalks) Count(RoadField field)
        {
            var (network, _) = FieldBuilder.Build(field);
            RoadChecks.CheckLanes(network, 300);
            // A node of the pavement must lead on in at least two directions, or people would be
            // stuck there. Nodes of other types must have one connection at most.
            Assert.All(network.PedestrianNodes, static node => Assert.True(
                node.Connections.Count > 1 == (node.Type == PedestrianNodeType.Default), $"The pavement ends at {node}."));
            // The limits in x and z cut out the surroundings of the road between the crossroads. A
            // crosswalk has a node on each side, hence the division by two.
            return (network.PedestrianNodes.Count(static node => node.Position.X is > 20 and < 90 && MathF.Abs(node.Position.Z) < 12),
                network.Crossroads.Take(2).Sum(crossroad => network.PedestrianNodes.Count(node => node.Crossroad == crossroad.Id)) / 2);
        }
    }

    /// <summary>Where a road ends, people cross before the place where cars turn round, and wait for a gap.</summary>
    [Fact]
    public void People_cross_at_the_end_of_a_road_before_cars_turn_round()
    {
        var (network, _) = FieldBuilder.Build(new RoadField { Segments =
            [new() { RoadSegmentType = RoadSegmentType.CustomStraightRoad, LaneCount = 2, Points = [default, new(0, 0, 100)] }] });
        // Nodes of a crosswalk have a Crossroad above zero. Grouped by their traffic node, they
        // give one pair for each end of the road.
        foreach (var end in network.PedestrianNodes.Where(static node => node.Crossroad > 0).ToLookup(static node => node.TrafficNode))
        {
            var turns = network.Paths.Where(path => path.IsTurn && path.SourceNode == end.Key).SelectMany(static path => path.Waypoints);
            var (a, b) = (end.First().Position, end.Last().Position);
            Assert.Contains(end.Last().Id, end.First().Connections);
            // The road runs along z, so both ends of a crosswalk share the same z, and the
            // distance to the turning cars is measured in z alone. It has to be more than 1.9
            // metres.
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
    /// A footpath leads from a corner into the middle of a pavement, by a long detour. A path without a connection is reported.
    /// </summary>
    [Fact]
    public void People_walk_on_a_footpath()
    {
        var field = new RoadField { Segments = [new RoadSegmentCreator(), new RoadSegmentCreator { Position = new(0, 0, 100) }] };
        // The corner's position is only known after building, so the field is built once without
        // footpaths.
        var corner = FieldBuilder.Build(field).Network.PedestrianNodes
            .First(static node => node.Type == PedestrianNodeType.Default && node.Position.Z < 20);
        // The path begins about 1.4 metres from the corner, so an end doesn't have to touch the
        // pavement exactly to be connected. It ends at z = 50, halfway between the crossroads.
        field.Footpaths.Add(new Footpath { Points = [corner.Position + new Vector3(1, 0, 1), new(40, 0.15f, 50), new(5, 0.15f, 50)] });
        field.Footpaths.Add(new Footpath { Points = [new(200, 0, 200), new(220, 0, 200)] });
        field = FieldText.Read(FieldText.Write(field));
        var (network, faults) = FieldBuilder.Build(field);
        // Both faults belong to the second path, one for each of its ends. The first path is
        // connected and causes none.
        Assert.Equal(2, faults.Count(static fault => fault.Text == "A footpath ends here."));
        // The loose path is removed, so that the pavements are checked with the connected one
        // only.
        field.Footpaths.RemoveAt(1);
        network = FieldBuilder.Build(field).Network;
        RoadChecks.CheckPavements(network);
        using var city = new DrivenCity(0, 0, usesWorkers: false, network: network);
        city.AddPeople(40, talking: 0);
        var people = city.World.Query().All<StateComponent, LocalTransform>();
        // The watched place is on the last stretch of the path, from x = 40 to x = 5. People on
        // the pavement at x = 5 are some 27 metres away and can't be mistaken for walkers on the
        // path.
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

    /// <summary>
    /// In one talk area three groups stay for ever, in the other one three groups leave after five seconds. There are no other people.
    /// </summary>
    [Fact]
    public void Talk_areas_keep_their_groups_for_the_configured_time()
    {
        var (network, _) = FieldBuilder.Build(new RoadField { Segments = [new RoadSegmentCreator()] });
        // Equal limits leave nothing to chance: each area gets exactly three groups, and the
        // second one a stay of exactly five seconds.
        foreach (var (x, time) in new[] { (60, float.PositiveInfinity), (-60, 5) })
        {
            var area = new PedestrianNode(network.NewId(), new Vector3(x, 0, 60), PedestrianNodeType.TalkArea, Width: 10)
                { StayTime = new(time, time), Groups = (3, 3) };
            var next = network.PedestrianNodes[0];
            // Connections are stored at both nodes, so they have to be added in both directions.
            area.Connections.Add(next.Id);
            next.Connections.Add(area.Id);
            network.PedestrianNodes.Add(area);
        }
        using var city = new DrivenCity(0, 0, usesWorkers: false, network: network);
        city.AddPeople(0, talking: 0);
        var people = city.World.Query().All<StateComponent, LocalTransform>();
        city.Run(5);
        var (forever, soon) = Count();
        // Three groups of two to five people make 6 to 15.
        Assert.InRange(forever, 6, 15);
        Assert.InRange(soon, 6, 15);
        city.Run(300);
        Assert.Equal((forever, 0), Count());

        (int Forever, int Soon) Count()
        {
            // The areas lie at x = 60 and x = -60, so the sign of x tells them apart.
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
        // The search ends with the first frame in which somebody is idle. The remaining time is
        // read in that frame, so it is still close to the full 180 seconds.
        for (var frame = 0; frame < 7500 && found == null; frame++)
        {
            city.Run();
            foreach (var rows in people)
                foreach (var i in rows)
                    if (rows.Read<StateComponent>()[i] is { ActionState: ActionState.Idle } state)
                        found = (Vector3.Distance(rows.Read<LocalTransform>()[i].Position, place.Position), state.Until - Time.Now);
        }
        Assert.NotNull(found);
        // The place's own distance is 4 metres. The lower limit shows that nobody walked up closer
        // first, and the upper one leaves a little room.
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
            // The changed copy has to be written back to the list. This needs an index, because a
            // list must not be changed while foreach goes through it.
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
        // The circle around z = 1000 with a radius of 1000 just touches the middle of the
        // crossroad, so it covers nearly everybody with z above zero and nobody below.
        city.World.System<PedestrianSpawnerSystem>().SendAway(new(0, 0, 1000), 1000);
        city.Run();
        var left = people.Count;
        // Some must have left and some must have stayed, or the count below couldn't tell the two
        // cases apart.
        Assert.InRange(left, 1, 9);
        city.Run(50);
        Assert.Equal(may ? 10 : left, people.Count);
        camera.Object.DestroyNow();
    }
}
