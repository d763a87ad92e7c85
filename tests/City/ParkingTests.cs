/*
 * Checks how cars take, keep and leave the parking places at the kerb. Each test sets a
 * TrafficParkingConfig, which controls the share of places that are filled and how long cars stay,
 * then runs the city at 25 frames a second. Occupancy is read from the Parking member of the
 * RoadMap, and the stage of a car from its TrafficParkingComponent. Many limits are shares of the
 * number of places or cars, because the exact counts depend on chance.
 */
using System.Numerics;
using City;
using CitySim.Crowd;
using CitySim.Damage;
using CitySim.Roads;
using CitySim.Traffic;
using CitySim.Traffic.Parking;
using Engine;
using Engine.Entities;
using Engine.Physics;

namespace CityTests;

public class ParkingTests
{
    /// <summary>
    /// Models in the city plan that count as standing vehicles in the long test, where parking cars
    /// mustn't overlap them.
    /// </summary>
    static readonly string[] standing = ["Saloon", "Compact", "Sports", "Taxi", "Pickup", "Van", "Police"];

    [Fact]
    public void Some_parking_places_are_taken_from_the_start_and_their_cars_drive_off()
    {
        // No driving cars are requested, so the traffic counted later comes from the parking
        // places.
        using var city = new DrivenCity(1024, 0);
        city.World.SetConfig(new TrafficParkingConfig { IdleDuration = new(1, 20), ParkedShare = 0.5f });
        city.Run(10);
        var parking = city.World.Single<RoadMap>().Parking;
        var places = city.Graph.Places.Length;
        // Half of the places should be filled, and chance may move that to between a quarter and
        // three quarters. For 80 places that means 20 to 60.
        Assert.InRange(Enumerable.Range(0, places).Count(place => !parking.CarAt(place).IsNone), places / 4, places * 3 / 4);
        // Pedestrians find cars by the node beside a place, so the same occupancy is checked from
        // their side too.
        var nodes = Enumerable.Range(0, places).Select(place => city.Graph.Places[place].PedestrianNode).ToList();
        Assert.True(nodes.Count(parking.HasWaitingCar) > places / 4);
        // From now on no more parked cars are added.
        city.World.SetConfig(new TrafficParkingConfig { IdleDuration = new(1, 20), ParkedShare = 0 });
        // A minute is three times the longest stay, so the cars parked at the start have had time
        // to leave.
        city.Run(1500);
        Assert.True(city.CountDriving() > places / 8);
        Assert.InRange(Enumerable.Range(0, places).Count(place => !parking.CarAt(place).IsNone), 0, places / 10);
    }

    /// <summary>In the place of a player's vehicle, or too close before it, the two would push each other over.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(3.5f)]
    public void No_car_is_parked_where_a_vehicle_stands(float before)
    {
        using var city = new DrivenCity(1024, 0);
        var (way, parking) = (city.Graph.Places[0].WayIn, city.World.Single<RoadMap>().Parking);
        // The last distance of the way in is its full length. With 0 the player stands on the
        // parking place itself, with 3.5 he stands that many metres before it.
        var player = city.PutPlayer(way, city.World.Single<RoadMap>().Distances.Of(way)[^1] - before);
        city.Run(5);
        // Filling starts only now, when the player already stands there. A share of 1 asks for a
        // car in each place, so the first one stays empty only because of him.
        city.World.SetConfig(new TrafficParkingConfig { IdleDuration = new(1, 20), ParkedShare = 1 });
        city.Run(200);
        // The player is removed before the asserts, so a failure doesn't leave him behind. No
        // frame runs in between, so the place can't be filled meanwhile.
        player.Object.DestroyNow();
        Assert.True(parking.CarAt(0).IsNone);
        // Other places must have been filled, or the test would pass when no car is parked
        // anywhere.
        Assert.InRange(Enumerable.Range(0, city.Graph.Places.Length).Count(place => !parking.CarAt(place).IsNone), 10, int.MaxValue);
    }

    /// <summary>Parked and driving cars disappear from the place of a film. Those farther away stay.</summary>
    [Fact]
    public void Cars_make_room_for_a_film()
    {
        const float room = 150;
        using var city = new DrivenCity(1024, 200);
        city.World.SetConfig(new TrafficParkingConfig { IdleDuration = new(50, 100), ParkedShare = 0.7f });
        city.Run(10);
        var place = city.Graph.Places[city.Graph.Places.Length / 2].Position;
        var (before, all) = (CountNear(), city.Cars.Count);
        // With no cars wanted, the spawner has no reason to replace those that are sent away.
        city.World.SetConfig(new TrafficCarSpawnerConfig { PreferableCount = 0 });
        city.World.System<TrafficSpawnerSystem>().SendAway(place, room);
        city.Run(50);
        // Makes sure the scene suits the test: there are cars to remove, and at least half of them
        // stand outside the circle.
        Assert.InRange(before, 5, all / 2);
        // Two cars are allowed because others may drive into the circle during the two seconds.
        Assert.InRange(CountNear(), 0, 2);
        // With 300 cars, 60 of them near, 220 to 270 must remain. At least half of the near ones
        // have to be gone, and no more than about 20 may vanish elsewhere.
        Assert.InRange(city.Cars.Count, all - before - 20, all - before / 2);

        int CountNear()
        {
            var count = 0;
            foreach (var rows in city.Cars)
                foreach (var i in rows)
                    count += Vector3.Distance(city.World.Read<LocalTransform>(rows.Entities[i]).Position, place) < room ? 1 : 0;
            return count;
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_pedestrian_gets_into_a_parked_car_and_drives_off_unless_shot(bool isShot)
    {
        using var city = new DrivenCity(1024, 0);
        city.World.SetConfig(new TrafficParkingConfig { IdleDuration = new(1, 20), ParkedShare = 1 });
        // Nobody is added, but the call still comes before the pavements are read, as in the other
        // tests that use them.
        city.AddPeople(0);
        city.Run(10);
        var (parking, graph) = (city.World.Single<RoadMap>().Parking, city.World.Single<PavementsReference>().Value.Graph);
        var node = Enumerable.Range(0, graph.Count).First(parking.HasWaitingCar);
        // The person starts at a neighbouring node, so he has only one stretch to walk to the car.
        var from = graph.GetConnected(node)[0];
        city.World.System<PedestrianSpawnerSystem>().LetOut(from, graph[node].Position);
        city.Run();
        // The newcomer is recognised by not talking, since people who stand and talk may be in the
        // city as well.
        var person = Entity.None;
        foreach (var rows in city.World.Query().All<StateComponent>())
            foreach (var i in rows)
                if (rows.Read<StateComponent>()[i].ActionState != ActionState.Talking)
                    person = rows.Entities[i];
        // Sends him to the node with the car, and names the node he came from as the previous one.
        city.World.Write<DestinationComponent>(person) = new DestinationComponent
            { PreviousDestinationNode = from, DestinationNode = node, Value = graph[node].Position };
        city.Run(25);
        Assert.Equal(ActionState.Driving, city.World.Read<StateComponent>(person).ActionState);
        // The shot falls while he is getting in: his state is already Driving, but he still exists
        // as a person.
        if (isShot)
            city.World.System<EntityDamageEventConsumerSystem>().Add(new DamageHitData(person, 5, Vector3.UnitZ, default));
        city.Run(100);
        Assert.False(city.World.Exists(person));
        // He is gone in both cases. The car tells them apart: it has left with a living driver and
        // still waits if he was shot.
        Assert.Equal(isShot, parking.HasWaitingCar(node));
    }

    /// <summary>
    /// A driver at the kerb wants to drive off while the player comes along, or while an endless queue of cars creeps past.
    /// </summary>
    [Theory]
    [InlineData("the player", 1, 8)]
    [InlineData("a queue", 20, 60)]
    public void A_parked_driver_waits_for_others_but_not_for_ever(string comes, float least, float most)
    {
        using var city = new DrivenCity(1024, 0);
        PhysicsWorld.RunIn(GameLoop.Current);
        var world = city.World;
        // Without any idle time the driver wants to leave at once, and a share of 0 keeps other
        // places from being filled.
        world.SetConfig(new TrafficParkingConfig { IdleDuration = default, ParkedShare = 0 });
        city.Run();
        var roads = world.Single<RoadMap>();
        // Looks for a place whose way out lies 40 to 60 m along a lane of more than 76 m. The
        // player starts near the beginning at 10 m/s and so needs four to six seconds to get
        // there, which leaves the driver something to wait for.
        var place = Enumerable.Range(0, city.Graph.Places.Length).First(place => city.Graph.Places[place].Area < 0
            && roads.Distances.LaneUnder(city.Graph.Places[place].WayOut) is var share && share.From + share.Shift is > 40 and < 60
            && roads.Distances.Of(share.Lane)[^1] > 76);
        var lane = roads.Distances.LaneUnder(city.Graph.Places[place].WayOut);
        var car = city.Park(place);
        // The player or the queue appears only when the engine is being started, so the measured
        // wait doesn't include the time before.
        while (world.Read<TrafficParkingComponent>(car).State != ParkingState.StartingEngine)
            city.Run();
        var player = comes == "the player" ? city.PutPlayer(lane.Lane, 0.1f) : null;
        // Zero means that the moment hasn't come yet. The way begins at 0.1, where the player was
        // put.
        var (ready, passed, way, touching) = (0.0, 0.0, 0.1f, new HashSet<(Entity, Entity)>());
        var last = Entity.None;
        // Fills the lane from front to back, 7 m apart. A lane of 80 m gets cars at 74, 67 and so
        // on down to 11. Going backwards leaves the rearmost car in last, which the loop below
        // relies on.
        for (var at = roads.Distances.Of(lane.Lane)[^1] - 6; player == null && at > 9; at -= 7)
            Join(at);
        for (var frame = 0; frame < 2500 && world.IsOn<TrafficParkingComponent>(car); frame++)
        {
            // The player moves 0.4 m a frame and is switched off at the end of the lane. In the
            // other case a new car joins at 2 m when the last one is more than 6.5 m from there,
            // so the queue never ends.
            if (player != null && way < roads.Distances.Of(lane.Lane)[^1])
                city.Drive(player, lane.Lane, way += 10 * DrivenCity.Step);
            else if (player != null)
                player.Object.IsActive = false;
            else if (Vector3.Distance(world.Read<LocalTransform>(last).Position, roads.PlaceAt(lane.Lane, 2).Position) > 6.5f)
                Join(2);
            city.Run();
            TrafficTests.FindTouching(city, touching);
            // Notes the first moment when the engine runs and, below, the first when the car pulls
            // out. If it never pulls out, the difference is negative and falls outside the
            // expected range.
            if (ready == 0 && world.Read<TrafficParkingComponent>(car).State != ParkingState.StartingEngine)
                ready = Time.Now;
            if (passed == 0 && world.Read<TrafficParkingComponent>(car).State == ParkingState.DrivingOut)
                passed = Time.Now;
        }
        player.Alive()?.Object.DestroyNow();
        Assert.False(world.IsOn<TrafficParkingComponent>(car));
        Assert.InRange(passed - ready, least, most);
        Assert.Empty(touching);

        // Adds a car that creeps at 2 m/s at most and remembers it as the end of the queue.
        void Join(float progress)
        {
            last = city.Put(lane.Lane, progress);
            world.Write<TrafficSettingsComponent>(last).MaxSpeed = 2;
        }
    }

    /// <summary>Runs twenty minutes in a city whose drivers choose parking places more often than usual.</summary>
    [Fact]
    public void Cars_use_nearly_all_parking_places_without_touching_others()
    {
        // Degrees by which a car turns while it drives one metre.
        const float sharpestTurn = 25;
        // Parking nodes get eight times their weight, so that twenty minutes are enough to try
        // nearly every place.
        using var city = new DrivenCity(1024, 300, usesWorkers: false, change: static network =>
        {
            // The loop variable refers to the element inside the list, so assigning to it changes
            // the network. The list mustn't grow or shrink while the span is in use.
            foreach (ref var node in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(network.Nodes))
                if (node.Type == TrafficNodeType.Parking)
                    node = node with { Weight = node.Weight * 8 };
        });
        var world = city.World;
        world.SetConfig(new TrafficParkingConfig { IdleDuration = new(5, 10), ParkedShare = 0 });
        var parkings = world.Query().All<TrafficParkingComponent>();
        // The sets hold numbers of places, so a place that is used repeatedly counts once.
        // Contacts are kept as text that explains a failure.
        var (parked, left, touching) = (new HashSet<int>(), new HashSet<int>(), new HashSet<string>());
        var (headings, onTheSpot) = (new Dictionary<Entity, (int Frame, float Heading)>(), 0f);
        // Uses the same size as the city above, so the standing vehicles of the plan are where the
        // city has them.
        var plan = CityPlan.Make(1024);
        var props = plan.Things.Concat(plan.Vehicles).Where(static thing => standing.Contains(thing.Model)).ToList();
        for (var frame = 0; frame < 20 * 60 * 25; frame++)
        {
            city.Run();
            foreach (var rows in parkings)
                foreach (var i in rows)
                {
                    var parking = rows.Read<TrafficParkingComponent>()[i];
                    if (parking.State == ParkingState.Standing)
                        parked.Add(parking.Place);
                    if (parking.State == ParkingState.DrivingOut)
                        left.Add(parking.Place);
                    var heading = Angles.FromRotation(rows.Read<LocalTransform>()[i].Rotation).Y;
                    // Only headings from consecutive frames are compared, because a car that parks
                    // again later would have an outdated one. At 5 m/s a car covers 0.2 m a frame
                    // and may turn 5 degrees, so a turn of 5.5 leaves 0.5 as turning on the spot.
                    if (headings.TryGetValue(rows.Entities[i], out var before) && before.Frame == frame - 1)
                        onTheSpot = MathF.Max(onTheSpot, MathF.Abs(Angles.Difference(before.Heading, heading))
                            - rows.Read<SpeedComponent>()[i].Value * DrivenCity.Step * sharpestTurn);
                    headings[rows.Entities[i]] = (frame, heading);
                    // Overlaps are looked for five times a second, which keeps the number of
                    // comparisons down over 30,000 frames.
                    if (frame % 5 == 0)
                        FindTouching(TrafficTests.BoxOf(world, rows.Entities[i]), parking);
                }
        }
        var places = city.Graph.Places.Length;
        Assert.InRange(parked.Count, places * 9 / 10, places);
        // Cars must also get out again. Up to ten places may still hold their first car at the
        // end.
        Assert.InRange(left.Count, parked.Count - 10, parked.Count);
        Assert.Empty(touching);
        Assert.InRange(onTheSpot, 0, 1);
        Assert.InRange(city.CountDriving(), 150, 300);

        // Compares one parking car with cars within 9 m and standing vehicles within 7 m. The
        // distance is checked first because it is cheaper than the overlap of two turned boxes,
        // and small overlaps are tolerated.
        void FindTouching((Entity Car, Vector3 Place, Vector3 Ahead, Vector3 Extents) car, in TrafficParkingComponent parking)
        {
            foreach (var rows in city.Cars)
                foreach (var i in rows)
                    if (rows.Entities[i] != car.Car && Vector3.Distance(rows.Read<LocalTransform>()[i].Position, car.Place) < 9
                        && TrafficTests.Overlap(car, TrafficTests.BoxOf(world, rows.Entities[i])) > 0.2f)
                        touching.Add($"{car.Car} and {rows.Entities[i]}, {parking.State} at {parking.Place}");
            // Standing vehicles share one box size whatever their model, turned by their angle in
            // the plan.
            foreach (var prop in props)
                if (Vector3.Distance(prop.Place, car.Place) < 7 && TrafficTests.Overlap(car, (default, prop.Place,
                    Vector3.Transform(Vector3.UnitZ, Angles.ToRotation(new Vector3(0, prop.Turn, 0))),
                    new Vector3(0.85f, 0.7f, 2.1f))) > 0.1f)
                    touching.Add($"{prop}, {parking.State} at {parking.Place}, area {city.Graph.Places[parking.Place].Area}");
        }
    }
}
