using System.Numerics;
using CitySim.Bridge;
using CitySim.Core;
using CitySim.Crowd;
using CitySim.Damage;
using CitySim.Gameplay;
using CitySim.Npcs;
using CitySim.Roads.Records;
using CitySim.Traffic;
using CitySim.Transit;
using CitySim.Transit.Trains;
using CitySim.Weapons;
using Engine;
using Engine.Entities;
using Engine.Physics;

namespace CityTests;

/// The small game within the simulation, which worlds without another one may have.
public class GameplayTests
{
    sealed class Wishes : IMotionInput, ICarMotionInput
    {
        public Vector3 MovementInput { get; set; }

        public Vector3 FireInput { get; set; }

        public bool Brake { get; set; }

        public Vector2 GetMovementInput(Vector3 forward) => new(MovementInput.X, MovementInput.Z);
    }

    public GameplayTests() => Layers.Define(0, "Default");

    [Fact]
    public void A_player_walks_shoots_and_drives_off_in_a_car_with_his_band()
    {
        using var city = new DrivenCity(1024, 0);
        PhysicsWorld.RunIn(GameLoop.Current);
        var ground = new SceneObject("ground").Add<BoxCollider>();
        (ground.Size, ground.Center) = (new(2000, 1, 2000), new(0, -0.5f, 0));
        var world = city.World;
        var wishes = new Wishes();
        world.SetConfig(new GeneralSettingData());
        (world.System<PlayerInputSystem>().Input, world.System<PlayerVehicleInputSystem>().Input) = (wishes, wishes);
        var session = new PlayerSession(world);
        session.Begin(new PlayerSpawnDataConfig(BandSize: 3));
        var player = PlayerCitySpawner.Spawn(world, session, new Vector3(0, 1, 0), Quaternion.Identity);
        var others = session.CurrentSessionData.Characters.Skip(1).Select(one => one.WorldNpcRef).ToArray();
        city.Run(30);
        var start = world.Read<LocalTransform>(player).Position;
        Assert.Equal(0, start.Y);
        wishes.MovementInput = Vector3.UnitZ;
        city.Run(125);
        var way = world.Read<LocalTransform>(player).Position - start;
        Assert.InRange(way.Z, 15, 20);
        wishes.MovementInput = default;
        city.Run(75);
        Assert.All(others, one => Assert.InRange(Vector3.Distance(world.Read<LocalTransform>(one).Position, world.Read<LocalTransform>(player).Position), 0.5f, 2.6f));

        // Ten degrees beside where he aims.
        var target = world.Create();
        world.Add(target, new LocalTransform(world.Read<LocalTransform>(player).Position + new Vector3(1, 0, 6), Quaternion.Identity));
        world.Add(target, new NpcTypeComponent(NpcType.Npc));
        world.Add(target, new HealthComponent(30));
        world.Add<AliveTag>(target);
        world.Add(target, new PlayerTargetComponent(2));
        wishes.FireInput = Vector3.UnitZ;
        city.Run(2);
        var crosshair = world.Query().All<CrossHairComponent, LocalTransform>().First;
        Assert.Equal((1, 2), (MathF.Round(world.Read<LocalTransform>(crosshair).Position.X - world.Read<LocalTransform>(player).Position.X),
            world.Read<LocalTransform>(crosshair).Scale));
        Assert.True(world.Read<HealthComponent>(target).IsAlive, "their guns are put away");
        session.HideWeapons(false);
        city.Run(700);
        Assert.False(world.Read<HealthComponent>(target).IsAlive);
        wishes.FireInput = default;

        var car = city.Put(0, 5, model: 2);
        world.Add(car, new CarConfigIdComponent(1));
        city.Move(car, world.Read<LocalTransform>(player).Position + new Vector3(3, 0, 0), 0);
        world.Write<TrafficStateComponent>(car).TrafficIdleState = TrafficIdleState.NoTarget;
        city.Run(2);
        Assert.True(world.System<PlayerInteractCarSystem>().InteractCar());
        Assert.False(world.Exists(car));
        wishes.MovementInput = Vector3.UnitZ;
        city.Run(100);
        var driven = world.Query().All<PlayerCar>().First;
        Assert.InRange(world.Read<TrafficMovementComponent>(driven).LinearVelocity.Z, 10, 60);
        Assert.All(others, one => Assert.Equal(world.Read<LocalTransform>(player).Position, world.Read<LocalTransform>(one).Position));
        wishes.MovementInput = new Vector3(0, 0, -1);
        city.Run(40);
        wishes.MovementInput = default;
        Assert.True(world.System<PlayerInteractCarSystem>().InteractCar());
        city.Run(50);
        Assert.InRange(Vector3.Distance(world.Read<LocalTransform>(player).Position, world.Read<LocalTransform>(driven).Position), 1, 30);
        session.SaveLastCarData(driven);
        Assert.Equal(2, session.CurrentSessionData.CarData!.CarModel);
        Assert.False(world.System<PlayerInteractCarSystem>().InteractCar() && !world.Has<InCarComponent>(player));
    }

    [Fact]
    public void A_session_keeps_who_has_what()
    {
        using var city = new DrivenCity(1024, 0);
        var world = city.World;
        var session = new PlayerSession(world);
        session.Begin(new PlayerSpawnDataConfig(BandSize: 3));
        var all = session.CurrentSessionData.Characters;
        Assert.Equal([(9999, 2), (4, 1), (4, 1)], all.Select(one => (one.CurrentHealth, one.Items.Count)));
        Assert.False(PlayerSession.TryToAddItem(all[0], WeaponType.Revolver));
        var npc = world.Create();
        session.LinkNpc(npc, all[0]);
        world.Read<WeaponComponent>(npc).Weapon.TryToShoot(default, Vector3.UnitZ);
        world.Write<HealthComponent>(npc).Value = 50;
        Assert.True(session.SelectWeapon(all[0], WeaponType.TommyGun));
        Assert.True(session.SelectWeapon(all[0], WeaponType.Revolver));
        Assert.Equal((5, 50), (world.Read<WeaponComponent>(npc).Weapon.CurrentAmmo, all[0].CurrentHealth));
        session.ResetSessionState();
        var restored = session.CurrentSessionData.Characters[0];
        Assert.Equal((9999, 6, Entity.None), (restored.CurrentHealth, restored.Items[WeaponType.Revolver], restored.WorldNpcRef));
        Assert.False(session.SaveNpcData(npc));
    }

    [Fact]
    public void A_car_of_the_traffic_goes_where_somebody_aboard_tells_it_path_by_path()
    {
        using var city = new DrivenCity(1024, 2);
        var world = city.World;
        city.Run(2);
        var control = new PlayerTrafficControl(world);
        Assert.True(control.Take(city.Cars.First));
        for (var i = 0; i < 4; i++)
        {
            var choice = control.Choices.ToArray().First(path => city.Graph.GetPathData(path).Place < 0);
            Assert.False(control.SetNextDestination(choice == 0 ? 1 : 0) && choice > 1);
            Assert.True(control.SetNextDestination(choice));
            city.Run(1500);
            Assert.Equal((choice, 0), (world.Read<TrafficPathComponent>(control.Car).CurrentGlobalPathIndex, world.Read<SpeedComponent>(control.Car).Value));
        }
    }

    [Fact]
    public void Triggers_act_when_the_player_comes_or_when_he_agrees()
    {
        using var city = new DrivenCity(1024, 0);
        var world = city.World;
        world.SetConfig(new GeneralSettingData());
        var triggers = world.System<PlayerEnterTriggerSystem>();
        var acted = new List<Entity>();
        triggers.Handlers[TriggerType.Item] = acted.Add;
        var player = world.Create();
        world.Add<PlayerTag>(player);
        world.Add<LocalTransform>(player);
        var (open, manual, closed) = (Make(new(TriggerType.Item, isManual: false), 10), Make(new(TriggerType.Item), 20), Make(new(TriggerType.Item, false, isClosed: true), 30));
        for (var x = 0f; x < 40; x += 0.5f)
        {
            world.Write<LocalTransform>(player).Position.X = x;
            city.Run();
            Assert.Equal(x == 20, x is 5 or 20 or 25 or 30 && triggers.Accept());
        }
        Assert.Equal([open, manual], acted);
        Assert.False(closed.IsNone);

        Entity Make(TriggerComponent trigger, float x)
        {
            var entity = world.Create();
            world.Add(entity, trigger);
            world.Add(entity, new LocalTransform(new Vector3(x, 0, 0), Quaternion.Identity));
            return entity;
        }
    }

    [Fact]
    public void A_train_with_rails_of_its_own_takes_in_who_waits()
    {
        using var city = new DrivenCity(1024, 0);
        var world = city.World;
        world.SetConfig(new TrafficPublicSettingsConfig());
        city.AddPeople(600, talking: 0);
        city.Run(2);
        var graph = world.Single<PavementsReference>().Value.Graph;
        var stop = Enumerable.Range(0, graph.Count).First(node => graph[node].Type == PedestrianNodeType.PublicStop);
        var passenger = world.System<PedestrianCustomPathService>().Nearest(graph[stop].Position, 200);
        world.System<PedestrianCustomPathService>().SetFollowPath(passenger, stop);
        for (var second = 0; second < 200 && world.Read<StateComponent>(passenger).ActionState != ActionState.Idle; second++)
            city.Run(25);
        var place = graph[stop].Position + graph[stop].Ahead * 3;
        var along = new Vector3(graph[stop].Ahead.Z, 0, -graph[stop].Ahead.X);
        var track = new LoopTrack(place - along * 30, place + along * 30, place + along * 30 + graph[stop].Ahead * 30, place - along * 30 + graph[stop].Ahead * 30);
        var train = new SceneObject("train").Add<CustomTrainController>();
        var wagon = new SceneObject("wagon");
        train.Begin(world, track, 8, [wagon], [new TrainStation(30, stop)], capacity: 40);
        var (halts, most, apart) = (0, 0, new List<float>());
        for (var i = 0; i < 1500; i++)
        {
            var wasHalting = train.IsHalting;
            city.Run();
            halts += train.IsHalting && !wasHalting ? 1 : 0;
            most = Math.Max(most, world.Read<CarCapacityComponent>(train.Entity).Aboard);
            apart.Add(Vector3.Distance(train.Transform.Position, wagon.Transform.Position));
        }
        Assert.Equal((2, 1), (halts, most));
        Assert.InRange(apart.Max(), 7, 8.1f);
    }

    [Fact]
    public void Frame_rates_are_told_apart_by_their_worst_moments()
    {
        var counter = new FrameRateCounter();
        for (var i = 0; i < 99; i++)
            for (var frame = 0; frame < 4; frame++)
                counter.Tick(1 / 60.0);
        counter.Tick(1 / 10.0);
        Assert.Equal((10, 10, 60), (MathF.Round(counter.OnePercentLow), MathF.Round(counter.Minimum), MathF.Round(counter.Maximum)));
        Assert.InRange(counter.Average, 58, 60);
    }
}
