/*
 * Runs a whole simulated city and checks what damage and collisions do to cars, trams and things
 * beside the road. A test builds a DrivenCity, advances it with city.Run, since effects only show
 * after steps, and then strikes a vehicle through CarHits.Hit or puts physics bodies in its way.
 * Results are read back from components, entity queries and counters fed by MetrovaEvent. Those
 * subscriptions are static, so a test that subscribes clears them at its end, and scene objects
 * are destroyed by hand.
 */
using System.Numerics;
using CitySim.Core;
using CitySim.Crowd;
using CitySim.Damage;
using CitySim.Police;
using CitySim.Props;
using CitySim.Traffic;
using CitySim.Traffic.Wheels;
using CitySim.Traffic.Wrecks;
using CitySim.Transit;
using Engine;
using Engine.Entities;
using Engine.Physics;

namespace CityTests;

/// <summary>Tests damage to cars of the traffic.</summary>
public class WreckTests
{
    [Fact]
    public void A_damaged_car_smokes_burns_and_explodes_and_its_wreck_is_removed_out_of_view()
    {
        using var city = new DrivenCity(1024, 20);
        PhysicsWorld.RunIn(GameLoop.Current);
        city.Run(10);
        var world = city.World;
        var health = world.System<CarHealthSystem>();
        var wrecks = world.Query().All<CarWreck>();
        var blasts = 0;
        MetrovaEvent.Subscribe(CityEvents.CarExplodes, _ => blasts++);
        var car = city.Cars.First;
        // Damage adds up over the hits: totals of 50, 90 and 130 must give stages 0, 1 and 2.
        // Assert.Single also proves that repeated hits keep one entry for the car.
        foreach (var (damage, stage) in new[] { (50, 0), (40, 1), (40, 2) })
        {
            Hit(damage);
            Assert.Equal((car, stage), Assert.Single(health.Damaged.ToArray()));
        }
        // Time alone must not raise the damage: at a total of 130 the car has to outlast 300
        // steps.
        city.Run(300);
        Assert.True(world.Exists(car) && blasts == 0, "A car that only smokes must not explode.");
        // This brings the total to 170, enough to make the car explode, but not within the next 40
        // steps, because its transform is still read below.
        Hit(40);
        city.Run(40);
        // The second car stands bumper to bumper with the first.
        var place = world.Read<LocalTransform>(car);
        var next = city.Put(world.Read<TrafficPathComponent>(car).CurrentGlobalPathIndex, 1);
        world.Write<TrafficStateComponent>(next).TrafficIdleState = TrafficIdleState.Parking;
        // The offset is turned by the first car's rotation, so the second car stands 4.5 behind it
        // whichever way the road runs.
        city.Move(next, place.Position + Vector3.Transform(new Vector3(0, 0, -4.5f), place.Rotation), 0);
        world.Write<LocalTransform>(next).Rotation = place.Rotation;
        city.Run(90);
        Assert.Equal((false, true), (world.Exists(car), world.Exists(next)));
        // One blast and one wreck, with nothing left in the damaged list, show that the explosion
        // did not damage the neighbour.
        Assert.Equal((1, 1, 0), (blasts, wrecks.Count, health.Damaged.Length));
        // The car entity is gone by now, so this hit must be ignored and not cause a second blast.
        Hit(10);
        city.Run(260);
        Assert.Equal((1, 0), (blasts, wrecks.Count));
        MetrovaEvent.Clear();

        // Steps twice after the hit so that the systems have handled it before the caller asserts.
        void Hit(int damage)
        {
            CarHits.Hit(world, car, damage, Vector3.Zero, Vector3.UnitZ, FactionType.Player);
            city.Run(2);
        }
    }

    [Fact]
    public void A_burning_tram_is_removed_as_a_whole_after_its_passengers_have_fled()
    {
        using var city = new DrivenCity(1024, 0, hasLines: true);
        PhysicsWorld.RunIn(GameLoop.Current);
        city.AddPeople(0, talking: 0);
        city.Run(2);
        var world = city.World;
        var wagons = world.Query().All<TrafficWagonComponent>();
        var people = world.Query().All<StateComponent>();
        var count = wagons.Count;
        // Two trams are used up below, one by fire and one by the player's car.
        Assert.True(count >= 2);
        var wagon = wagons.First;
        var tram = world.Read<TrafficWagonComponent>(wagon).OwnerEntity;
        // Leaves ten places taken, so ten passengers are aboard. With the driver that makes the 11
        // people expected below.
        world.Write<CarCapacityComponent>(tram).AvailableCapacity = world.Read<CarCapacityComponent>(tram).MaxCapacity - 10;
        var before = people.Count;
        foreach (var half in new[] { wagon, tram })
            CarHits.Hit(world, half, 80, Vector3.Zero, Vector3.UnitZ, FactionType.Player);
        city.Run(60);
        // The passengers and the driver get out.
        Assert.Equal((0, 11), (world.Read<CarCapacityComponent>(tram).Aboard, people.Count - before));
        city.Run(100);
        // One tram leaves two wrecks, one for each half, while only one wagon disappears from the
        // query.
        Assert.Equal((false, count - 1, 2), (world.Exists(tram), wagons.Count, world.Query().All<CarWreck>().Count));

        // A player's car appears on the rear half of the next tram.
        var vehicle = new SceneObject("vehicle") { Transform = { Position = world.Read<LocalTransform>(wagons.First).Position } };
        vehicle.Add<CarMarker>();
        city.Run(2);
        Assert.Equal(count - 2, wagons.Count);
        vehicle.DestroyNow();
        MetrovaEvent.Clear();
    }

    [Fact]
    public void Passengers_of_a_vehicle_that_explodes_at_once_die()
    {
        using var city = new DrivenCity(1024, 0, hasLines: true);
        PhysicsWorld.RunIn(GameLoop.Current);
        city.AddPeople(0, talking: 0);
        city.Run(2);
        var world = city.World;
        var tram = world.Read<TrafficWagonComponent>(world.Query().All<TrafficWagonComponent>().First).OwnerEntity;
        world.Write<CarCapacityComponent>(tram).AvailableCapacity = world.Read<CarCapacityComponent>(tram).MaxCapacity - 10;
        var dead = 0;
        MetrovaEvent.Subscribe(CityEvents.PedestrianDied, (_, _) => dead++);
        // A hit this large leaves no burning time in which people could get out, so the ten
        // passengers and the driver all count as dead.
        CarHits.Hit(world, tram, 10_000, Vector3.Zero, Vector3.UnitZ, FactionType.Player);
        city.Run(5);
        Assert.Equal((false, 11), (world.Exists(tram), dead));
        MetrovaEvent.Clear();
    }

    [Fact]
    public void The_officer_in_a_patrol_car_that_explodes_at_once_dies()
    {
        using var city = new DrivenCity(1024, 0);
        city.PaveAll();
        city.AddPeople(0, talking: 0);
        var player = new SceneObject("player").Add<RuntimeEntityAuthoring>();
        player.IsLocalPlayer = true;
        city.Run(2);
        var chase = city.World.System<ChaserController>();
        chase.StartChase();
        // A patrol car does not appear at once, and Cars[0] below needs the list to be filled.
        while (chase.Cars.IsEmpty)
            city.Run();
        var car = chase.Cars[0].Entity;
        var dead = 0;
        MetrovaEvent.Subscribe(CityEvents.PedestrianDied, (_, _) => dead++);
        CarHits.Hit(city.World, car, 10_000, Vector3.Zero, Vector3.UnitZ, FactionType.Player);
        city.Run(5);
        Assert.Equal((false, 1), (city.World.Exists(car), dead));
        player.Object.DestroyNow();
        MetrovaEvent.Clear();
    }

    [Fact]
    public void A_tram_pushes_things_off_its_rails()
    {
        using var city = new DrivenCity(1024, 0, hasLines: true);
        city.PaveAll();
        city.Run(2);
        var world = city.World;
        var tram = world.Query().All<TrainComponent, HasDriverTag>().First;
        // Waits until the tram moves at 5 or more, for at most 3000 steps. Its place is read only
        // afterwards, as the crate is set relative to it.
        for (var i = 0; i < 3000 && world.Read<SpeedComponent>(tram).Value < 5; i++)
            city.Run();
        var place = world.Read<LocalTransform>(tram);
        world.CullPoint = place.Position;
        var ahead = Vector3.Transform(Vector3.UnitZ, place.Rotation);
        // The crate lies 9 ahead of the tram, raised by 0.3, which is half its edge of 0.6.
        var start = place.Position + ahead * 9 + new Vector3(0, 0.3f, 0);
        var crate = new SceneObject("crate") { Transform = { Position = start } }.Add<RigidBody>();
        crate.Object.Add<BoxCollider>().Size = new Vector3(0.6f);
        crate.Mass = 40;
        city.Run(400);
        var way = crate.Transform.Position - start;
        // The tram began about 9 from this point, so a distance above 10 means it was not stopped
        // by the crate.
        Assert.True(Vector3.Distance(world.Read<LocalTransform>(tram).Position, start) > 10);
        // The second vector is level and at right angles to the track: ahead (0, 0, 1) gives (1,
        // 0, 0). The dot product is thus the sideways shift alone, and Abs accepts either side. A
        // crate merely shoved along the rails would fail.
        Assert.InRange(MathF.Abs(Vector3.Dot(way, new Vector3(ahead.Z, 0, -ahead.X))), 1.6f, 8);
        crate.Object.DestroyNow();
    }

    [Fact]
    public void A_car_that_is_pushed_off_the_road_knocks_over_a_lamp()
    {
        using var city = new DrivenCity(1024, 0);
        city.PaveAll();
        city.Run();
        var world = city.World;
        var place = world.Single<RoadMap>().Places.First(place => place.Progress > 20);
        var car = city.Put(place.Path, place.Progress);
        world.Write<TrafficStateComponent>(car).TrafficIdleState = TrafficIdleState.Parking;
        world.CullPoint = place.Position;
        city.Run(20);
        Assert.True(world.IsOn<VehicleOutput>(car));
        var right = new Vector3(place.Direction.Z, 0, -place.Direction.X);
        // The lamp stands 2.5 to the right of the parked car, and the ram later starts 4 to its
        // left, so the car is between them.
        var lamp = place.Position + right * 2.5f;
        world.Add(world.Create(), new PropMap([new PropKind { First = -7, Places = [lamp.X, lamp.Y, lamp.Z, 0] }]));
        var broken = 0;
        MetrovaEvent.Subscribe(CityEvents.PropBreaks, _ => broken++);
        city.Run(20);
        // Guards the final count: the parked car must not break the lamp by merely standing near
        // it.
        Assert.Equal(0, broken);
        var ram = new SceneObject("ram") { Transform = { Position = place.Position - right * 4 + Vector3.UnitY } }.Add<RigidBody>();
        ram.Object.Add<BoxCollider>().Size = new Vector3(1.5f);
        (ram.Mass, ram.Velocity) = (1500, right * 12);
        city.Run(25);
        Assert.Equal(1, broken);
        ram.Object.DestroyNow();
        MetrovaEvent.Clear();
    }
}
