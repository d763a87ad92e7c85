/*
 * Checks the generated traffic plan: lanes, crossings, traffic lights, pavements and the routes of
 * buses and trams. Each test makes its own plan and only reads it. Paths and nodes name each other
 * by id, so most tests first build a dictionary to follow these links. The walks along lanes and
 * pavements are in RoadChecks.
 */
using City;
using System.Numerics;
using City.Traffic;
using CitySim.Roads;
using CitySim.Roads.Records;

namespace CityTests;

public class RoadNetworkTests
{
    /// <summary>Widths of the worlds in metres.</summary>
    public static TheoryData<int> Sizes => [1024, 2048, 4096];

    /// <summary>
    /// The ways are drawn with a fixed seed, so a failure can be repeated. A walk also ends where
    /// cars disappear, even before 2000 m.
    /// </summary>
    [Theory, MemberData(nameof(Sizes))]
    public void Every_lane_goes_on_for_two_kilometres(int size) => RoadChecks.CheckLanes(TrafficPlan.Make(size), 2000);

    [Theory, MemberData(nameof(Sizes))]
    public void Paths_do_not_double_back(int size)
    {
        var network = TrafficPlan.Make(size);
        var paths = network.Paths.ToDictionary(path => path.Id);
        foreach (var path in network.Paths)
        {
            Assert.DoesNotContain(path.Waypoints, static point => point.SpeedLimit == 0);
            for (var i = 2; i < path.Waypoints.Count; i++)
            {
                // Two successive pieces may turn by about 101 degrees at most, as the cosine must
                // be above -0.2. Two equal points in a row fail too: their direction is not a
                // number, and no comparison with that is true. Pieces that begin at a backwards
                // point are exempt.
                var before = path.Waypoints[i - 1].Position - path.Waypoints[i - 2].Position;
                var after = path.Waypoints[i].Position - path.Waypoints[i - 1].Position;
                Assert.True(path.Waypoints[i - 2].IsBackwards || Vector3.Dot(Vector3.Normalize(before), Vector3.Normalize(after)) > -0.2f,
                    $"{path} turns back at {path.Waypoints[i - 1]}");
            }
            // A path that joins another one has a crossing with it at its end.
            if (path.TargetPath != 0)
                Assert.Contains(path.Crossings, crossing => crossing.Path == path.TargetPath
                    && Vector3.Distance(crossing.Point, path.Waypoints[^1].Position) < 0.1f);
        }
    }

    [Fact]
    public void Both_paths_list_their_crossing()
    {
        var network = TrafficPlan.Make(1024);
        var paths = network.Paths.ToDictionary(path => path.Id);
        // The points must be exactly equal, so both paths have to store the same computed value.
        foreach (var path in network.Paths)
            foreach (var crossing in path.Crossings)
                Assert.Contains(paths[crossing.Path].Crossings, other => other.Path == path.Id && other.Point == crossing.Point);
        // Lanes that go straight on cross each other where four roads meet.
        var inner = network.Paths.Where(path => path.SourceSide == LaneSide.Right && !path.IsTurn && path.TargetPath == 0).ToArray();
        // With no straight paths at all this fails as well, since 0 is not greater than 0.
        Assert.True(inner.Count(path => path.Crossings.Count >= 2) > inner.Length / 2);
    }

    [Fact]
    public void Traffic_lights_never_show_green_to_two_groups()
    {
        foreach (var crossroad in TrafficPlan.Make(1024).Crossroads.Where(crossroad => crossroad.LightGroups.Count > 0))
        {
            // As all groups have cycles of the same length, checking one cycle covers all later
            // ones.
            var length = crossroad.LightGroups[0].Cycle.Sum(phase => phase.Duration);
            Assert.All(crossroad.LightGroups, group => Assert.Equal(length, group.Cycle.Sum(phase => phase.Duration)));
            // The samples lie at half seconds, away from changes that fall on whole seconds. A
            // moment when all groups show red is allowed.
            for (var time = 0.5f; time < length; time++)
                Assert.InRange(crossroad.LightGroups.Count(group => StateAt(group, time) != LightState.Red), 0, 1);
        }

        // Takes whole phases off the time until the rest lies within one. With phases of 10 and 5
        // s, 12.5 s leaves 2.5 s in the second. The time must be below the cycle's length, or the
        // index runs past the end.
        static LightState StateAt(LightGroup group, float time)
        {
            var i = 0;
            while (time > group.Cycle[i].Duration)
                time -= group.Cycle[i++].Duration;
            return group.Cycle[i].State;
        }
    }

    [Fact]
    public void Every_place_can_be_reached_on_foot() => RoadChecks.CheckPavements(TrafficPlan.Make(1024));

    [Fact]
    public void No_path_leads_through_a_house()
    {
        var houses = CityPlan.Make(1024).Houses;
        var nodes = TrafficPlan.Make(1024).PedestrianNodes.ToDictionary(node => node.Id);
        // Links to nodes of houses are left out, as they may lead inside. A link is tested from
        // its end with the lower id, at nine points including both ends.
        foreach (var node in nodes.Values.Where(static node => node.Type != PedestrianNodeType.House))
            foreach (var next in node.Connections.Select(next => nodes[next])
                .Where(next => next.Id > node.Id && next.Type != PedestrianNodeType.House))
                for (var share = 0f; share <= 1; share += 0.125f)
                {
                    var place = Vector3.Lerp(node.Position, next.Position, share);
                    Assert.DoesNotContain(houses, house => house.IsNear(new Vector2(place.X, place.Z), 0));
                }
    }

    /// <summary>Each district has a bus and a tram.</summary>
    [Theory]
    [InlineData(1024, 1)]
    [InlineData(2048, 4)]
    public void Bus_and_tram_routes_are_closed(int size, int districts)
    {
        var network = TrafficPlan.Make(size);
        var paths = network.Paths.ToDictionary(path => path.Id);
        // The order counts too: the first route in the network must be a bus route.
        Assert.Equal([(RouteType.Bus, districts), (RouteType.Tram, districts)],
            network.Routes.CountBy(static route => route.Type).Select(static type => (type.Key, type.Value)));
        foreach (var route in network.Routes)
            for (var i = 0; i < route.Paths.Count; i++)
            {
                var path = paths[route.Paths[i]];
                // The remainder leads from the last path back to the first, which is what makes
                // the route closed.
                var next = paths[route.Paths[(i + 1) % route.Paths.Count]];
                Assert.Equal((path.TargetNode, path.TargetLane), (next.SourceNode, next.SourceLane));
            }
        Assert.All(network.Routes, static route => Assert.True(route.Stops.Count >= 5, $"{route.Name} has {route.Stops.Count} stops"));
    }
}
