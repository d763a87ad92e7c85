/*
 * Runs a simulated city frame by frame and checks what becomes of orders given to its cars and
 * people. Each test builds its own DrivenCity, gives orders through the systems of its world, lets
 * Run advance the frames, and then reads components to see where somebody is and what he does. An
 * order shows its effect only after Run, so a check placed before it would see the old state.
 * Twenty-five frames make one second, so Run(250) stands for ten seconds. Listeners are added
 * before the orders whose reports they must catch.
 */
using System.Numerics;
using CitySim.Core;
using CitySim.Crowd;
using CitySim.Crowd.Fear;
using CitySim.Damage;
using CitySim.Navigation;
using CitySim.Npcs;
using CitySim.Roads;
using CitySim.Roads.Records;
using CitySim.Traffic;
using CitySim.Transit;
using Core.Ways;
using Engine;
using Engine.Entities;
using Veyra.Play.Missions;

namespace CityTests;

/// <summary>Cars and people go where the game sends them.</summary>
public class OrderTests
{
    /// <summary>
    /// Status reports in the order in which they came. xUnit creates a new instance of the class
    /// for each test case, so the list starts empty without being cleared.
    /// </summary>
    readonly List<(Entity Agent, PathStatus Status)> news = [];

    /// <summary>
    /// Follows one order through its whole life: the route is found, the car arrives, stands still
    /// while the order lasts, and joins the traffic again once the order is removed.
    /// </summary>
    [Fact]
    public void A_car_drives_to_its_goal_and_waits_until_it_is_released()
    {
        using var city = new DrivenCity(1024, 60);
        var world = city.World;
        // A fixed seed makes the choices drawn from this generator repeat from run to run.
        world.Random = new Random(3);
        var service = world.System<TrafficCustomPathService>();
        service.OnStatusUpdated += (agent, status) => news.Add((agent, status));
        city.Run(50);
        var roads = world.Single<RoadMap>();
        var car = city.Cars.First;
        var start = world.Read<LocalTransform>(car).Position;
        // Takes the farthest place from the car, so that the route is long. Only paths with
        // parallel ones qualify, because the check of the arrival accepts a neighbouring lane as
        // well.
        var end = roads.Places.Where(place => !city.Graph.GetParallelPaths(place.Path).IsEmpty)
            .MaxBy(place => Vector3.Distance(place.Position, start)).Path;
        Assert.True(service.SetFollowPath(car, end));
        city.Run(2);
        Assert.Equal([(car, PathStatus.Found)], news);
        var points = new List<Vector3>();
        service.GetPathPoints(car, points);
        // Measures the gaps between neighbouring points. A largest gap above 200 m would be a jump
        // in the route, and one below 1 m would mean that the points hardly lead anywhere. With
        // fewer than two points there is no gap, and Max throws.
        Assert.InRange(points.Zip(points.Skip(1), Vector3.Distance).Max(), 1, 200);
        // Looks at the status once a second and gives up after 400 seconds. The asserts that
        // follow then tell where the car got stuck.
        for (var second = 0; second < 400 && service.GetStatus(car) != PathStatus.Complete; second++)
            city.Run(25);
        var path = world.Read<TrafficPathComponent>(car).CurrentGlobalPathIndex;
        Assert.True(path == end || city.Graph.GetParallelPaths(end).Contains(path),
            $"The car is {service.GetStatus(car)} on path {path} instead of {end}.");
        var there = world.Read<LocalTransform>(car).Position;
        // The last node of the path on which the car really stands is used, which may be in a lane
        // beside the ordered one.
        Assert.InRange(Vector3.Distance(there, city.Graph.GetRouteNodes(path)[^1].Position), 0, 6);
        city.Run(250);
        // The positions must be exactly equal: a car that creeps forward during these ten seconds
        // hasn't stopped.
        Assert.Equal(there, world.Read<LocalTransform>(car).Position);
        Assert.True(service.RemoveFollowPath(car));
        // The first call has already removed the order, so there is nothing left to remove and the
        // answer is false.
        Assert.False(service.RemoveFollowPath(car));
        city.Run(2500);
        // A hundred seconds leave time for traffic in front of the car. More than 20 m can't be
        // mistaken for a small shift at the goal.
        Assert.True(Vector3.Distance(there, world.Read<LocalTransform>(car).Position) > 20);
    }

    [Fact]
    public void A_car_can_be_placed_where_no_other_one_stands()
    {
        // The city starts without traffic, so the only vehicle that can occupy the place is the
        // one put there by the test.
        using var city = new DrivenCity(1024, 0);
        city.Run(3);
        var spawner = city.World.System<TrafficSpawnerSystem>();
        var place = city.World.Single<RoadMap>().Places[40];
        // This model is refused with an empty entity. The place must stay free, as the lorry is
        // put there next.
        Assert.True(spawner.Put("Sledge", place).IsNone);
        var lorry = spawner.Put("Lorry", place);
        city.Run();
        Assert.InRange(Vector3.Distance(city.World.Read<LocalTransform>(lorry).Position, place.Position), 0, 1);
        // The first lorry has stood here for just one frame, so the same call that succeeded
        // before is now refused.
        Assert.True(spawner.Put("Lorry", place).IsNone);
        city.Run(100);
        // After four seconds the lorry must have left on its own, which shows that a placed
        // vehicle takes part in the traffic.
        Assert.InRange(Vector3.Distance(city.World.Read<LocalTransform>(lorry).Position, place.Position), 5, 100);
    }

    [Fact]
    public void The_taxi_of_a_cut_scene_drives_off_even_if_the_player_has_gone_indoors()
    {
        // SetResting and DisposeWorld take no world as an argument, so the city is given the one
        // that CreateWorld returned instead of making its own.
        var world = DefaultWorldUtils.CreateWorld();
        using var city = new DrivenCity(1024, 0, world: world);
        city.Run(3);
        var place = world.Single<RoadMap>().Places[40];
        var taxi = new SceneObject("Cut scene").Add<FilmTaxi>();
        taxi.Stop = place.Position;
        taxi.Call();
        // The taxi has 16 seconds to come to its stop. No other cars were asked for, so the first
        // one found is the taxi.
        city.Run(400);
        var car = city.Cars.First;
        Assert.InRange(Vector3.Distance(world.Read<LocalTransform>(car).Position, place.Position), 0, 3);

        // The scene object goes before the rest begins, so its end falls into the time when the
        // world is resting. The car is an entity of its own and must still drive off after the 28
        // seconds of rest.
        taxi.Object.Destroy();
        DefaultWorldUtils.SetResting(true);
        city.Run(700);
        DefaultWorldUtils.SetResting(false);
        city.Run(400);
        Assert.True(Vector3.Distance(world.Read<LocalTransform>(car).Position, place.Position) > 20);
        DefaultWorldUtils.DisposeWorld();
    }

    /// <summary>
    /// Searches are done in batches. Orders that can't be carried out, and the disappearance of an ordered car, are reported.
    /// </summary>
    [Fact]
    public void Many_orders_at_once_are_answered_in_batches()
    {
        // Lines are switched on because the test needs a bus, which has to refuse orders.
        using var city = new DrivenCity(1024, 130, hasLines: true);
        var world = city.World;
        var service = world.System<TrafficCustomPathService>();
        service.OnStatusUpdated += (agent, status) => news.Add((agent, status));
        city.Run(3);
        var cars = new List<Entity>();
        var bus = Entity.None;
        // Sorts the vehicles: one with the idle component of public transport becomes the bus,
        // trams are left out, and the others may receive orders. If several buses match, the last
        // one found is kept.
        foreach (var rows in city.Cars)
            foreach (var i in rows)
                if (rows.Has<TrafficPublicIdleComponent>())
                    bus = rows.Entities[i];
                else if (world.Read<TrafficTypeComponent>(rows.Entities[i]).TrafficGroup != CitySim.Roads.TrafficGroupType.Tram)
                    cars.Add(rows.Entities[i]);
        // Exactly 120 cars are needed for the batches counted below. With fewer, the negative
        // count makes RemoveRange throw.
        cars.RemoveRange(120, cars.Count - 120);
        // The bus is refused at once and mustn't appear among the reports later.
        Assert.False(service.SetFollowPath(bus, 0));
        // No path has this number, yet the orders are accepted. The goal is only looked up when
        // the search is done, so the failure arrives as a status.
        Assert.All(cars, car => Assert.True(service.SetFollowPath(car, 10_000_000)));
        // Holds the total number of answered cars after each frame, not the number answered in
        // that frame.
        List<int> answered = [];
        for (var frame = 0; frame < 7; frame++)
        {
            city.Run();
            answered.Add(cars.Count(car => service.GetStatus(car) == PathStatus.TargetNotExist));
        }
        // Up to 50 orders are answered in every third frame: 50 in the first, 50 more in the
        // fourth, and the remaining 20 in the seventh.
        Assert.Equal([50, 50, 50, 100, 100, 100, 120], answered);
        city.Run();
        // Both sides are sorted since the order of the reports doesn't matter. Equality then means
        // one report for each car, none twice and none for the bus.
        Assert.Equal(cars.OrderBy(car => car.Index), news.Select(item => item.Agent).OrderBy(car => car.Index));
        news.Clear();
        // This order has already failed, but the service still watches the car, so its
        // disappearance gives exactly one more report.
        world.Destroy(cars[0]);
        city.Run();
        Assert.Equal([(cars[0], PathStatus.AgentNotExist)], news);
    }

    [Fact]
    public void A_pedestrian_reaches_his_goal_even_if_he_is_scared_on_the_way()
    {
        using var city = new DrivenCity(1024, 0);
        var world = city.World;
        city.AddPeople(400, talking: 0);
        var service = world.System<PedestrianCustomPathService>();
        service.OnStatusUpdated += (agent, status) => news.Add((agent, status));
        city.Run(3);
        var graph = world.Single<PavementsReference>().Value.Graph;
        // Having a destination as well as a state marks somebody who can be sent along the
        // pavements.
        var person = world.Query().All<StateComponent, DestinationComponent>().First;
        var start = world.Read<LocalTransform>(person).Position;
        // Chooses the seat whose distance is closest to 150 m, so that the walk is long enough for
        // a wait and a fright. A seat at 140 m, which is 10 m off, wins over one at 165 m, which
        // is 15 m off.
        var end = Enumerable.Range(0, graph.Count).Where(node => graph[node].Type == PedestrianNodeType.Sit && graph[node].TrafficNode == 0)
            .MinBy(node => MathF.Abs(Vector3.Distance(graph[node].Position, start) - 150));
        Assert.True(service.SetFollowPath(person, end));
        city.Run(2);
        Assert.Equal([(person, PathStatus.Found)], news);
        // Holds the person back although his route has been found. In four seconds he may move 1 m
        // at most, and he sets off only after StartPath.
        service.ChangeIdleState(person, true);
        var waits = world.Read<LocalTransform>(person).Position;
        city.Run(100);
        Assert.InRange(Vector3.Distance(waits, world.Read<LocalTransform>(person).Position), 0, 1);
        service.StartPath(person);
        city.Run(500);
        // He has walked for 20 seconds when something frightening happens 2 m away. He must take
        // up his order again afterwards without a new call.
        world.System<AreaTriggerSystem>().CreateScaryTrigger(world.Read<LocalTransform>(person).Position + new Vector3(2, 0, 0));
        for (var second = 0; second < 500 && service.GetStatus(person) != PathStatus.Complete; second++)
            city.Run(25);
        // Compares the complete list, so neither the wait nor the fright may add a report: he is
        // on the way once and arrives once.
        Assert.Equal([(person, PathStatus.Found), (person, PathStatus.OnTheWay), (person, PathStatus.Complete)], news);
        Assert.InRange(Vector3.Distance(graph[end].Position, world.Read<LocalTransform>(person).Position), 0, 2);
        Assert.Equal(ActionState.Sitting, world.Read<StateComponent>(person).ActionState);

        // A player wants to sit on the bench, so the person must leave it.
        service.RemoveFollowPath(person);
        // The event carries the position of the seat, not the person. The order was removed first,
        // so it no longer ties him to the bench.
        MetrovaEvent.SendEvent(CityEvents.SeatNeeded, graph[end].Position);
        city.Run(200);
        Assert.NotEqual(ActionState.Sitting, world.Read<StateComponent>(person).ActionState);

        // A film is about to play in the street, so the people there must disappear.
        var place = world.Read<LocalTransform>(person).Position;
        // He stands in the middle of the 15 m circle, and his entity must be gone two frames
        // later.
        world.System<PedestrianSpawnerSystem>().SendAway(place, 15);
        city.Run(2);
        Assert.False(world.Exists(person));
    }

    /// <summary>
    /// Three cars side by side block the pavement. Routes round them are searched on other threads, so the person may have to ask more than
    /// once.
    /// </summary>
    [Fact]
    public void A_pedestrian_finds_a_route_round_parked_cars()
    {
        using var city = new DrivenCity(1024, 0);
        var world = city.World;
        city.AddPeople(1, talking: 0);
        // Four flat pieces of open ground meet at the origin, where the cars will stand. Each one
        // is finished before the next is added, so the ground is ready before the first frame.
        var map = new WayMap();
        for (var column = -1; column < 1; column++)
            for (var row = -1; row < 1; row++)
                Finish(map.Add(new WayGround(column, row, new short[WayGround.Cells * WayGround.Cells])));
        world.System<NavMeshObstacleLoader>().Ways = map;
        city.Run(2);
        var person = world.Query().All<StateComponent, DestinationComponent>().First;
        var goal = new Vector3(0, 0, 24);
        // The straight line from here to the goal runs along X = 0 and through the middle car, so
        // he can't arrive without going round.
        world.Write<LocalTransform>(person) = new LocalTransform(new Vector3(0, 0, -10), Quaternion.Identity);
        // No street leads to this place.
        world.Write<DestinationComponent>(person) = new DestinationComponent { Value = goal };
        world.Write<StateComponent>(person) = new StateComponent(ActionState.MovingToNextTargetPoint);
        // The goal belongs to no node, so the system that handles nodes is kept out of this walk.
        world.System<PedestrianNodeSystem>().Enabled = false;
        for (var x = -1; x <= 1; x++)
            new SceneObject("car") { Transform = { Position = new Vector3(x * 1.9f, 0, 0) } }.Add<CarMarker>();
        // Count the frames in which he followed a route, and those in which he was inside the
        // block of cars.
        var (steered, within) = (0, 0);
        for (var frame = 0; frame < 3000 && Vector3.Distance(world.Read<LocalTransform>(person).Position, goal) > 0.5f; frame++)
        {
            city.Run();
            // Asks for a route and waits for the answer, which gives searches on other threads
            // time to finish. Otherwise the frames could run far ahead of them.
            Finish(map.Find(default, goal));
            var place = world.Read<LocalTransform>(person).Position;
            steered += world.Read<PedestrianMovementSettings>(person).SteeringTarget != null ? 1 : 0;
            // One rectangle covers the three cars and the gaps between them. The outer cars are
            // centred 1.9 m from the middle, so 2.7 m reaches 0.8 m past their centres, and
            // squeezing between two cars counts as being inside.
            within += MathF.Abs(place.X) < 2.7f && MathF.Abs(place.Z) < 2.1f ? 1 : 0;
        }
        Assert.InRange(Vector3.Distance(world.Read<LocalTransform>(person).Position, goal), 0, 0.5f);
        // Both counts are needed: the first shows that he really used a route, the second that it
        // led round the cars.
        Assert.True(steered > 0 && within == 0, $"The person was on a route for {steered} frames, and inside a car for {within}.");
        Assert.InRange(world.Read<PedestrianMovementSettings>(person).HeldUp, 0, 2);
    }

    /// <summary>There is no ground beyond 10 m. An officer is after somebody who walks along there, or swims.</summary>
    [Theory]
    [InlineData(8, 8)]
    [InlineData(14, 10)]
    public void An_officer_stops_where_the_way_ends(float goal, float stops)
    {
        using var city = new DrivenCity(1024, 0);
        var world = city.World;
        var map = new WayMap();
        var heights = new short[WayGround.Cells * WayGround.Cells];
        // The cells are stored row after row along Z, so the first 10 m take up 10 * CellsPerMetre
        // rows of Cells entries. Those stay at height zero, and the rest of the array is closed.
        Array.Fill(heights, WayGround.Closed, 10 * WayGround.CellsPerMetre * WayGround.Cells, heights.Length
            - 10 * WayGround.CellsPerMetre * WayGround.Cells);
        Finish(map.Add(new WayGround(0, 0, heights)));
        world.System<NavMeshObstacleLoader>().Ways = map;
        // The officer is put together from the components he needs here, without a spawner, and
        // starts on open ground at Z = 2.
        var officer = world.Create();
        world.Add(officer, new LocalTransform(new Vector3(20, 0, 2), Quaternion.Identity));
        world.Add(officer, new NpcMovementComponent(runningSpeed: 5));
        world.Add<NpcTargetComponent>(officer);
        world.Add<InputComponent>(officer);
        world.Add<AliveTag>(officer);
        for (var frame = 0; frame < 200; frame++)
        {
            // The hunted one walks 0.06 m a frame, or 1.5 m/s, from X = 20 and stops at 30 in
            // frame 167. The officer runs at up to 5 m/s, so he has time to catch up in the 33
            // frames that remain.
            var hunted = new Vector3(MathF.Min(20 + frame * 0.06f, 30), 0, goal);
            world.Write<NpcTargetComponent>(officer).MovementTargetPosition = hunted;
            city.Run();
            Finish(map.Find(default, hunted));
        }
        var place = world.Read<LocalTransform>(officer).Position;
        // A goal at 8 m is reached, while for one at 14 m the officer stops at the edge, at 10 m.
        Assert.Equal(stops, place.Z, 0.4f);
        // He must follow sideways along the edge too, and not stay where he first met it.
        Assert.Equal(30, place.X, 0.4f);
    }

    /// <summary>
    /// Blocks until the task is completed and lets other threads run meanwhile. A failed or
    /// cancelled task counts as completed, and its exception isn't thrown here.
    /// </summary>
    static void Finish(Task task)
    {
        while (!task.IsCompleted)
            Thread.Yield();
    }

    [Fact]
    public void Arrivals_at_nodes_and_paths_are_reported_to_listeners()
    {
        using var city = new DrivenCity(1024, 60);
        var world = city.World;
        // Most of these people stand in groups and talk. Only a large crowd has enough people who walk.
        city.AddPeople(1000, talking: 0);
        city.Run(10);
        var (car, person) = (city.Cars.First, Entity.None);
        // Looks for somebody who is walking. The loops don't stop at the first match, so the last
        // one found is used.
        foreach (var rows in world.Query().All<StateComponent>())
            foreach (var i in rows)
                if (rows.Read<StateComponent>()[i].ActionState == ActionState.MovingToNextTargetPoint)
                    person = rows.Entities[i];
        var graph = world.Single<PavementsReference>().Value.Graph;
        var here = world.Read<LocalTransform>(person).Position;
        // The node is more than 20 m away, so the person isn't there already, and less than 60 m,
        // so he can arrive in the time given.
        var node = Enumerable.Range(0, graph.Count)
            .First(node => graph[node].Type == PedestrianNodeType.Default && Vector3.Distance(graph[node].Position, here) is > 20 and < 60);
        // This path directly follows the one the car is on, so the car has to enter it anew.
        var path = city.Graph.GetConnectedPaths(world.Read<TrafficPathComponent>(car).CurrentGlobalPathIndex)[0];
        var (walkers, drivers) = (new List<Entity>(), new List<Entity>());
        var triggers = world.System<TriggerNodeService>();
        // Listening starts before the orders are given, so that an early arrival isn't missed.
        triggers.ListenToNode(node, walkers.Add);
        triggers.ListenToPath(path, drivers.Add);
        world.System<TrafficCustomPathService>().SetFollowPath(car, path);
        world.System<PedestrianCustomPathService>().SetFollowPath(person, node);
        city.Run(4000);
        Assert.Contains(person, walkers);
        // Other cars may use the path too. This form of Single only demands that the given car
        // occurs exactly once, so its stay on the path mustn't be reported again.
        Assert.Single(drivers, car);
        // Each mention of drivers.Add makes a new delegate, but delegates with the same list and
        // method are equal, so this removes the one added earlier.
        triggers.StopPath(path, drivers.Add);
        triggers.StopNode(node, walkers.Add);
        walkers.Clear();
        drivers.Clear();
        city.Run(1000);
        Assert.Empty(walkers.Concat(drivers));
    }

    /// <summary>The test turns the end of a road and a seat into exits, like those at the edge of the city.</summary>
    [Fact]
    public void Cars_and_pedestrians_are_reported_and_removed_at_exit_nodes()
    {
        using var city = new DrivenCity(1024, 0, change: static network =>
        {
            // Picks the end of a road longer than 60 m. Here and below, the changed copy made by
            // the with expression has to be stored back in the list to take effect.
            var road = network.Paths.First(static path => path is { SourceSide: LaneSide.Left, Length: > 60, TargetPath: 0 }).TargetNode;
            var at = network.Nodes.FindIndex(node => node.Id == road);
            network.Nodes[at] = network.Nodes[at] with { Type = TrafficNodeType.DestroyVehicle };
            at = network.PedestrianNodes.FindIndex(static node => node.Type == PedestrianNodeType.Sit);
            network.PedestrianNodes[at] = network.PedestrianNodes[at] with { Type = PedestrianNodeType.TriggerAndDestroy };
        });
        var world = city.World;
        // Most of these people stand in groups and talk. Only a large crowd has enough people who walk.
        city.AddPeople(1000, talking: 0);
        city.Run(10);
        // The car starts 10 m along a path of more than 60 m, so over 50 m are left to gather
        // speed before the exit.
        var car = city.Put(Enumerable.Range(0, city.Graph.Count)
            .First(path => city.Graph.GetPathData(path) is { EndsOutside: true, PathLength: > 60 }), 10);
        var graph = world.Single<PavementsReference>().Value.Graph;
        var node = Enumerable.Range(0, graph.Count).First(node => graph[node].Type == PedestrianNodeType.TriggerAndDestroy);
        // Finds the walking person nearest to the exit. Starting with the largest float lets the
        // first candidate win, and people who stand and talk are passed over even if they are
        // closer.
        var (person, least) = (Entity.None, float.MaxValue);
        foreach (var rows in world.Query().All<StateComponent, LocalTransform>())
            foreach (var i in rows)
                if (Vector3.Distance(rows.Read<LocalTransform>()[i].Position, graph[node].Position) is var distance && distance < least
                    && rows.Read<StateComponent>()[i].ActionState == ActionState.MovingToNextTargetPoint)
                    (person, least) = (rows.Entities[i], distance);
        var heard = new List<Entity>();
        world.System<TriggerNodeService>().ListenToNode(node, heard.Add);
        Assert.True(world.System<PedestrianCustomPathService>().SetFollowPath(person, node));
        var slowest = float.MaxValue;
        // Ends as soon as both are gone, or after two minutes.
        for (var frame = 0; frame < 3000 && (world.Exists(person) || world.Exists(car)); frame++)
        {
            city.Run();
            // The first four seconds are left out because the car is still speeding up. Once it
            // has been removed there is no speed to read.
            if (frame > 100 && world.TryRead<SpeedComponent>(car, out var speed))
                slowest = MathF.Min(slowest, speed.Value);
        }
        Assert.False(world.Exists(car) || world.Exists(person));
        // A car leaving the city must drive out at speed and not brake as if the road ended there.
        Assert.True(slowest > 3, $"The car slows down to {slowest} m/s.");
        Assert.Contains(person, heard);
    }
}
