/*
 * Checks what baking makes of a small street: the graph of lanes, the footways, the traffic
 * lights, the parking places and the bus lines. xUnit makes a new object for each case, so street
 * and faults start fresh, and a test changes the street before it calls Bake. Bake writes the
 * result to bytes and loads them into a second world, from which the graphs are read. As long as
 * baking drops no earlier path, a path has the same number in the graph as its index in
 * street.Roads.Paths. What the baker refuses is reported as a text in faults.
 */
using CitySim.Crowd;
using CitySim.Roads.Baking;
using CitySim.Traffic;
using CitySim.Transit;

namespace CitySimTests;

public class RoadBakerTests
{
    readonly TwoEnds street = new();
    readonly List<string> faults = [];

    /// <summary>Builds the street and sends it through a file, as in the game.</summary>
    EntityWorld Bake()
    {
        using var made = new EntityWorld();
        RoadBaker.Bake(street.Roads, made, faults.Add);
        var world = new EntityWorld();
        // An entity is already there before the scene is loaded, so the loaded entities can't
        // count on an empty world, and the links between them have to hold all the same.
        world.Create();
        world.Load(new EntityScene(made.Save()));
        return world;
    }

    static PathGraph GraphOf(EntityWorld world) =>
        world.Read<PathGraphReference>(world.Query().All<PathGraphReference>().First).Graph;

    [Fact]
    public void Each_lane_knows_its_next_and_parallel_lanes()
    {
        using var world = Bake();
        var graph = GraphOf(world);
        Assert.Empty(faults);
        Assert.Equal(8, graph.Count);
        for (var path = 0; path < graph.Count; path++)
        {
            var record = street.Roads.Paths[path];
            var isAlong = record.SourceSide == LaneSide.Left;
            // Each path is followed by exactly one other path, which begins where the first one ends.
            var next = Assert.Single(graph.GetConnectedPaths(path).ToArray());
            Assert.Equal(graph.GetRouteNodes(path)[^1].Position, graph.GetRouteNodes(next)[0].Position);
            var beside = isAlong ? [street.PathFrom(street.NodeAt(record), LaneSide.Left, 1 - record.SourceLane).Id] : Array.Empty<int>();
            Assert.Equal(beside, graph.GetParallelPaths(path).ToArray().Select(other => street.Roads.Paths[other].Id));
            // The waypoints carry 36 and 18, and the graph holds them divided by 3.6, as from km/h
            // to m/s.
            Assert.Equal(isAlong ? 10 : 5, graph.GetRouteNodes(path)[0].SpeedLimit, 0.001f);
            // Only the turns at the near end belong to a light group. Its cycle begins with green,
            // so that is what they show right after loading.
            Assert.Equal(!isAlong && record.SourceNode == street.Near.Id ? LightState.Green
                : LightState.Uninitialized, graph.LightOf(path));
        }
        var start = graph.GetRouteNodes(0)[0].Position;
        var end = graph.GetRouteNodes(0)[^1].Position;
        Assert.True(Vector3.Distance(Vector3.Lerp(start, end, 0.7f),
            graph.GetClosestPoint(0, Vector3.Lerp(start, end, 0.7f) + Vector3.UnitY)) < 0.01f);
        Assert.Equal(end, graph.GetClosestPoint(0, end + (end - start)));
    }

    [Fact]
    public void Only_damaged_paths_are_left_out_and_each_is_reported_once()
    {
        // A turn has two waypoints, so a single one is left, which makes no path. The loss then
        // spreads backwards: the lane that leads to this turn, the near turn that leads to that
        // lane, and the lane from the far end that leads to that turn. Together these are the four
        // paths with lane 0.
        street.PathFrom(street.Far, LaneSide.Right, 0).Waypoints.RemoveAt(1);
        var crossing = street.PathFrom(street.Near, LaneSide.Left, 1);
        // The first crossing names a path that doesn't exist and is reported. The second one joins
        // two outer lanes that stay, so it is kept.
        crossing.Crossings.Add(new Crossing(4711, default, 0));
        crossing.Crossings.Add(new Crossing(street.PathFrom(street.Far, LaneSide.Left, 1).Id, default, 0));
        var lights = street.Roads.Crossroads[0].LightGroups;
        // A cycle whose only phase lasts zero seconds has no length to repeat, so the group is
        // refused and its paths go without a light.
        lights[0] = lights[0] with { Cycle = [new(LightState.Red, 0)] };

        using var world = Bake();
        var graph = GraphOf(world);
        // The far end has no way back, so both inner lanes lead nowhere.
        Assert.Equal(4, graph.Count);
        var inner = street.Roads.Paths.Where(path => path.SourceLane == 0).Select(path => $"Path {path.Id} ");
        foreach (var name in inner.Append($"crossroad {street.Roads.Crossroads[0].Id} ").Append("path 4711"))
            Assert.Single(faults, fault => fault.Contains(name));
        Assert.Equal(6, faults.Count);
        // The kept crossing is counted once: only the path that lists it gets it, not the path it
        // crosses.
        Assert.Equal(1, Enumerable.Range(0, 4).Sum(path => graph.GetIntersectedPaths(path).Length));
        Assert.All(Enumerable.Range(0, 4), path => Assert.Equal(LightState.Uninitialized, graph.LightOf(path)));
    }

    /// <summary>
    /// The second half of the lane is only for buses. Cars with a second lane beside them change in time; cars without one don't enter.
    /// </summary>
    [Theory]
    [InlineData(1, true)]
    [InlineData(0, false)]
    public void Cars_leave_or_avoid_a_lane_that_is_closed_further_on(int lanesBeside, bool mayBegin)
    {
        var lane = street.PathFrom(street.Near, LaneSide.Left, 0);
        // The groups of a waypoint apply from there to the next one, so the middle one of three
        // closes the second half and leaves the first half open.
        lane.Waypoints[1] = lane.Waypoints[1] with { Groups = TrafficGroupType.PublicTransport };
        if (lanesBeside == 0)
            street.Roads.Paths.Remove(street.PathFrom(street.Near, LaneSide.Left, 1));
        using var world = Bake();
        // The lane is the first path in the list. Removing its neighbour makes other paths lead
        // nowhere, but they come later, so this index still fits the graph.
        var (graph, path) = (GraphOf(world), street.Roads.Paths.IndexOf(lane));
        var distances = new PathDistances(graph);
        Assert.Equal(mayBegin, (graph.GetPathData(path).TrafficGroup & TrafficGroupType.Default) != 0);
        Assert.False(distances.IsOpenAhead(path, 0, TrafficGroupType.Default));
        Assert.True(distances.IsOpenAhead(path, 0, TrafficGroupType.PublicTransport));
        if (lanesBeside > 0)
            Assert.True(distances.IsOpenAhead(graph.GetParallelPaths(path)[0], 0, TrafficGroupType.Default));
    }

    [Fact]
    public void Spawn_points_and_their_chances_are_taken_from_the_roads()
    {
        var marked = street.PathFrom(street.Near, LaneSide.Left, 0);
        // One marked waypoint limits spawning on its lane: the street is 100 m long, so places
        // before 50 get the chance 0 and later ones 1. The unmarked lane beside it keeps 1
        // throughout.
        marked.Waypoints[1] = marked.Waypoints[1] with { IsSpawn = true };
        // The list gets a changed copy. street.Far is still the old node, but both have the same
        // id, so PathFrom goes on finding its paths.
        street.Roads.Nodes[street.Roads.Nodes.IndexOf(street.Far)] = street.Far with { ChanceToSpawn = 0.25f };
        using var world = Bake();
        var places = new RoadMap(GraphOf(world)).Places.ToLookup(place => street.Roads.Paths[place.Path]);
        Assert.All(places[marked], static place => Assert.Equal(place.Progress < 50 ? 0 : 1, place.Chance));
        Assert.All(places[street.PathFrom(street.Near, LaneSide.Left, 1)], static place => Assert.Equal(1, place.Chance));
        Assert.All(places[street.PathFrom(street.Far, LaneSide.Left, 1)], static place => Assert.Equal(0.25f, place.Chance));
    }

    /// <summary>A and B lead to each other. B leads to C only, and is marked as one-way; C leads to D only, and isn't.</summary>
    [Fact]
    public void Footways_lead_both_ways_unless_they_are_marked_as_one_way()
    {
        var nodes = Enumerable.Range(0, 4).Select(i =>
            new PedestrianNode(street.Roads.NewId(), new Vector3(20, 0, i * 10), PedestrianNodeType.Default)
            { StayTime = new(3, 4), Groups = (2, 3) }).ToArray();
        street.Roads.PedestrianNodes.AddRange(nodes);
        nodes[0].Connections.Add(nodes[1].Id);
        nodes[1].Connections.AddRange([nodes[0].Id, nodes[2].Id]);
        nodes[1].OneWay.Add(nodes[2].Id);
        // This link has neither a way back nor a one-way mark, so it is dropped and reported. Its
        // node stays in the graph without any way out.
        nodes[2].Connections.Add(nodes[3].Id);
        nodes[3].Connections.Add(nodes[0].Id);
        nodes[3].OneWay.Add(nodes[0].Id);
        using var world = Bake();
        var graph = world.Read<PedestrianGraphReference>(world.Query().All<PedestrianGraphReference>().First).Graph;
        Assert.Equal([[1], [0, 2], [], [0]], Enumerable.Range(0, 4).Select(i => graph.GetConnected(i).ToArray()));
        Assert.Contains($"from point {nodes[2].Id} to {nodes[3].Id}", Assert.Single(faults));
        Assert.Equal((new Vector2(3, 4), 2, 3), (graph[0].StayTime, graph[0].LeastGroups, graph[0].MostGroups));
    }

    /// <summary>
    /// Seen from above, the place reaches 2 m to each side of its middle, and the rectangle also 5 m ahead and back. The place faces east,
    /// so its length lies along x.
    /// </summary>
    [Theory]
    [InlineData(NodeShape.Circle, 2, 2, 2)]
    [InlineData(NodeShape.Square, 2, 2, 2.83f)]
    [InlineData(NodeShape.Rectangle, 5, 2, 5.39f)]
    public void People_spread_over_the_whole_shape_of_a_place(NodeShape shape, float x, float z, float corner)
    {
        // Width and Height are measured from the middle, and only the rectangle uses Height. Its
        // corner lies √(5² + 2²) = 5.39 m away, that of the square √(2² + 2²) = 2.83 m, while the
        // circle stays within 2 m in each direction.
        var place = new PedestrianNode(street.Roads.NewId(), new Vector3(20, 0, 0), PedestrianNodeType.TalkArea,
            Shape: shape, Width: 2, Height: 5, Heading: 90);
        var other = new PedestrianNode(street.Roads.NewId(), new Vector3(40, 0, 0), PedestrianNodeType.Default);
        place.Connections.Add(other.Id);
        other.Connections.Add(place.Id);
        street.Roads.PedestrianNodes.AddRange([place, other]);
        using var world = Bake();
        var graph = world.Read<PedestrianGraphReference>(world.Query().All<PedestrianGraphReference>().First).Graph;
        // The fixed seed makes the draws repeatable. Random points hardly ever hit the very edge,
        // so reaching 95 % of it is enough, while going beyond it by more than 1 cm fails.
        var random = new Random(1);
        var points = Enumerable.Range(0, 2000).Select(_ => graph[0].DrawPoint(random) - place.Position).ToArray();
        Assert.InRange(points.Max(static point => point.X), x * 0.95f, x + 0.01f);
        Assert.InRange(points.Min(static point => point.X), -x - 0.01f, x * -0.95f);
        Assert.InRange(points.Max(static point => point.Z), z * 0.95f, z + 0.01f);
        Assert.InRange(points.Min(static point => point.Z), -z - 0.01f, z * -0.95f);
        Assert.InRange(points.Max(static point => point.Length()), corner * 0.95f, corner + 0.01f);
    }

    /// <summary>One place can be used, one has no way in, and one has no way out.</summary>
    [Fact]
    public void Parking_places_without_a_way_in_or_out_are_left_out_and_reported_once()
    {
        var main = street.PathFrom(street.Near, LaneSide.Left, 1);
        // ToList runs the selection at once, so that the nodes and ways are in the network before
        // Bake. Place 0 gets both ways, place 1 only the way out and place 2 only the way in.
        var nodes = Enumerable.Range(0, 3).Select(i =>
        {
            var node = new TrafficNode(street.Roads.NewId(), new Vector3(9, 0, 30 + i * 15),
                180, 99, TrafficNodeType.Parking, 1, 0, 4, Weight: 0.1f);
            street.Roads.Nodes.Add(node);
            if (i != 1)
                street.Roads.Paths.Add(new LanePath(street.Roads.NewId(), main.SourceNode, LaneSide.Left, 1, node.Id, 0,
                    [main.Waypoints[0], new(node.Position, 10)], IsTurn: true));
            // The way out ends on a lane and not at a node, so its target node is 0 and TargetPath
            // names the lane it joins.
            if (i != 2)
                street.Roads.Paths.Add(new LanePath(street.Roads.NewId(), node.Id, LaneSide.Right, 0, 0, 1,
                    [new(node.Position, 10), new(main.Waypoints[1].Position, 10)], IsTurn: true, TargetPath: main.Id));
            return node;
        }).ToList();

        using var world = Bake();
        var graph = GraphOf(world);
        var place = Assert.Single(graph.Places.ToArray());
        Assert.Equal(nodes[0].Position, place.Position);
        // These are the eight paths of the street and both ways of place 0. The single ways of the
        // other two are dropped along with their places.
        Assert.Equal(10, graph.Count);
        Assert.Equal(0, graph.GetPathData(place.WayIn).Place);
        Assert.All([place.WayIn, place.WayOut], way => Assert.Equal(main.Id, street.Roads.Paths[graph.GetPathData(way).Lane].Id));
        Assert.Equal(2, faults.Count);
        Assert.Contains(faults, fault => fault.Contains($"place {nodes[1].Id} has no way in"));
        Assert.Contains(faults, fault => fault.Contains($"place {nodes[2].Id} has no way out"));
    }

    [Fact]
    public void Forced_lights_keep_their_state_and_never_allow_two_directions_at_once()
    {
        var crossroad = street.Roads.Crossroads[0];
        // Both cycles last 26 seconds and are shifted by 13, so at second 5 the groups show green
        // and red, and at second 20 red and green.
        crossroad.LightGroups.Add(new LightGroup([new(LightState.Red, 13), new(LightState.Green, 10), new(LightState.Yellow, 3)], []));
        using var world = Bake();
        var graph = GraphOf(world);
        LightState[] At(double time) => [graph.StateOf(0, time), graph.StateOf(1, time)];

        Assert.True(graph.ForceLightState(crossroad.Id, 0, LightState.Red));
        // Forcing red holds group 0 alone. Group 1 follows its own cycle, which is red at second 5
        // and green at second 20.
        Assert.Equal([LightState.Red, LightState.Red], At(5));
        Assert.Equal([LightState.Red, LightState.Green], At(20));
        Assert.True(graph.ForceLightState(crossroad.Id, 1, LightState.Green));
        Assert.Equal([LightState.Red, LightState.Green], At(5));
        Assert.False(graph.ForceLightState(crossroad.Id, 2, LightState.Green));
        Assert.Equal([LightState.Red, LightState.Green], At(5));
        Assert.True(graph.RemoveForceLightState(crossroad.Id));
        Assert.Equal([LightState.Green, LightState.Red], At(5));
        Assert.False(graph.RemoveForceLightState(4711));
    }

    /// <summary>
    /// People cross the main road with the second group, and the side road with the first. Lights of groups with a trigger distance are red
    /// until a vehicle comes, the others green.
    /// </summary>
    [Theory]
    [InlineData(20, 20, LightState.Green, LightState.Green)]
    [InlineData(20, 0, LightState.Red, LightState.Green)]
    public void People_may_cross_red_roads_until_a_vehicle_comes(float main, float side, LightState withMain, LightState withSide)
    {
        var crossroad = street.Roads.Crossroads[0];
        crossroad.LightGroups[0] = crossroad.LightGroups[0] with { TriggerDistance = main };
        crossroad.LightGroups.Add(crossroad.LightGroups[0] with { TriggerDistance = side });
        street.Roads.Nodes.Add(street.Near with { Id = street.Roads.NewId(), LightGroup = 1 });
        // Each pair of points walks with one group and crosses the road of the other, and its
        // light depends on the road it crosses. With the distances 20 and 0 the main road is red
        // and the side road green, so people get green across the main road and red across the
        // side road.
        foreach (var (group, road) in new[] { (0, street.Roads.Nodes[^1].Id), (1, street.Near.Id) })
        {
            PedestrianNode[] ends = [.. new[] { -9, 9 }.Select(x => new PedestrianNode(street.Roads.NewId(), new Vector3(x, 0, group),
                PedestrianNodeType.Default, road, crossroad.Id, group))];
            ends[0].Connections.Add(ends[1].Id);
            ends[1].Connections.Add(ends[0].Id);
            street.Roads.PedestrianNodes.AddRange(ends);
        }
        using var world = Bake();
        var (graph, people) = (GraphOf(world), world.Read<PedestrianGraphReference>(world.EntityOf<PedestrianGraphReference>()).Graph);
        LightState[] ForPeople() => [graph.StateOf(people[0].Light), graph.StateOf(people[2].Light)];

        Assert.Equal([withMain, withSide], ForPeople());
        // A forced green for the main road turns the side road red, whatever the trigger distances
        // are, so only the people who cross the side road may go.
        graph.ForceLightState(crossroad.Id, 0, LightState.Green);
        Assert.Equal([LightState.Green, LightState.Red], ForPeople());
        graph.RemoveForceLightState(crossroad.Id);
        Assert.Equal([withMain, withSide], ForPeople());
    }

    [Fact]
    public void Incomplete_bus_lines_and_stops_are_left_out()
    {
        // The order matters: along the outer lane, turn, back again and turn make a closed round.
        // The first two paths alone stop at the far end and don't lead back to the start, which is
        // what tears the second route.
        int[] round = [.. new[] { (street.Near, LaneSide.Left), (street.Far, LaneSide.Right),
            (street.Far, LaneSide.Left), (street.Near, LaneSide.Right) }
            .Select(lane => street.PathFrom(lane.Item1, lane.Item2, 1).Id)];
        var points = street.PathFrom(street.Near, LaneSide.Left, 1).Waypoints;
        var half = Vector3.Lerp(points[0].Position, points[^1].Position, 0.5f);
        TrafficNode StopAt(Vector3 place) =>
            new(street.Roads.NewId(), place, 0, street.Near.Crossroad, TrafficNodeType.TrafficPublicStop, 0, 0, 3.5f);
        // Both stops lie on the same lane, only 0.1 m apart. What tells them apart is that a
        // waiting place for people names the first one only.
        var (served, bare) = (StopAt(half), StopAt(half + new Vector3(0.1f, 0, 0)));
        street.Roads.Nodes.AddRange([served, bare]);
        var waiting = new PedestrianNode(street.Roads.NewId(), half + new Vector3(3, 0, 0), PedestrianNodeType.PublicStop, served.Id);
        var pavement = new PedestrianNode(street.Roads.NewId(), half + new Vector3(6, 0, 0), PedestrianNodeType.Default);
        waiting.Connections.Add(pavement.Id);
        pavement.Connections.Add(waiting.Id);
        street.Roads.PedestrianNodes.AddRange([waiting, pavement]);
        street.Roads.Routes.AddRange([new Route(7001, "Whole", RouteType.Bus, [.. round], [served.Id, bare.Id]),
            new Route(7002, "Torn", RouteType.Bus, [.. round[..2]], [])]);

        using var world = Bake();
        var line = world.EntityOf<TrafficPublicRouteSettings>();
        var way = world.Read<Buffer<FixedRouteNodeElement>>(line).Span.ToArray();
        Assert.Equal([true, false, false, false], way.Select(static element => element.HasStop));
        Assert.Equal(Vector3.Distance(points[0].Position, half), way[0].StopProgress, 0.01f);
        Assert.Equal(2, faults.Count);
        Assert.Single(faults, static fault => fault.Contains("7002"));
        Assert.Single(faults, fault => fault.Contains($"{bare.Id} "));
    }

    [Fact]
    public void A_damaged_file_adds_no_entities()
    {
        using var made = new EntityWorld();
        RoadBaker.Bake(street.Roads, made, faults.Add);
        var bytes = made.Save();
        using var world = new EntityWorld();
        // The shortened file fails by the time it is loaded, the reversed one already when the
        // scene object is made. Neither may leave part of its entities behind.
        Assert.Throws<InvalidDataException>(() => world.Load(new EntityScene(bytes[..^200])));
        Assert.Throws<InvalidDataException>(() => new EntityScene([.. bytes.Reverse()]));
        Assert.Equal(0, world.Count);
        var scene = world.Load(new EntityScene(bytes));
        // Loading adds one more entity for the scene itself. Destroying that one takes the loaded
        // entities with it.
        Assert.Equal(made.Count + 1, world.Count);
        world.Destroy(scene);
        Assert.Equal(0, world.Count);
    }

    /// <summary>
    /// One round lasts 10 + 0 + 13 = 23 seconds. The yellow phase of zero length is skipped, so red
    /// begins at 10. Second 40 is 17 seconds into the second round. 2,000,010 leaves a remainder of
    /// 22, still red, and one second later a new round begins with green.
    /// </summary>
    [Theory]
    [InlineData(0, LightState.Green)]
    [InlineData(9.9, LightState.Green)]
    [InlineData(10, LightState.Red)]
    [InlineData(40, LightState.Red)]
    [InlineData(2_000_010, LightState.Red)]
    [InlineData(2_000_011, LightState.Green)]
    public void Traffic_lights_follow_the_clock(double time, LightState state) =>
        Assert.Equal(state, new LightCycle([new(LightState.Green, 10), new(LightState.Yellow, 0), new(LightState.Red, 13)]).StateAt(time));
}
