/*
 * Builds small road networks with traffic lights and checks their layout, their timing and how
 * people and cars obey them. Most tests turn a RoadField into a network with FieldBuilder and
 * check its nodes and light groups; some then let a DrivenCity run on it until enough people or
 * cars have got through. The tests of shifted cycles and arrows need no city and work on lists of
 * phases alone.
 */
using CitySim.Crowd;
using CitySim.Roads;
using CitySim.Traffic;
using CitySim.Workshop;
using Engine.Entities;

namespace CityTests;

// Traffic lights.
public partial class WorkshopTests
{
    /// <summary>
    /// People cross a road in the middle of nowhere, with or without lights. One end of it has wider lanes and a longer crosswalk.
    /// </summary>
    [Theory]
    [InlineData(2)]
    [InlineData(3)]
    public void A_single_road_can_have_a_crosswalk_with_lights(int least)
    {
        var segment = SegmentShapes.FromEnds([new(0, 0, -10), new(0, 0, 10)]);
        // The road has two ends, so a least number of 2 gives it lights and 3 leaves it without.
        segment.MinTrafficNodesCountForAddLight = least;
        (segment.Ends[0].HasCrosswalk, segment.Ends[1].LaneWidth) = (false, 5);
        (segment.Ends[1].UniqueCrossWalkOffset, segment.Ends[1].CrosswalkOffset) = (true, new(3, 0, 0));
        segment.Ends[1].CrosswalkWidth = 2.5f;
        var field = new RoadField { Segments = [segment, new() { Position = new(0, 0, 120) }, new() { Position = new(0, 0, -120) }] };
        // The field is written to text and read back before it is built, so the checks below also
        // fail if one of these settings gets lost on the way.
        var (network, _) = FieldBuilder.Build(FieldText.Read(FieldText.Write(field)));
        RoadChecks.CheckLanes(network, 300);
        RoadChecks.CheckPavements(network);
        Assert.Equal([3.5f, 5], network.Nodes.Take(2).Select(static node => node.LaneWidth));
        var crosswalk = network.PedestrianNodes.Where(node => node.Crossroad == network.Crossroads[0].Id).ToArray();
        // The cast cuts off the fraction, so any distance from 8 up to just below 9 m from the
        // middle of the road is accepted.
        Assert.Equal([(2.5f, 8), (2.5f, 8)], crosswalk.Select(static node => (node.Width, (int)MathF.Abs(node.Position.X))));
        // With lights there is one group with two heads for the cars and another with two for the
        // walkers, so each has a green of its own.
        Assert.Equal(least == 2 ? [(2, 0), (0, 2)] : [],
            network.Crossroads[0].LightGroups.Select(static group => (group.Heads.Count, group.WalkerHeads.Count)));

        using var city = new DrivenCity(0, 20, usesWorkers: false, network: network);
        city.AddPeople(60, talking: 0);
        var people = city.World.Query().All<StateComponent, LocalTransform>();
        var cars = city.World.Query().All<TrafficTag, LocalTransform>();
        var (crossed, passed) = (new HashSet<Entity>(), new HashSet<Entity>());
        // Ends as soon as five different people and five different cars have got through, or after
        // six minutes. The sets keep somebody who is seen in many frames from counting twice.
        for (var frame = 0; frame < 9000 && (crossed.Count < 5 || passed.Count < 5); frame++)
        {
            city.Run();
            // The state alone could also mean a crossing elsewhere, so the person has to be near
            // the middle of the road, on the side of the end that has the crosswalk.
            foreach (var rows in people)
                foreach (var i in rows)
                    if (rows.Read<StateComponent>()[i].ActionState == ActionState.CrossingTheRoad
                        && rows.Read<LocalTransform>()[i].Position is { Z: > 0 and < 20, X: > -2 and < 2 })
                        crossed.Add(rows.Entities[i]);
            // The road runs along z, so a car within 2 m of z = 0 is halfway between its two ends.
            foreach (var rows in cars)
                foreach (var i in rows)
                    if (MathF.Abs(rows.Read<LocalTransform>()[i].Position.Z) < 2)
                        passed.Add(rows.Entities[i]);
        }
        Assert.True(crossed.Count >= 5 && passed.Count >= 5, $"{crossed.Count} people crossed, {passed.Count} cars passed");
    }

    /// <summary>The lights at one road also have lamps for the others. Each lamp belongs to the road from which it is seen.</summary>
    [Theory]
    [InlineData(4, LightPrefabType.OneWay, 2, 2)]
    [InlineData(4, LightPrefabType.TwoWay, 3, 2)]
    [InlineData(4, LightPrefabType.FourWay, 3, 4)]
    [InlineData(3, LightPrefabType.FourWay, 3, 2)]
    public void Lights_can_have_lamps_for_several_roads(int roads, LightPrefabType type, int along, int across)
    {
        var segment = new RoadSegmentCreator { DirectionCount = roads, LightObjectDatas = [new() { SelectedLightPrefabType = type }] };
        var (network, _) = FieldBuilder.Build(new RoadField { Segments = [segment] });
        var groups = network.Crossroads[0].LightGroups;
        Assert.Equal([along, across], groups.Select(static group => group.Heads.Count));
        // A group's place in the list is the number that the nodes refer to. Each lamp must face
        // the same way, to within 1, as a road's node with that number, or drivers would follow
        // the light of another road.
        foreach (var (number, group) in groups.Index())
            Assert.All(group.Heads, head => Assert.Contains(network.Nodes.Take(roads), node => node.LightGroup == number
                && MathF.Abs(Core.Angles.Difference(node.Heading, head.Heading)) < 1));
    }

    /// <summary>
    /// The crossroad's lights wait for vehicles. People get green while no vehicle comes, and together with the cars of their direction.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(12)]
    public void People_cross_at_lights_that_wait_for_vehicles(int cars)
    {
        // The run without cars shows that walkers get green even if no vehicle ever triggers the
        // lights.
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
        // The samples lie at half seconds, away from changes at full seconds. Adding 6600 keeps
        // the time positive for the largest shift, 0.5 + 6600 - 1000 = 5600.5, and leaves the
        // state unchanged only while 6600 is a whole number of cycles. Other cycle times may need
        // another number.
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
        // The arrow's green begins at the road's green plus the delay, wrapped into the cycle of
        // 28 s. With a delay of 5 it starts at 20 and lasts until 30, so 8 s are at the end and 2
        // s at the start. A delay of 300 gives 315, which wraps to 7. A duration of 100 is cut to
        // the full cycle, which is still split at second 15.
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
        // Paths with a light group of their own are the left turns, one for each of the four
        // roads. The others have a negative number.
        int[] arrows = [.. network.Paths.Index().Where(static path => path.Item.LightGroup >= 0).Select(static path => path.Index)];
        Assert.Equal(4, arrows.Length);
        using var city = new DrivenCity(0, 25, usesWorkers: false, network: network);
        var (turning, on) = (new HashSet<Entity>(), city.World.System<TrafficObstacleSystem>().Cars);
        for (var frame = 0; frame < 7500 && turning.Count < 6; frame++)
        {
            city.Run();
            // Add returns true only when a car is first seen on an arrow's path, so the light is
            // checked as it enters. Later it may change while the car is still turning.
            foreach (var arrow in arrows)
                foreach (var car in on.On(arrow))
                    if (turning.Add(car.Entity))
                        Assert.Equal(LightState.Green, city.Graph.LightOf(arrow));
        }
        Assert.True(turning.Count >= 6, $"Only {turning.Count} cars have turned left.");
    }
}
