using System.Numerics;
using CitySim.Roads;
using CitySim.Roads.Records;
using CitySim.Traffic;
using CitySim.Traffic.Lanes;
using CitySim.Transit;
using Engine;
using Engine.Entities;
using Engine.Physics;

namespace CityTests;

public class LaneTests
{
    [Fact]
    public void Cars_stop_for_a_moment_at_pause_nodes()
    {
        using var city = new DrivenCity(1024, 0, change: static network =>
        {
            var node = network.Paths.First(path => path is { SourceSide: LaneSide.Left, LightGroup: < 0, Length: > 60, TargetPath: 0 })
                .TargetNode;
            var at = network.Nodes.FindIndex(other => other.Id == node);
            network.Nodes[at] = network.Nodes[at] with { Type = TrafficNodeType.Idle };
        });
        city.Run();
        var car = city.Put(Enumerable.Range(0, city.Graph.Count)
            .First(path => city.Graph.GetPathData(path) is { EndsInPause: true, PathLength: > 60 }), 10);
        var stands = new List<float>();
        for (var frame = 0; frame < 2000; frame++)
        {
            city.Run();
            if (city.World.Read<TrafficStateComponent>(car).TrafficIdleState == TrafficIdleState.IdleNode)
                stands.Add(city.World.Read<SpeedComponent>(car).Value);
        }
        Assert.InRange(stands.Count * DrivenCity.Step, 5, 10.1);
        Assert.True(stands.Count(static speed => speed == 0) > 100);
        Assert.False(city.World.Read<TrafficStateComponent>(car).IsIdle);
    }

    /// <summary>
    /// A lorry crawls ahead of the car. In the free lane another car may drive, which must be let past first, or the player, who stays
    /// beside the car for the first second in which it indicates.
    /// </summary>
    [Theory]
    [InlineData("nobody")]
    [InlineData("a car")]
    [InlineData("the player")]
    public void A_car_signals_and_overtakes_when_there_is_a_gap(string neighbour)
    {
        using var city = new DrivenCity(1024, 0);
        PhysicsWorld.RunIn(GameLoop.Current);
        city.Run();
        var world = city.World;
        var roads = world.Single<RoadMap>();
        var lane = Enumerable.Range(0, city.Graph.Count)
            .First(path => city.Graph.GetParallelPaths(path).Length == 1 && roads.Distances.Of(path)[^1] > 76);
        var other = city.Graph.GetParallelPaths(lane)[0];
        var (slow, car) = (city.Put(lane, 24), city.Put(lane, 6));
        world.Write<TrafficSettingsComponent>(slow).MaxSpeed = 2;
        world.Write<SpeedComponent>(car).Value = 8;
        var passing = neighbour == "a car" ? city.Put(other, 8) : Entity.None;
        if (!passing.IsNone)
            (world.Write<TrafficSettingsComponent>(passing).MaxSpeed, world.Write<SpeedComponent>(passing).Value) = (9, 8);
        var player = neighbour == "the player" ? city.PutPlayer(other, 8) : null;
        var touching = new HashSet<(Entity, Entity)>();
        var (indicated, beside, left, overlap, away) = (0, 0, 0, -1f, 0f);
        var side = BlinkerState.None;
        for (var frame = 1; frame < 375 && left == 0; frame++)
        {
            Run();
            side = world.Read<VehicleLightComponent>(car).BlinkerState;
            if (indicated == 0 && world.IsOn<TrafficChangingLaneEventTag>(car))
                indicated = frame;
            if (world.Read<TrafficPathComponent>(car).CurrentGlobalPathIndex == other)
                left = frame;
        }
        var toTheRight = Vector3.Dot(roads.PlaceAt(other, 30).Position - roads.PlaceAt(lane, 30).Position,
            Vector3.Cross(Vector3.UnitY, roads.PlaceAt(lane, 30).Direction)) > 0;
        Assert.Equal(toTheRight ? BlinkerState.Right : BlinkerState.Left, side);
        Assert.InRange((left - indicated) * DrivenCity.Step, 1, 10);
        if (!passing.IsNone)
            away = world.Read<TrafficPathComponent>(passing).Progress;
        if (neighbour != "nobody")
            Assert.True(away > world.Read<TrafficPathComponent>(car).Progress + 5);
        for (var frame = 0; frame < 250 && world.Read<TrafficPathComponent>(car).CurrentGlobalPathIndex == other; frame++)
            Run();
        player.Alive()?.Object.DestroyNow();
        Assert.Empty(touching);
        Assert.InRange(overlap, -1, 0);
        Assert.False(world.IsOn<TrafficChangingLaneEventTag>(car));

        void Run()
        {
            if (player != null)
                city.Drive(player, other, away = indicated == 0 || ++beside < 30 ? world.Read<TrafficPathComponent>(car).Progress - 3
                    : away + 12 * DrivenCity.Step);
            city.Run();
            TrafficTests.FindTouching(city, touching);
            if (player != null)
                overlap = MathF.Max(overlap, TrafficTests.Overlap(TrafficTests.BoxOf(world, car),
                    (default, player.Position, player.Forward, new Vector3(0.9f, 0.7f, 2.2f))));
        }
    }

    /// <summary>
    /// The player stops in front of a car that is changing lanes. <paramref name="away"/> is the distance in metres between them at that
    /// moment.
    /// </summary>
    [Theory]
    [InlineData(5)]
    [InlineData(7)]
    public void A_driver_who_is_stopped_between_two_lanes_goes_round(float away)
    {
        using var city = new DrivenCity(1024, 0);
        PhysicsWorld.RunIn(GameLoop.Current);
        city.Run();
        var world = city.World;
        var lane = Enumerable.Range(0, city.Graph.Count).First(path => city.Graph.GetParallelPaths(path).Length == 1
            && city.Graph.GetPathData(path).PathLength > 76);
        var (slow, car) = (city.Put(lane, 24), city.Put(lane, 6));
        world.Write<TrafficSettingsComponent>(slow).MaxSpeed = 2;
        world.Write<SpeedComponent>(car).Value = 8;
        while (world.Read<TrafficPathComponent>(car).CurrentGlobalPathIndex == lane)
            city.Run();
        city.Run(15);
        world.Destroy(slow);
        var path = world.Read<TrafficPathComponent>(car);
        var player = city.PutPlayer(path.CurrentGlobalPathIndex, path.Progress + 4.4f + away);
        world.CullPoint = player.Position;
        var (frame, overlap) = (0, -1f);
        for (; frame < 1500 && Vector3.Dot(world.Read<LocalTransform>(car).Position - player.Position, player.Forward) < 6; frame++)
        {
            city.Run();
            overlap = MathF.Max(overlap, TrafficTests.Overlap(TrafficTests.BoxOf(world, car),
                (default, player.Position, player.Forward, new Vector3(0.9f, 0.7f, 2.2f))));
        }
        player.Object.DestroyNow();
        Assert.InRange(frame * DrivenCity.Step, 4, 30);
        Assert.InRange(overlap, -1, 0);
    }

    /// <summary>A lorry has almost changed lanes when it has to stop. Its rear is still in the way of those behind.</summary>
    [Fact]
    public void Nobody_grazes_a_lorry_that_stops_at_the_end_of_a_lane_change()
    {
        using var city = new DrivenCity(1024, 0);
        city.Run();
        var world = city.World;
        var lane = Enumerable.Range(0, city.Graph.Count).First(path => city.Graph.GetParallelPaths(path).Length == 1
            && city.Graph.GetPathData(path).PathLength > 76);
        var (slow, lorry) = (city.Put(lane, 30), city.Put(lane, 9, model: 3));
        world.Write<TrafficSettingsComponent>(slow).MaxSpeed = 2;
        world.Write<SpeedComponent>(lorry).Value = 8;
        bool IsAlmostOver() => world.Read<TrafficChangeLaneComponent>(lorry) is { SourcePath: >= 0 } change
            && world.Read<TrafficPathComponent>(lorry).Progress > float.Lerp(change.Start, change.End, 0.6f);
        for (var frame = 0; frame < 500 && !IsAlmostOver(); frame++)
            city.Run();
        Assert.True(IsAlmostOver());
        world.Destroy(slow);
        world.Write<TrafficSettingsComponent>(lorry).MaxSpeed = 0;
        var car = city.Put(lane, 4);
        var overlap = -1f;
        for (var frame = 0; frame < 500; frame++)
        {
            city.Run();
            overlap = MathF.Max(overlap, TrafficTests.Overlap(TrafficTests.BoxOf(world, car), TrafficTests.BoxOf(world, lorry)));
        }
        Assert.InRange(overlap, -1, 0);
    }

    /// <summary>The player's car is still beside the lane. Drivers who look for a gap must see that it is moving over.</summary>
    [Theory]
    [InlineData(0, false)]
    [InlineData(1.5f, true)]
    public void A_lane_is_taken_once_the_player_moves_over_to_it(float speed, bool isTaken)
    {
        using var city = new DrivenCity(1024, 0);
        PhysicsWorld.RunIn(GameLoop.Current);
        city.Run();
        var place = city.World.Single<RoadMap>().Places.First(place => !city.Graph.GetParallelPaths(place.Path).IsEmpty);
        var right = new Vector3(place.Direction.Z, 0, -place.Direction.X);
        city.Put(city.Graph.GetParallelPaths(place.Path)[0], place.Progress);
        var player = city.PutPlayer(place.Path, place.Progress);
        for (var frame = 0; frame < 5; frame++)
        {
            player.MoveTo(place.Position + right * (2.6f - speed * frame * DrivenCity.Step), player.Rotation);
            city.Run();
        }
        var isListed = !city.World.System<TrafficObstacleSystem>().Cars.EverybodyOn(place.Path).IsEmpty;
        player.Object.DestroyNow();
        Assert.Equal(isTaken, isListed);
    }

    /// <summary>A bus drives in circles, with other cars beside it.</summary>
    [Fact]
    public void A_bus_changes_lanes_where_its_route_needs_it()
    {
        using var city = new DrivenCity(1024, 120, hasLines: true, change: static network => network.Routes.Clear());
        var world = city.World;
        var lane = Enumerable.Range(0, city.Graph.Count)
            .First(path => !city.Graph.GetParallelPaths(path).IsEmpty && city.Graph.GetPathData(path).PathLength > 76);
        var (beside, back) = (city.Graph.GetParallelPaths(lane)[0], new List<int>());
        Assert.True(new PathSearch(city.Graph, TrafficGroupType.PublicTransport, changesAsCarsDo: true)
            .Find(city.Graph.GetConnectedPaths(beside)[0], [lane], default, back));
        var way = new Buffer<FixedRouteNodeElement>();
        foreach (var path in (int[])[lane, beside, .. back[..^1]])
            way.Add(new FixedRouteNodeElement { PathKey = path, StopProgress = -1, StopNode = -1 });
        var line = world.Create();
        world.Add(line, new TrafficPublicRouteSettings { TrafficPublicType = RouteType.Bus, MaxVehicleCount = 1 });
        world.Add(line, way);
        city.Run(2);
        var bus = world.Query().All<TrafficPublicIdleComponent, TrafficPathComponent>().First;
        var (changes, rounds, last) = (0, 0, -1);
        var touching = new HashSet<(Entity, Entity)>();
        for (var frame = 0; frame < 15_000 && rounds < 2; frame++)
        {
            city.Run();
            if (world.IsOn<TrafficChangingLaneEventTag>(bus))
                TrafficTests.FindTouching(city, touching);
            var path = world.Read<TrafficPathComponent>(bus).CurrentGlobalPathIndex;
            changes += last >= 0 && city.Graph.IsBeside(last, path) ? 1 : 0;
            rounds += path == lane && last != lane ? 1 : 0;
            last = path;
        }
        Assert.True(rounds == 2 && changes > 0, $"{changes} lane changes in {rounds} rounds of {way.Count} paths; now on path {last}.");
        Assert.DoesNotContain(touching, pair => pair.Item1 == bus || pair.Item2 == bus);
    }
}
