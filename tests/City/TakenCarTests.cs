/*
 * Stages the handover of a car from the simulated traffic to the player and checks that one car
 * remains, whatever goes wrong on the way. Put places a car and the player beside it, which makes
 * the city raise PlayerCloseToCar, counted in offers. A test then sends PlayerEnterCar, whose
 * callback stores the car's id and place in given, and Arrive plays the server's part by adding a
 * vehicle at that place and sending PlayerInCar. So Put, PlayerEnterCar and Arrive have to come in
 * this order, since Arrive reads given.
 */
using System.Numerics;
using CitySim.Bridge;
using CitySim.Core;
using CitySim.Crowd;
using CitySim.Damage;
using CitySim.Police;
using CitySim.Roads;
using CitySim.Traffic;
using Engine;
using Engine.Entities;

namespace CityTests;

/// <summary>The player takes a car out of the traffic, with all that can go wrong.</summary>
public sealed class TakenCarTests : IDisposable
{
    readonly DrivenCity city = new(1024, 0);
    readonly List<SceneObject> vehicles = [];
    readonly SceneObject player = new("player");
    (int Id, Vector3 Place)? given;
    /// <summary>
    /// Counts offers since the test began. A test that wants to check a later offer sets it back to
    /// zero first.
    /// </summary>
    int offers;

    /// <summary>
    /// The player has to exist and be marked as local before the city runs, and the handler is
    /// subscribed before those two frames so that no offer goes uncounted.
    /// </summary>
    public TakenCarTests()
    {
        player.Add<RuntimeEntityAuthoring>().IsLocalPlayer = true;
        MetrovaEvent.Subscribe(CityEvents.PlayerCloseToCar, Count);
        city.Run(2);
    }

    /// <summary>
    /// The test framework makes a new instance for each case, but subscriptions to MetrovaEvent
    /// outlive it. Without unsubscribing, later cases would still call Count on this instance.
    /// </summary>
    public void Dispose()
    {
        MetrovaEvent.Unsubscribe(CityEvents.PlayerCloseToCar, Count);
        player.DestroyNow();
        vehicles.ForEach(static vehicle => vehicle.DestroyNow());
        city.Dispose();
    }

    [Theory]
    [InlineData("waiting", "taken")]
    [InlineData("parked", "taken")]
    [InlineData("moving off", "taken")]
    [InlineData("waiting", "refused")]
    [InlineData("moving off", "no answer")]
    [InlineData("waiting", "destroyed")]
    [InlineData("waiting", "twice")]
    [InlineData("waiting", "dead")]
    public void Taking_a_car_leaves_exactly_one_car(string car, string outcome)
    {
        var first = Put(path: 0, car);
        // Twenty frames let the car start, yet it must stay below the speed of 3 that the next
        // assertion demands.
        if (car == "moving off")
            city.Run(20);
        Assert.Equal((1, true), (offers, Speed(first) < 3));
        // The callback runs before SendEvent returns, because given is compared straight
        // afterwards.
        MetrovaEvent.SendEvent(CityEvents.PlayerEnterCar, (id, place, _, _) => given = (id, place));
        Assert.Equal((1, city.World.Read<LocalTransform>(first).Position), given);
        city.Run(40);
        Assert.Equal(0, Speed(first));

        switch (outcome)
        {
            case "refused":
                MetrovaEvent.SendEvent(CityEvents.PlayerLeaveCar);
                break;
            case "no answer":
                // At 25 frames a second this is ten seconds without an answer from the server.
                city.Run(250);
                break;
            case "destroyed":
                // The traffic's car is already gone when the vehicle arrives, so the sum below is
                // 0 + 1.
                city.World.Destroy(first);
                Arrive();
                break;
            case "twice":
                Arrive();
                // The second report adds no vehicle, so a repeated message must not change the
                // sum.
                Arrive(isNew: false);
                break;
            case "dead":
                // The player died and wakes up elsewhere, so nobody gets into the new vehicle.
                player.Transform.Position += new Vector3(0, 0, 400);
                city.Run(20);
                Arrive();
                break;
            default:
                Arrive();
                break;
        }
        city.Run();
        // Either the traffic keeps its car or a vehicle has replaced it: a refusal gives 1 + 0, a
        // successful change 0 + 1. Two would mean a duplicate, zero a lost car.
        Assert.Equal(1, city.Cars.Count + vehicles.Count);

        // The player goes away. If he got a vehicle, it stays behind; otherwise the car of the traffic drives on.
        player.Transform.Position += new Vector3(0, 200, 0);
        MetrovaEvent.SendEvent(CityEvents.PlayerLeaveCar);
        city.Run(200);
        // The empty check comes first, because the speed of the first car can be read only while
        // it still exists.
        Assert.True(city.Cars.IsEmpty || Speed(first) > 3);
        // A fresh car on another lane must be offered again, which shows that the finished attempt
        // has left nothing behind that blocks the next one.
        offers = 0;
        Put(path: 1, "waiting");
        Assert.Equal(1, offers);
    }

    [Fact]
    public void Only_slow_cars_with_a_vehicle_are_offered_to_the_player()
    {
        var car = Put(path: 0, "waiting");
        Assert.Equal(1, offers);
        // Another player's vehicle stands between the player and the car.
        vehicles.Add(new SceneObject("vehicle") { Transform = { Position = player.Transform.Position } });
        vehicles[0].Add<CarMarker>().Size = Vector3.One;
        city.Run();
        Assert.True(city.World.Single<PlayerNpcComponent>().AvailableCar.IsNone);
        // Hiding the vehicle must bring back the offer of the same car, so the refusal came from
        // the vehicle and not from the car.
        vehicles[0].IsActive = false;
        city.Run();
        Assert.Equal(car, city.World.Single<PlayerNpcComponent>().AvailableCar);
        // Keeps the full health so that it can be restored below, after a fifth of the maximum has
        // withdrawn the offer.
        var health = city.World.Read<HealthComponent>(car);
        city.World.Write<HealthComponent>(car).Value = health.MaxValue / 5;
        city.Run();
        Assert.True(city.World.Single<PlayerNpcComponent>().AvailableCar.IsNone, "A burning car must not be offered.");
        city.World.Write<HealthComponent>(car) = health;
        city.Run();
        Assert.Equal(car, city.World.Single<PlayerNpcComponent>().AvailableCar);
        city.World.Remove<CarConfigIdComponent>(car);
        city.Run();
        Assert.True(city.World.Single<PlayerNpcComponent>().AvailableCar.IsNone);
    }

    [Fact]
    public void An_officer_tries_to_get_his_stolen_car_back()
    {
        city.AddPeople(0);
        var officers = city.World.Query().All<ChaserOfficer, LocalTransform>();
        var chase = city.World.System<ChaserController>();
        // The largest double stands for "no shout yet", so that Warn can keep the earliest time
        // with Math.Min.
        var (caught, shots, warnedAt) = (0, 0, double.MaxValue);
        MetrovaEvent.Subscribe(CityEvents.PlayerCaught, Catch);
        MetrovaEvent.Subscribe(CityEvents.OfficerShouts, Warn);
        var car = Put(path: 0, "waiting");
        // The type is changed before the player enters, so that a police car is taken and an
        // officer turns up for it.
        city.World.Write<TrafficTypeComponent>(car) = new TrafficTypeComponent(TrafficGroupType.Police);
        MetrovaEvent.SendEvent(CityEvents.PlayerEnterCar, (id, place, _, _) => given = (id, place));
        Arrive();
        Assert.Equal(1, officers.Count);
        chase.StartChase();
        // The player sits in the car, and the officer comes from behind.
        player.Transform.Position = given!.Value.Place;
        city.World.Write<LocalTransform>(officers.First).Position = given.Value.Place - new Vector3(0, 0, 5);
        city.World.System<EntityDamageEventConsumerSystem>().Add(new DamageHitData(officers.First, 1, Vector3.UnitZ, default));
        city.Run(2);
        Assert.True(city.World.Read<AnimationStateComponent>(officers.First).FlinchesUntil > Time.Now, "The officer must wince.");
        // The player has enough time to drive off.
        city.Run(75);
        Assert.Equal(0, caught);
        var away = city.World.Read<LocalTransform>(officers.First).Position - given.Value.Place;
        // It is enough to be outside on one axis: more than 1 m to the side or more than 2.2 m
        // along the car.
        Assert.True(MathF.Abs(away.X) > 1 || MathF.Abs(away.Z) > 2.2f, $"The officer stands inside the car, at {away} from its middle.");
        // The officer calls out, and the player drives off.
        while (warnedAt == double.MaxValue)
            city.Run();
        // Metres per frame at 8 m/s. Fifty frames away and fifty back bring the player to where he
        // began, so he escapes by moving and not by distance.
        var pace = 8 * DrivenCity.Step;
        for (var i = 0; i < 100; i++)
        {
            vehicles[^1].Transform.Position = player.Transform.Position += new Vector3(0, 0, i < 50 ? pace : -pace);
            city.Run();
        }
        Assert.Equal((0, true), (caught, chase.IsChasing));
        // The player returns and shoots. The police shoot back, and nobody comes near him.
        MetrovaEvent.Subscribe(CityEvents.NpcShoots, CountShots);
        MetrovaEvent.SendEvent(CityEvents.FireState, true, Vector3.UnitX);
        city.Run(75);
        Assert.True(shots > 0);
        Assert.Equal((0, true), (caught, chase.IsChasing));
        // The player gives up and stays.
        warnedAt = double.MaxValue;
        for (var i = 0; i < 400 && caught == 0; i++)
            city.Run();
        Assert.Equal((1, false), (caught, chase.IsChasing));
        // The arrest must follow five seconds after the shout, with 0.2 s to spare for whole
        // frames.
        Assert.InRange(Time.Now - warnedAt, 5, 5.2);
        city.Run();
        Assert.Equal(0, officers.Count);
        MetrovaEvent.Unsubscribe(CityEvents.PlayerCaught, Catch);
        MetrovaEvent.Unsubscribe(CityEvents.OfficerShouts, Warn);
        MetrovaEvent.Unsubscribe(CityEvents.NpcShoots, CountShots);

        void Catch() => caught++;
        void CountShots(Vector3 muzzle, Vector3 way) => shots++;
        void Warn(Vector3 officer) => warnedAt = Math.Min(warnedAt, Time.Now);
    }

    void Count() => offers++;

    float Speed(Entity car) => city.World.Read<SpeedComponent>(car).Value;

    /// <summary>Reports that the server has made a vehicle and that the player is in it.</summary>
    void Arrive(bool isNew = true)
    {
        if (isNew)
        {
            vehicles.Add(new SceneObject("vehicle") { Transform = { Position = given!.Value.Place } });
            vehicles[^1].Add<CarMarker>();
        }
        MetrovaEvent.SendEvent(CityEvents.PlayerInCar);
    }

    /// <summary>Puts a car onto one of the long lanes, with the player beside it.</summary>
    Entity Put(int path, string state)
    {
        // The number in path is not a path index: it counts the distinct paths that have a place
        // with more than 60 m left to drive. The last entry of a path's distances is its length.
        var world = city.World;
        var roads = world.Single<RoadMap>();
        var place = roads.Places.Where(place => roads.Distances.Of(place.Path)[^1] - place.Progress > 60)
            .DistinctBy(place => place.Path).ElementAt(path);
        var car = world.Instantiate(world.Query().All<TrafficTemplate, TemplateTag, CarConfigIdComponent>().WithTemplates().First);
        // A yaw of zero looks along +Z, so the arguments are X and then Z: direction (1, 0, 0)
        // gives 90 degrees.
        var turn = Quaternion.CreateFromYawPitchRoll(MathF.Atan2(place.Direction.X, place.Direction.Z), 0, 0);
        world.Write<LocalTransform>(car) = new LocalTransform(place.Position, turn);
        world.Write<TrafficPathComponent>(car) = roads.PathAt(place);
        // A parked car loses its driver, a waiting one gets him, and one that moves off keeps what
        // the template has.
        if (state != "moving off")
            world.Switch<HasDriverTag>(car, state != "parked");
        // The idle state holds the car still during the two frames below, in which the offer is
        // made. It is reset afterwards, so that the car could drive on by itself.
        if (state == "waiting")
            world.Write<TrafficStateComponent>(car).TrafficIdleState = TrafficIdleState.Parking;
        player.Transform.Position = place.Position + Vector3.Transform(new Vector3(3, 0, 0), turn);
        // Callers check offers right after this method, so the city has to notice the player
        // before it returns.
        city.Run(2);
        if (state == "waiting")
            world.Write<TrafficStateComponent>(car).TrafficIdleState = TrafficIdleState.Default;
        return car;
    }
}
