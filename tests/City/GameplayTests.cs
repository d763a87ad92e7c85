/*
 * Plays through the built-in game without a user: walking, shooting, driving, sessions, triggers,
 * saved progress, a train and some tools. Each test creates what it needs, mostly a city with its
 * own world, and steps it with Run, 25 frames to the second. Where a player takes part, a session
 * is begun or resumed first, then the player is spawned from it, and a Wishes object stands in for
 * the controls. Results are read from the components of the world's entities or from the session's
 * records. Steps within a test build on each other, so their order matters.
 */
using System.Numerics;
using CitySim.Bridge;
using CitySim.Core;
using CitySim.Crowd;
using CitySim.Damage;
using CitySim.Gameplay;
using CitySim.Gameplay.Progress;
using CitySim.Navigation;
using CitySim.Npcs;
using CitySim.Roads;
using CitySim.Roads.Records;
using CitySim.Traffic;
using CitySim.Transit;
using CitySim.Transit.Trains;
using CitySim.Weapons;
using Core;
using Engine;
using Engine.Drawing;
using Engine.Entities;
using Engine.Physics;

namespace CityTests;

/// <summary>Tests the small game that is built into the city's simulation. It runs only in worlds without the real game.</summary>
public class GameplayTests
{
    /// <summary>
    /// One object serves as input for walking and for driving, so a test sets a wish once and
    /// whichever system is in charge reads it.
    /// </summary>
    sealed class Wishes : IMotionInput, ICarMotionInput
    {
        public Vector3 MovementInput { get; set; }

        /// <summary>
        /// With the mouse as source this is a point in the world, otherwise a direction.
        /// </summary>
        public Vector3 FireInput { get; set; }

        public bool Brake { get; set; }

        /// <summary>
        /// The forward direction is ignored: a wish along Z stays along the world's Z however the
        /// player is turned.
        /// </summary>
        public Vector2 GetMovementInput(Vector3 forward) => new(MovementInput.X, MovementInput.Z);
    }

    public GameplayTests() => Layers.Define(0, "Default");

    [Fact]
    public void The_player_walks_shoots_and_drives_off_with_his_companions()
    {
        using var city = new DrivenCity(1024, 0);
        PhysicsWorld.RunIn(GameLoop.Current);
        // The box is 1 m thick and its middle lies at -0.5 m, so its top is at height 0. The
        // player is spawned a metre above it and must have come down to exactly 0 after 30 frames.
        var ground = new SceneObject("ground").Add<BoxCollider>();
        (ground.Size, ground.Center) = (new(2000, 1, 2000), new(0, -0.5f, 0));
        var world = city.World;
        var wishes = new Wishes();
        world.SetConfig(new GeneralSettingData());
        (world.System<PlayerInputSystem>().Input, world.System<PlayerVehicleInputSystem>().Input) = (wishes, wishes);
        var session = new PlayerSession(world);
        session.Begin(new PlayerSpawnDataConfig(BandSize: 3));
        var player = PlayerCitySpawner.Spawn(world, session, new Vector3(0, 1, 0), Quaternion.Identity);
        // The first character is the player, which leaves two companions in a band of three. Their
        // entities can be read only once the band has been spawned.
        var others = session.CurrentSessionData.Characters.Skip(1).Select(one => one.WorldNpcRef).ToArray();
        city.Run(30);
        var start = world.Read<LocalTransform>(player).Position;
        Assert.Equal(0, start.Y);
        wishes.MovementInput = Vector3.UnitZ;
        city.Run(125);
        var way = world.Read<LocalTransform>(player).Position - start;
        // In five seconds he covers 15 to 20 m, a pace of 3 to 4 m/s.
        Assert.InRange(way.Z, 15, 20);
        wishes.MovementInput = default;
        // The companions get three seconds to close up after the player has stopped.
        city.Run(75);
        Assert.All(others, one =>
            Assert.InRange(Vector3.Distance(world.Read<LocalTransform>(one).Position, world.Read<LocalTransform>(player).Position),
                0.5f, 2.6f));

        // The target is ten degrees to the side of the direction in which the player fires.
        var target = world.Create();
        // One metre to the side at six metres ahead is an angle of about 9.5 degrees.
        world.Add(target, new LocalTransform(world.Read<LocalTransform>(player).Position + new Vector3(1, 0, 6), Quaternion.Identity));
        world.Add(target, new NpcTypeComponent(NpcType.Npc));
        world.Add(target, new HealthComponent(30));
        world.Add<AliveTag>(target);
        world.Add(target, new PlayerTargetComponent(2));
        wishes.FireInput = Vector3.UnitZ;
        city.Run(2);
        var crosshair = world.Query().All<CrossHairComponent, LocalTransform>().First;
        // An offset of 1 m in X shows that the crosshair has moved onto the target; straight along
        // the line of fire it would be 0. The scale of 2 is the value given to the target's
        // component.
        Assert.Equal((1, 2), (MathF.Round(world.Read<LocalTransform>(crosshair).Position.X - world.Read<LocalTransform>(player).Position.X),
            world.Read<LocalTransform>(crosshair).Scale));
        Assert.True(world.Read<HealthComponent>(target).IsAlive, "Nobody shoots with the guns put away.");
        session.HideWeapons(false);
        // Shooting goes on for up to 28 seconds, since only the outcome matters and not the number
        // of shots.
        city.Run(700);
        Assert.False(world.Read<HealthComponent>(target).IsAlive);
        wishes.FireInput = default;

        var car = city.Put(0, 5, model: 2);
        world.Add(car, new CarConfigIdComponent(1));
        // The traffic car is put 3 m beside the player, within reach, and its idle state is set
        // before he gets in.
        city.Move(car, world.Read<LocalTransform>(player).Position + new Vector3(3, 0, 0), 0);
        world.Write<TrafficStateComponent>(car).TrafficIdleState = TrafficIdleState.NoTarget;
        city.Run(2);
        Assert.True(world.System<PlayerInteractCarSystem>().InteractCar());
        // Getting in replaces the car of the traffic by a new entity with a PlayerCar, which is
        // why the old one is gone and the driven one has to be looked up.
        Assert.False(world.Exists(car));
        wishes.MovementInput = Vector3.UnitZ;
        city.Run(100);
        var driven = world.Query().All<PlayerCar>().First;
        Assert.InRange(world.Read<TrafficMovementComponent>(driven).LinearVelocity.Z, 10, 60);
        // Companions who ride along have exactly the player's position.
        Assert.All(others, one => Assert.Equal(world.Read<LocalTransform>(player).Position, world.Read<LocalTransform>(one).Position));
        // The opposite wish slows the car down before the player gets out. It may still roll,
        // hence the wide range of distances below.
        wishes.MovementInput = new Vector3(0, 0, -1);
        city.Run(40);
        wishes.MovementInput = default;
        // The same call gets him in or out, depending on whether he sits in a car.
        Assert.True(world.System<PlayerInteractCarSystem>().InteractCar());
        city.Run(50);
        Assert.InRange(Vector3.Distance(world.Read<LocalTransform>(player).Position, world.Read<LocalTransform>(driven).Position), 1, 30);
        session.SaveLastCarData(driven);
        // The model was chosen when the car was put on the road and must have survived the change
        // of entity.
        Assert.Equal(2, session.CurrentSessionData.CarData!.CarModel);

        // The player returns to the car and gets in again. No other car is near enough.
        world.Write<LocalTransform>(player).Position = world.Read<LocalTransform>(driven).Position + new Vector3(2, 0, 0);
        Assert.True(world.System<PlayerInteractCarSystem>().InteractCar());
        // This time the car is already the player's, so the same entity is used again and no
        // second one appears.
        Assert.Equal((driven, 1), (world.Read<InCarComponent>(player).Car, world.CountOf<PlayerCar>()));
        // The scene object must be fetched before the entity is destroyed, because its component
        // goes with it. Two frames later the object has to be gone as well.
        var body = world.Read<PlayerCar>(driven).Car;
        world.Destroy(driven);
        city.Run(2);
        Assert.True(body.IsDestroyed);
    }

    [Fact]
    public void A_session_keeps_each_characters_health_and_weapons()
    {
        using var city = new DrivenCity(1024, 0);
        var world = city.World;
        var session = new PlayerSession(world);
        session.Begin(new PlayerSpawnDataConfig(BandSize: 3));
        var all = session.CurrentSessionData.Characters;
        // Each pair is health and number of weapons: the first character starts with 9999 and two,
        // the others with 4 and one.
        Assert.Equal([(9999, 2), (4, 1), (4, 1)], all.Select(one => (one.CurrentHealth, one.Items.Count)));
        // He owns a revolver already, so it isn't added a second time.
        Assert.False(PlayerSession.TryToAddItem(all[0], WeaponType.Revolver));
        var npc = world.Create();
        session.LinkNpc(npc, all[0]);
        // One shot takes the revolver from 6 rounds to 5.
        world.Read<WeaponComponent>(npc).Weapon.TryToShoot(default, Vector3.UnitZ);
        world.Write<HealthComponent>(npc).Value = 50;
        // Changing to the other weapon and back must keep the 5 rounds instead of filling the
        // revolver up. It also has to bring the entity's health of 50 into the session's record,
        // which the next check reads.
        Assert.True(session.SelectWeapon(all[0], WeaponType.TommyGun));
        Assert.True(session.SelectWeapon(all[0], WeaponType.Revolver));
        Assert.Equal((5, 50), (world.Read<WeaponComponent>(npc).Weapon.CurrentAmmo, all[0].CurrentHealth));
        // Keys 1 and 2 choose the revolver and the Tommy gun, 0 puts the weapon away, and 3 fails
        // because there is no third weapon.
        Assert.Equal([true, true, true, false], new[] { 1, 2, 0, 3 }.Select(key => session.TryToSelectWeapon(all[0], key)));
        // After key 0 the Tommy gun remains the chosen weapon, only its component is switched off.
        Assert.Equal((WeaponType.TommyGun, false), (all[0].CurrentSelectedWeapon, world.IsOn<WeaponComponent>(npc)));
        // The reset brings back full health and ammunition and cuts the link to the entity, so
        // data of that entity can't be saved any more.
        session.ResetSessionState();
        var restored = session.CurrentSessionData.Characters[0];
        Assert.Equal((9999, 6, Entity.None), (restored.CurrentHealth, restored.Items[WeaponType.Revolver], restored.WorldNpcRef));
        Assert.False(session.SaveNpcData(npc));
    }

    [Fact]
    public void A_passenger_can_direct_a_car_of_the_traffic_path_by_path()
    {
        using var city = new DrivenCity(1024, 2);
        var world = city.World;
        city.Run(2);
        var control = new PlayerTrafficControl(world);
        // The first argument is the model, and there is none with the number 99.
        Assert.False(control.Spawn(99, 0, 5));
        // Control can begin with a car that is already in the traffic. The spawn below then makes
        // another car the controlled one.
        Assert.True(control.Take(city.Cars.First));
        var lane = world.Single<RoadMap>().Places[0];
        Assert.True(control.Spawn(model: 1, lane.Path, lane.Progress));
        Assert.Equal(1, world.Read<CarModelComponent>(control.Car).Value);
        var point = new SceneObject("point").Add<TrackingPoint>();
        point.SetEntity(world, control.Car);
        for (var i = 0; i < 4; i++)
        {
            // Picks the first path on offer whose Place is negative.
            var choice = control.Choices.ToArray().First(path => city.Graph.GetPathData(path).Place < 0);
            // A path that isn't on offer must be refused. Paths 0 and 1 serve as wrong answers,
            // but if the right choice is one of them the other may be on offer too, so the result
            // counts only for choices above 1.
            Assert.False(control.SetNextDestination(choice == 0 ? 1 : 0) && choice > 1);
            Assert.True(control.SetNextDestination(choice));
            city.Run(1500);
            // A minute later the car must stand still on the chosen path, waiting for the next
            // choice.
            Assert.Equal((choice, 0),
                (world.Read<TrafficPathComponent>(control.Car).CurrentGlobalPathIndex, world.Read<SpeedComponent>(control.Car).Value));
        }
        // The tracking point was bound to the car once and has followed it over four paths.
        Assert.Equal(world.Read<LocalTransform>(control.Car).Position, point.Transform.Position);
    }

    /// <summary>
    /// Items and gates to other scenes lie on the player's way. One item needs his consent, one has an unknown id, and one gate is closed.
    /// </summary>
    [Fact]
    public void Triggers_act_when_the_player_enters_or_accepts()
    {
        // The city runs in the world of DefaultWorldUtils, so that SetResting below acts on it.
        using var city = new DrivenCity(1024, 0, world: DefaultWorldUtils.CreateWorld());
        var world = city.World;
        world.SetConfig(new GeneralSettingData());
        var session = new PlayerSession(world);
        session.Begin(new PlayerSpawnDataConfig());
        var owned = session.CurrentSessionData.Characters[0].Items;
        // The revolver is taken away and the Tommy gun left with 3 rounds, so that picking up
        // either item shows in the session.
        owned.Remove(WeaponType.Revolver);
        owned[WeaponType.TommyGun] = 3;
        var triggers = world.System<PlayerEnterTriggerSystem>();
        var loaded = new List<string>();
        triggers.Handlers[TriggerType.Item] = new ItemTrigger(world, session);
        // The handler gets the list's Add method in place of a real loader, so the test sees which
        // scenes were asked for and in what order.
        triggers.Handlers[TriggerType.LoadScene] = new LoadSceneTrigger(world, session, loaded.Add);
        // Passing a gate must save this car with its health of 77.
        PlayerCarSpawner.Spawn(world, 2, new LocalTransform(new Vector3(0, 0, 90), Quaternion.Identity), health: 77);
        var player = world.Create();
        world.Add<PlayerTag>(player);
        world.Add<LocalTransform>(player);
        // No id is set, and the default one must yield the revolver.
        var revolver = Put<ItemAuthoring>(10);
        (revolver.itemType, revolver.interactType) = (ItemType.Weapon, TriggerInteractType.Auto);
        // The way of interaction is left at its default, so this item has to wait for Accept.
        var gun = Put<ItemAuthoring>(20);
        (gun.itemType, gun.itemId) = (ItemType.Weapon, 1);
        // No weapon belongs to id 7, so the item must stay where it is and change nothing.
        var unknown = Put<ItemAuthoring>(26);
        (unknown.itemType, unknown.itemId, unknown.interactType) = (ItemType.Weapon, 7, TriggerInteractType.Auto);
        PutGate<TriggerRuntimeAuthoring>(30, "Closed").availablebyDefault = false;
        PutGate<TriggerRuntimeAuthoring>(36, "Docks");
        // This gate is open, but hasScene isn't set, so it must load nothing.
        PutGate<TriggerAuthoring>(39, "Without a scene");
        var wide = PutGate<TriggerAuthoring>(50, "Hills");
        wide.hasScene = true;
        // The box is 8 m long in X around 50, so the gate begins at 46 instead of a metre before
        // its middle.
        wide.Object.Add<BoxCollider>().Size = new Vector3(8, 2, 2);
        city.Run();
        // Steps of half a metre are exact in binary, so the comparisons with == below hold. The
        // walk ends at 46.5, inside the last gate.
        for (var x = 0f; x < 47; x += 0.5f)
        {
            world.Write<LocalTransform>(player).Position.X = x;
            // Between 12 and 15 m the world rests, where no item or gate lies. Afterwards
            // everything must go on as before.
            DefaultWorldUtils.SetResting(x is > 12 and < 15);
            city.Run();
            // The revolver lies at 10 and is taken from a distance of one metre.
            Assert.Equal(x >= 9, owned.ContainsKey(WeaponType.Revolver));
            // Accept is called only at the four listed places. It must succeed at 20, where the
            // gun lies, and fail at 5 with nothing near, at 25 beside the unknown item and at 30
            // in the closed gate.
            Assert.Equal(x == 20, x is 5 or 20 or 25 or 30 && triggers.Accept());
            // Accept takes effect at once: the 12 rounds are there without another frame.
            Assert.Equal(x >= 20 ? 12 : 3, owned[WeaponType.TommyGun]);
            Assert.Equal(x >= 46, loaded.Contains("Hills"));
        }
        Assert.Equal([true, true, false], new[] { revolver, gun, unknown }.Select(static item => item.Alive() == null));
        // Each scene appears once, although the player spends several frames inside each gate.
        Assert.Equal(["Docks", "Hills"], loaded);
        Assert.Equal(77, session.CurrentSessionData.CarData?.CurrentHealth);
        // Seven triggers were placed and two items were taken, which leaves five.
        Assert.Equal(5, world.Query().All<TriggerComponent>().Count);
        DefaultWorldUtils.DisposeWorld();

        static T Put<T>(float x) where T : Component, new()
        {
            var thing = new SceneObject("thing");
            thing.Transform.Position = new Vector3(x, 0, 0);
            return thing.Add<T>();
        }

        // Gates are automatic and open unless the caller changes them afterwards.
        static T PutGate<T>(float x, string scene) where T : TriggerAuthoringBase, new()
        {
            var gate = Put<T>(x);
            (gate.triggerType, gate.triggerInteract, gate.availablebyDefault) = (TriggerType.LoadScene, TriggerInteractType.Auto, true);
            gate.sceneName = scene;
            return gate;
        }
    }

    /// <summary>A person stands 6 m ahead, a little to the side. The mouse points at a place 9 m away.</summary>
    [Theory]
    [InlineData(ShootDirectionSource.Joystick, 4, 1)]
    [InlineData(ShootDirectionSource.CrossHair, 6, 2)]
    [InlineData(ShootDirectionSource.Mouse, 9, 1)]
    public void The_crosshair_shows_where_the_player_aims(ShootDirectionSource source, float distance, float scale)
    {
        using var city = new DrivenCity(1024, 0);
        var world = city.World;
        world.SetConfig(new GeneralSettingData { ShootDirectionSource = source });
        var session = new PlayerSession(world);
        session.Begin(new PlayerSpawnDataConfig());
        var player = PlayerCitySpawner.Spawn(world, session, default, Quaternion.Identity);
        var start = world.Read<LocalTransform>(player).Position;
        var target = world.Create();
        world.Add(target, new LocalTransform(start + new Vector3(0.5f, 0, 6), Quaternion.Identity));
        world.Add(target, new PlayerTargetComponent(2));
        // The mouse needs a point in the world, the other sources a direction.
        world.System<PlayerInputSystem>().Input = new Wishes
            { FireInput = source == ShootDirectionSource.Mouse ? start + new Vector3(0, 0, 9) : Vector3.UnitZ };
        city.Run(2);
        var crosshair = world.Read<LocalTransform>(world.EntityOf<CrossHairComponent>());
        // With the joystick the crosshair stays 4 m ahead and ignores the person at 6 m. As a
        // crosshair source it moves onto him and takes his scale of 2, and with the mouse it goes
        // to the point at 9 m.
        Assert.Equal((distance, scale), (MathF.Round(crosshair.Position.Z - start.Z), crosshair.Scale));
        world.System<PlayerInputSystem>().Input = new EmptyInput();
        city.Run();
        // Without input the crosshair is kept deep below the ground, where nobody sees it.
        Assert.InRange(world.Read<LocalTransform>(world.EntityOf<CrossHairComponent>()).Position.Y, -1000, -50);
    }

    [Fact]
    public void A_free_flying_camera_counts_as_the_citys_player()
    {
        using var city = new DrivenCity(1024, 0);
        var flight = new SceneObject("flight").Add<BasicFlight>();
        flight.Input = new Wishes { MovementInput = Vector3.UnitZ };
        // One second of flight takes the camera about 10 m, and the entity with the player's tag
        // must have come along.
        city.Run(25);
        Assert.InRange(flight.Transform.Position.Z, 9, 11);
        Assert.InRange(city.World.Read<LocalTransform>(city.World.EntityOf<PlayerTag>()).Position.Z, 9, 11);
        flight.Object.DestroyNow();
    }

    [Fact]
    public void Progress_is_saved_and_a_damaged_file_starts_anew()
    {
        var folder = Directory.CreateTempSubdirectory("progress");
        // The folder is a static setting, so it has to be set before anything is saved or loaded.
        DataFolder.Path = folder.FullName;
        var won = new PersistData();
        won.CheckForInitilization(new GameConfig { StartMoneyValue = 100, DefaultAvailableWeapons = [WeaponType.Revolver] });
        won.ChangeMoney(-30);
        won.OpenWeapon(WeaponType.TommyGun);
        // A second initialization must change nothing: the money stays at 100 - 30 = 70 and the
        // opened weapon is kept.
        won.CheckForInitilization(new GameConfig { StartMoneyValue = 100, DefaultAvailableWeapons = [WeaponType.Revolver] });
        Keep(won, new PersistData { MoneyValue = 5 });
        var (first, second) = (new PersistData(), new PersistData());
        // Files are numbered by the object's place in the list, so this ruins only the second one.
        // That object must then keep its initial 0 instead of the saved 5, while the first is
        // restored.
        File.WriteAllBytes(Path.Combine(folder.FullName, "Player_1.pso"), [0, 1, 2, 200, 255]);
        Keep(first, second);
        Assert.Equal((70, true, 0), (first.MoneyValue, first.IsInitialized, second.MoneyValue));
        Assert.Equal([WeaponType.Revolver, WeaponType.TommyGun], first.AvailableWeapons);
        folder.Delete(recursive: true);

        // The same steps save and load, so the first call writes the files and the second fills
        // new objects from them.
        static void Keep(params object[] things)
        {
            // The object is created inactive, because the name and the list must be complete
            // before the saver starts to work.
            var saver = new SceneObject("saver", active: false).Add<DataSaver>();
            saver.PersisterName = "Player";
            saver.ObjectsToPersist.AddRange(things);
            saver.Object.IsActive = true;
            saver.Object.DestroyNow();
        }
    }

    /// <summary>A player who visits another scene finds his car where he left it.</summary>
    [Fact]
    public void A_continued_session_restores_the_players_car()
    {
        using var city = new DrivenCity(1024, 0);
        var world = city.World;
        world.SetConfig(new GeneralSettingData());
        var session = new PlayerSession(world);
        session.Begin(new PlayerSpawnDataConfig());
        PlayerCitySpawner.Spawn(world, session, default, Quaternion.Identity);
        PlayerCarSpawner.Spawn(world, 2, new LocalTransform(new Vector3(40, 0, 0), Quaternion.Identity), health: 77);
        city.Run();
        // The car goes into the session's data, which is all that the second city receives from
        // the first.
        session.SaveLastCarData(world.Query().All<PlayerCar, HealthComponent>().First);

        using var next = new DrivenCity(1024, 0);
        next.World.SetConfig(new GeneralSettingData());
        var later = new PlayerSession(next.World);
        // Resume takes the place of Begin here and carries over the old data. The spawner then
        // brings back the car along with the player, since nothing else here creates one.
        later.Resume(session.CurrentSessionData);
        PlayerCitySpawner.Spawn(next.World, later, default, Quaternion.Identity);
        next.Run();
        var car = next.World.Query().All<PlayerCar, HealthComponent>().First;
        // The car comes back with its damage but without a driver: the player stands outside.
        Assert.Equal((77, false), (next.World.Read<HealthComponent>(car).Value, next.World.Read<PlayerCar>(car).HasDriver));
        Assert.Equal(40, next.World.Read<LocalTransform>(car).Position.X, 0.1f);
    }

    [Fact]
    public void A_train_takes_in_waiting_passengers_and_has_green_at_road_crossings()
    {
        // The change is made to the road network before the city is built. It gives one group of
        // lights a trigger distance, by which the light is found again below.
        using var city = new DrivenCity(1024, 0, change: static network =>
        {
            var lights = network.Crossroads.First(static crossroad => crossroad.LightGroups.Count > 0).LightGroups;
            lights[0] = lights[0] with { TriggerDistance = 10 };
        });
        var world = city.World;
        world.SetConfig(new TrafficPublicSettingsConfig());
        city.AddPeople(600, talking: 0);
        city.Run(2);
        var graph = world.Single<PavementsReference>().Value.Graph;
        var stop = Enumerable.Range(0, graph.Count).First(node => graph[node].Type == PedestrianNodeType.PublicStop);
        // A person within 200 m of the stop is sent there, and the loop waits up to 200 seconds
        // until he stands idle.
        var passenger = world.System<PedestrianCustomPathService>().Nearest(graph[stop].Position, 200);
        world.System<PedestrianCustomPathService>().SetFollowPath(passenger, stop);
        for (var second = 0; second < 200 && world.Read<StateComponent>(passenger).ActionState != ActionState.Idle; second++)
            city.Run(25);
        var place = graph[stop].Position + graph[stop].Ahead * 3;
        // Swapping X and Z and negating one gives the level direction at right angles to the
        // stop's own, so the track runs past the stop.
        var along = new Vector3(graph[stop].Ahead.Z, 0, -graph[stop].Ahead.X);
        // The track is a rectangle of 60 by 30 m whose first side passes 3 m in front of the stop.
        // The stop is level with the middle of that side, which is why the station is at 30 m.
        var track = new LoopTrack(place - along * 30, place + along * 30, place + along * 30 + graph[stop].Ahead * 30,
            place - along * 30 + graph[stop].Ahead * 30);
        var train = new SceneObject("train").Add<CustomTrainController>();
        var wagon = new SceneObject("wagon");
        train.Begin(world, track, 8, [wagon], [new TrainStation(30, stop)], capacity: 40);
        var light = Enumerable.Range(0, city.Graph.Count).Select(path => city.Graph.GetPathData(path).Light)
            .First(light => light >= 0 && city.Graph.GetLight(light).TriggerDistance > 0);
        train.Crossings = [new TrainCrossing(100, light)];
        var (halts, most, apart) = (0, 0, new List<float>());
        // The check of the light leaves out a metre on both sides of 90 and 118, where it changes,
        // because the exact frame of the change isn't fixed.
        for (var i = 0; i < 1500; i++)
        {
            var wasHalting = train.IsHalting;
            city.Run();
            // Only the change from moving to halting counts, so a long halt is counted once.
            halts += train.IsHalting && !wasHalting ? 1 : 0;
            most = Math.Max(most, world.Read<CarCapacityComponent>(train.Entity).Aboard);
            apart.Add(Vector3.Distance(train.Transform.Position, wagon.Transform.Position));
            // The train's light must be green from 10 m before the crossing, which is at 100 m, until the train's second car is 10 m past
            // it. That car is 8 m behind the first.
            if (train.Distance is < 89 or > 91 and < 117 or > 119)
                Assert.Equal(train.Distance is > 90 and < 118 ? LightState.Green : LightState.Red, city.Graph.StateOf(light));
        }
        Assert.Equal((2, 1), (halts, most));
        // The wagon follows 8 m behind along the track. At a corner the direct distance is
        // shorter, so only the largest one is compared.
        Assert.InRange(apart.Max(), 7, 8.1f);
    }

    [Fact]
    public void The_frame_rate_counter_reports_the_slowest_frames()
    {
        // Of 397 frames a single one is slow, and it alone must set the minimum and the one
        // percent low to 10. The average hardly suffers: 397 frames in 6.7 s are about 59 a
        // second.
        var counter = new FrameRateCounter();
        for (var i = 0; i < 99; i++)
            for (var frame = 0; frame < 4; frame++)
                counter.Tick(1 / 60.0);
        counter.Tick(1 / 10.0);
        Assert.Equal((10, 10, 60), (MathF.Round(counter.OnePercentLow), MathF.Round(counter.Minimum), MathF.Round(counter.Maximum)));
        Assert.InRange(counter.Average, 58, 60);
    }

    [Fact]
    public void A_selected_car_waits_and_its_frame_shows_the_state_of_its_route()
    {
        using var city = new DrivenCity(1024, 20);
        var world = city.World;
        city.Run(20);
        var service = world.System<TrafficCustomPathService>();
        using var selector = new PathSelector(world, service, new SelectorSettings());
        var car = city.Cars.First;
        // Cars are selected by a ray. It starts 30 m above the car, so the same point misses when
        // looking up and hits when looking down.
        var above = world.Read<LocalTransform>(car).Position + new Vector3(0, 30, 0);
        selector.TryToSelect(above, Vector3.UnitY);
        Assert.True(selector.SelectedEntity.IsNone, "Nothing can be selected in the sky.");
        selector.TryToSelect(above, -Vector3.UnitY);
        Assert.Equal((car, true), (selector.SelectedEntity, world.Read<TrafficStateComponent>(car).IsIdle));
        // No path has this number, so the selection must be dropped, its frame removed and the car
        // released.
        selector.SetTarget(10_000_000);
        city.Run(3);
        Assert.Equal((true, 0, false),
            (selector.SelectedEntity.IsNone, selector.Frames.Count, world.Read<TrafficStateComponent>(car).IsIdle));
        selector.Select(car);
        // The farthest place is chosen so that the car is still on its way three frames later.
        selector.SetTarget(world.Single<RoadMap>().Places.MaxBy(place => Vector3.Distance(place.Position, above)).Path);
        city.Run(3);
        selector.Update();
        Assert.Equal(PathStatus.OnTheWay, service.GetStatus(car));
        selector.Select(car);
        // A car that is on its way can't be selected again, but it gets a frame, which is blue for
        // this state.
        Assert.Equal((true, new Color32(0, 0, 255)), (selector.SelectedEntity.IsNone, selector.Frames[car]));
    }

    [Fact]
    public void A_follower_of_a_closed_route_visits_its_points_in_order()
    {
        using var city = new DrivenCity(1024, 0);
        var world = city.World;
        var follower = world.Create();
        var route = new Buffer<SimpleRouteElement>();
        // The sides are 4, 4 and about 5.7 m long, so one round takes some 3.4 s at 4 m/s. The 200
        // frames last 8 s, enough for two rounds and the return to the first point.
        Vector3[] points = [new(0, 0, 0), new(4, 0, 0), new(4, 0, 4)];
        foreach (var point in points)
            route.Add(new SimpleRouteElement(point));
        world.Add(follower, route);
        // An achieve distance of 0 makes the follower go right up to each point.
        world.Add(follower, new SimpleRouteFollowerComponent(movementSpeed: 4, achieveDistance: 0));
        world.Add<LocalTransform>(follower);
        var visited = new List<int>();
        for (var i = 0; i < 200; i++)
        {
            city.Run();
            // The result is -1 while the follower is between two points.
            var at = Array.FindIndex(points, point => Vector3.Distance(point, world.Read<LocalTransform>(follower).Position) < 0.01f);
            // Several frames at the same point count as one visit.
            if (at >= 0 && (visited.Count == 0 || visited[^1] != at))
                visited.Add(at);
        }
        // The follower may get to a further point before the frames run out, so only the first
        // seven visits are compared.
        Assert.Equal([0, 1, 2, 0, 1, 2, 0], visited.Take(7));
    }
}
