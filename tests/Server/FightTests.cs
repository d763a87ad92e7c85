/*
 * Lets clients shoot, strike and throw on a real server and checks the frames that it sends back.
 * Tests with guns call Arm before anybody enters the city, because a new player gets the pistol on
 * entering, and then select its slot before they fire. Meet builds a reported hit, while HealthIn,
 * ValueIn and Of pick one player's data out of a frame. Where a test changes the world directly,
 * it holds the lock on the server's Door. Each test has its own clock and data folder, as xUnit
 * creates a new object for each.
 */
using Core.Ways;
using Veyra.Config;
using Veyra.Protocol;
using Veyra.Server;
using Weapon = Veyra.Config.Weapon;
using Property = Veyra.Config.ConfigEnum.WeaponPropertyType;

namespace ServerTests;

/// <summary>Two players and a pistol with three rounds. The server accepts only plausible shots and hits.</summary>
public sealed class FightTests : IDisposable
{
    /// <summary>
    /// Flag links the pistol's item to the wheel slot Pistols. Damage is low enough that the target
    /// of the first test survives: it loses 5 * 17 + 5 = 90 of 100.
    /// </summary>
    const int Pistol = 10001, Pistols = 1, Flag = 7, Damage = 17;

    readonly TurningClock clock = new();
    readonly ServerOptions options;

    public FightTests() =>
        options = new ServerOptions(Directory.CreateTempSubdirectory("veyra-server").FullName)
            { GamePort = 0, WebPort = 0 }.SteppedBy(clock);

    public void Dispose() => Directory.Delete(options.DataFolder, recursive: true);

    [Fact]
    public async Task Only_plausible_shots_at_legal_targets_do_damage()
    {
        // Only this test turns commands on, for the one that fills the magazine near the end.
        await using var server = await GameServer.Start(options with { TakesCommands = true });
        Arm(server.Tables);
        // Put below creates a car of kind 1, so this entry has to exist by then.
        server.Tables.VehicleBase[1] = new VehicleBase { id = 1, seatNum = 4,
            vechicleType = ConfigEnum.VehicleType.Car, damageStage = [], defaultAppendix = [], prefab = "" };
        using var ada = await Player.Login(server, "ada");
        using var bo = await Player.Login(server, "bo");
        var shooter = await ada.EnterCity(await ada.Create("Ada"));
        var target = await bo.EnterCity(await bo.Create("Bo"));
        var muzzle = Over(shooter, 1.4f);
        var chest = Over(target, 1.2f);

        // A gun in the bag can't fire.
        Shoot(Hit());
        // The shot before this must not use a round either. The three rounds go to the shot at an
        // unwanted player, the one that claims 5000 and the one at the head.
        await ada.Ask(SceneCmd.SelectCommonWheelSlot, new SelectCommonWheelSlotReq { WheelCfgId = 1, SlotCfgId = Pistols });
        // Bo's client must learn of the gun in Ada's hand, so this also checks what other players
        // see.
        await bo.Wait(frame => Of(frame, shooter)?.EquipProto is { ActiveWeaponCellIndex: 0, WeaponList: [{ Weapon.WeaponId: Pistol }] });

        // Aims at Bo, then at nobody, for which the entity is 0. Bo's own status lists those who
        // aim at him, so Ada must appear there and vanish again.
        foreach (var aimedAt in new[] { target.EntityId, 0ul })
        {
            ada.Tell(SceneCmd.StartAim, new StartAimReq { TargetEntity = aimedAt });
            await bo.Wait(frame => Of(frame, target)?.PersonStatus is { } status
                && status.AimEntityList.Contains(shooter.EntityId) == (aimedAt != 0));
        }

        // Players who aren't wanted can't hurt each other.
        Shoot(Hit());
        // The shot is shown to others although its hit is refused. Waiting for it makes sure that
        // it is judged before Bo becomes wanted.
        await bo.Wait(frame => frame.Event.Exists(happened => happened.Shot?.ShooterEntity == shooter.EntityId));
        // Takes the earlier, empty list from the queue. Otherwise the check after Bo becomes
        // wanted would read this one.
        Assert.Empty((await ada.Next(SceneCmd.NotifyWanted)).WantedList);
        await bo.Ask(SceneCmd.SetCrimeWantedLevel, new SetCrimeWantedLevelReq { WantedLevel = 1 });
        Assert.Equal(target.PlayerId, Assert.Single((await ada.Next(SceneCmd.NotifyWanted)).WantedList).RoleId);

        var true1 = Hit();
        // The server must work out the damage itself. If it took the client's number, Bo would be
        // dead instead of at 83.
        true1.Damage = 5000;
        Shoot(true1);
        var first = await bo.Wait(frame => HealthOf(frame) is < 100);
        Assert.Equal(100 - Damage, HealthOf(first));
        Assert.Contains(first.Event, happened => happened.Hit is { Damage: Damage });

        // The last round hits the head and is reported twice, which counts as one hit. Then the magazine is empty until it is changed.
        var head = Hit();
        // A head hit counts double: 100 - 17 - 34 = 49. If the repeated report counted too, 15
        // would be left.
        head.BodyPart = 0;
        Shoot(head, head);
        Assert.Equal(100 - 3 * Damage, HealthOf(await bo.Wait(frame => HealthOf(frame) is < 100 - Damage)));
        Shoot(Hit());
        // The first request starts the change, and a second one is refused while it lasts. The
        // steps below let it finish.
        await ada.Ask(SceneCmd.ChangeBulletClip, new ChangeBulletClipReq());
        Assert.Equal(MessageKind.Error, (await ada.AskRaw(SceneCmd.ChangeBulletClip, new ChangeBulletClipReq())).Kind);
        server.Step(9);
        Shoot(Hit());
        // This is 100 - 68 = 32, so the shot with the empty magazine did nothing.
        Assert.Equal(100 - 4 * Damage, HealthOf(await bo.Wait(frame => HealthOf(frame) is < 100 - 3 * Damage)));

        // The testers' command fills the magazine at once.
        await ada.Ask(SceneCmd.GmOperate, new GMOperateReq { OperateCmd = "/ke* gm addbullet " });
        // The magazine holds three rounds, the default of Arm. The two remaining shots of this
        // test need them.
        await ada.Wait(frame => Of(frame, shooter)?.EquipProto?.WeaponList[0].Weapon!.Attributes
            .Find(static attribute => attribute.Key == Veyra.Rules.Combat.WeaponAttributes.Loaded)?.CurrentValue == 3);

        // Hit the driver of a car through its window.
        lock (server.Universe.Door)
            server.Features.Get<Veyra.Server.World.Vehicles>().Put(server.Universe.City, 1, Over(target, 0)).Seats[0]
                .Take(server.Universe.City.Find(target.EntityId)!);
        // Hit reads this variable whenever it is called, so this and later hits lie 0.9 to the
        // side of where Bo stood. They must still count for him as the driver.
        chest.X += 0.9f;
        Shoot(Hit());
        Assert.Equal(100 - 5 * Damage, HealthOf(await bo.Wait(frame => HealthOf(frame) is < 100 - 4 * Damage)));

        // Armour absorbs the first part of a shot.
        lock (server.Universe.Door)
            server.Universe.City.Find(target.EntityId)!.Vitals.Protect(Damage - 5);
        Shoot(Hit());
        var last = await bo.Wait(frame => HealthOf(frame) is < 100 - 5 * Damage);
        // The armour is 17 - 5 = 12, so 5 of the 17 get through and health falls from 15 to 10.
        // The armour is then used up.
        Assert.Equal(100 - 5 * Damage - 5, HealthOf(last));
        Assert.Equal(0, ValueIn(last, target, ConfigConst.GameplayFlag.GAS_ATTRIBUTE_UNIT_COMBAT_ARMOR_CURRENT));

        void Shoot(params HitData[] hits)
        {
            // One message carries one shot and all hits reported for it, which is how the same hit
            // can be sent twice.
            var upload = new ActionReq { Action = new(), ShotData = { new ShotData { ShooterEntity = shooter.EntityId, BulletNum = 1 } } };
            foreach (var hit in hits)
                upload.HitData.Add(hit);
            ada.Tell(SceneCmd.Action, upload);
        }

        // Makes a new object each time, so a test can change one hit without changing the next.
        HitData Hit() => Meet(shooter.EntityId, muzzle, target.EntityId, chest);

        double? HealthOf(FrameDataUpdate frame) => HealthIn(frame, target);
    }

    /// <summary>While a new player enters the city for the first time, the same account logs in on another device.</summary>
    [Fact]
    public async Task A_new_player_gets_one_pistol_even_from_two_devices()
    {
        // Two logins race here, so one round could pass by luck. Twenty rounds, each with a new
        // account and role, make a second pistol more likely to show up.
        await using var server = await GameServer.Start(options);
        Arm(server.Tables);
        for (var i = 0; i < 20; i++)
        {
            using var first = await Player.Login(server, $"{i}");
            var role = await first.Create($"Ada{i}");
            await first.Ask(GatewayCmd.EnterGame, new EnterGameReq { RoleId = role });
            // Isn't awaited, so that the first device may still be entering the city when the
            // second logs in.
            first.AskRaw(LogicCmd.ReturnNowScene, new ReturnNowSceneReq()).Forget();
            using var second = await Player.Login(server, $"{i}");
            await second.EnterCity(role);
            lock (server.Universe.Door)
                Assert.Single(server.Online[second.Account].Citizen!.Goods.Bag.Cells, static cell => cell.Weapon != null);
        }
    }

    /// <summary>
    /// Ada shoots people: from the front, from behind, from behind but far away, and one who has been beaten and lies on the ground.
    /// </summary>
    [Fact]
    public async Task Somebody_shot_from_behind_or_on_the_ground_dies_with_a_movement_of_its_own()
    {
        await using var server = await GameServer.Start(options);
        // Four shots follow without a change of magazine, which the default of three rounds
        // wouldn't allow.
        Arm(server.Tables, rounds: 99);
        server.Tables.Npc[0] = new Npc
            { name = "Somebody", baseHealth = 100, tag = 1, monsterAppearance = [1], suitList = [], weaponList = [] };
        using var ada = await Player.Login(server, "ada");
        var scene = await ada.EnterCity(await ada.Create("Ada"));
        await ada.Ask(SceneCmd.SelectCommonWheelSlot, new SelectCommonWheelSlotReq { WheelCfgId = 1, SlotCfgId = Pistols });
        // Each row has the distance, the direction in which the victim looks, whether it was
        // beaten, and the expected movement. The victim stands on the positive Z side of Ada, so
        // 180 faces her and 0 shows its back. Only a near shot from behind gives 14. From 12 away
        // it is 0, as from the front, and a victim on the ground gives 13.
        foreach (var (way, turn, isBeaten, movement) in new[]
            { (2, 180, false, 0), (2, 0, false, 14), (12, 0, false, 0), (2, 180, true, 13) })
        {
            ulong victim;
            lock (server.Universe.Door)
            {
                var npc = server.Features.Get<Veyra.Server.World.Neighbours>()
                    .Put(server.Universe.City, "Somebody", Over(scene, 0) + way * Vector3.UnitZ, turn);
                victim = npc.Entity;
                // A blow of 100 takes all the base health and leaves the victim on the ground, for
                // the shot to finish. The others are set to 1, so that a single hit of 17 kills
                // them.
                if (isBeaten)
                    npc.Vitals.Hurt(new(Veyra.Server.World.HarmKind.Blow, 100, scene.EntityId));
                else
                    npc.Vitals.Set(1);
            }
            ada.Tell(SceneCmd.Action, new ActionReq
            {
                Action = new(), ShotData = { new ShotData { ShooterEntity = scene.EntityId, BulletNum = 1 } },
                HitData = { Meet(scene.EntityId, Over(scene, 1.4f), victim, Over(scene, 1) + way * Vector3.UnitZ) },
            });
            // Earlier victims are in the same city, so the frame is searched for this one's id.
            var dead = await ada.Wait(frame => frame.Npcs.Exists(npc => npc.EntityId == victim && npc.Status is { IsDead: true }));
            Assert.Equal(movement, dead.Npcs.Find(npc => npc.EntityId == victim)!.AnimStateInfo!.AnimId);
        }
    }

    [Fact]
    public async Task A_parked_car_can_be_damaged_only_if_its_owner_can_be_hit()
    {
        await using var server = await GameServer.Start(options);
        // Two rounds of shooting at four cars take eight shots, so nine rounds last without a
        // change.
        Arm(server.Tables, rounds: 9);
        server.Tables.VehicleBase[1] = new VehicleBase { id = 1, seatNum = 4,
            vechicleType = ConfigEnum.VehicleType.Car, damageStage = [], defaultAppendix = [], prefab = "" };
        using var ada = await Player.Login(server, "ada");
        using var bo = await Player.Login(server, "bo");
        var shooter = await ada.EnterCity(await ada.Create("Ada"));
        var owner = await bo.EnterCity(await bo.Create("Bo"));
        await ada.Ask(SceneCmd.SelectCommonWheelSlot, new SelectCommonWheelSlotReq { WheelCfgId = 1, SlotCfgId = Pistols });
        var cars = new Dictionary<ulong, Veyra.Server.World.Vehicle>();
        // The keys are the owners' roles: 0 for nobody, Bo, Ada, and 999 for a role that isn't in
        // the city. The cars stand 8 apart in a line.
        lock (server.Universe.Door)
            foreach (var (role, way) in new[] { (0ul, 8), (owner.PlayerId, 16), (shooter.PlayerId, 24), (999ul, 32) })
            {
                cars[role] = server.Features.Get<Veyra.Server.World.Vehicles>()
                    .Put(server.Universe.City, 1, Over(shooter, 0) + new Vector3(0, 0, way));
                cars[role].Tell(update => update.OwnerInfo = new VehicleOwnerProto { OwnerRole = role });
            }
        // Shooting at cars must not change what any role owns, so the goods are counted before and
        // after.
        var owned = server.CountGoods();
        // Nobody's car and Ada's own are damaged, but not Bo's while he isn't wanted.
        Assert.Equal([0, shooter.PlayerId], await Shoot());
        Assert.Equal(owned, server.CountGoods());
        await bo.Ask(SceneCmd.SetCrimeWantedLevel, new SetCrimeWantedLevelReq { WantedLevel = 1 });
        // Now Bo's car is hit as well, while the one of role 999 still isn't. The result is
        // sorted, so this order relies on Ada's role, created first, having the lower id.
        Assert.Equal([0, shooter.PlayerId, owner.PlayerId], await Shoot());
        // Players who stand near an exploding car are thrown back.
        lock (server.Universe.Door)
            server.Features.Get<Veyra.Server.World.Vehicles>().Put(server.Universe.City, 1, Over(owner, 0) + Vector3.UnitX)
                .Vitals.Hurt(new(Veyra.Server.World.HarmKind.Fire, double.MaxValue));
        var thrown = await bo.Wait(frame => Of(frame, owner)?.MovementInfo is { Model: TraceModel.Knockback });
        // The car stands on the positive X side of Bo, so the force away from it has a negative X.
        Assert.True(Of(thrown, owner)!.MovementInfo!.KnockbackModel!.Force!.X < 0);

        async Task<ulong[]> Shoot()
        {
            // Compares with the health before this round, since damage from an earlier round
            // remains. Returns the owners whose cars have lost health.
            var before = cars.ToDictionary(static car => car.Key, static car => car.Value.Vitals.Health);
            foreach (var car in cars.Values)
            {
                ada.Tell(SceneCmd.Action, new ActionReq
                {
                    Action = new(), ShotData = { new ShotData { ShooterEntity = shooter.EntityId, BulletNum = 1 } },
                    HitData = { Meet(shooter.EntityId, Over(shooter, 1.4f), car.Entity, car.Place + Vector3.UnitY) },
                });
                server.Step();
            }
            return [.. cars.Where(car => car.Value.Vitals.Health < before[car.Key]).Select(static car => car.Key).Order()];
        }
    }

    /// <summary>Eve may hurt Bo and Cy. Bo stands in front of her, and Cy behind a pillar.</summary>
    [Fact]
    public async Task Forged_hits_do_no_damage()
    {
        var first = Veyra.Server.World.City.FirstPlace;
        var packages = Directory.CreateDirectory(Path.Combine(options.DataFolder, "packages")).FullName;
        // The post stands at Z 4, halfway between Eve at 0 and Cy at 8. Bo is off to the side
        // along X, so the line of fire to him is free.
        var solids = new Core.Ways.SolidList(0, 0, 0, 0);
        solids.AddPost(first + new Vector3(0, 2, 4), 0.6f, 4, System.Numerics.Matrix4x4.Identity);
        // Has to be written before the server starts with this package folder.
        File.WriteAllBytes(Path.Combine(packages, "City.solids"), solids.Write());
        await using var server = await GameServer.Start(options with { PackageFolder = packages });
        // At 0.85 shots a second, the gun needs 1 / 0.85, or about 1.2 seconds between shots. So
        // twenty shots at one moment count as one, while the 4 seconds after each cheat are
        // plenty. With the default of 50 a second, the pause would be only 0.02 seconds.
        Arm(server.Tables, rounds: 99, shotsPerSecond: 0.85f);
        var players = new List<(Player Player, EnterSceneRes Scene, Vector3 Place)>();
        foreach (var (name, place) in new[] { ("Eve", first), ("Bo", first + new Vector3(6, 0, 0)), ("Cy", first + new Vector3(0, 0, 8)) })
        {
            var player = await Player.Login(server, name);
            players.Add((player, await player.EnterCity(await player.Create(name)), place));
            player.Walk(place);
            // All three become wanted. Otherwise the forged hits would fail just because the
            // targets are protected, and the test would prove nothing.
            await player.Ask(SceneCmd.SetCrimeWantedLevel, new SetCrimeWantedLevelReq { WantedLevel = 1 });
        }
        var (eve, bo, cy) = (players[0], players[1], players[2]);
        await eve.Player.Ask(SceneCmd.SelectCommonWheelSlot, new SelectCommonWheelSlotReq { WheelCfgId = 1, SlotCfgId = Pistols });
        // Wait until the server has forgotten the earlier positions.
        clock.Turn(TimeSpan.FromSeconds(1));

        // Each cheat either lacks a plausible shot, or reports an impossible hit.
        var cheats = new Action<ActionReq>[]
        {
            static told => told.ShotData.Clear(), static told => told.ShotData[0].BulletNum = 60,
            static told => told.ShotData[0].BulletNum = -1,
            told => told.ShotData[0].ShooterEntity = cy.Scene.EntityId, static told => told.HitData[0].HitType = 3,
            static told => told.HitData[0].WeaponId = 20001, static told => told.HitData[0].FirePosition!.X += 30,
            static told => told.HitData[0].HitPosition!.Z += 9, static told => told.HitData[0].HitPosition!.Y = float.NaN,
            static told => told.HitData[0].FirePosition!.Y = float.PositiveInfinity, static told => told.HitData[0].BodyPart = 9,
            told => told.HitData[0].AttackEntity = cy.Scene.EntityId,
            told => told.HitData[0] = Meet(eve.Scene.EntityId, eve.Place + new Vector3(0, 1.4f, 0),
                cy.Scene.EntityId, cy.Place + new Vector3(0, 1.2f, 0)),
        };
        // Each cheat starts from a message that would count and spoils one thing in it, so a
        // refusal can only come from that. The last one replaces the hit by one on Cy through the
        // pillar.
        foreach (var cheat in cheats)
        {
            var told = Shoot();
            cheat(told);
            eve.Player.Tell(SceneCmd.Action, told);
            // The level is 1 already, so this changes nothing. Its answer shows that the server
            // has got past the forged message, which was sent earlier on the same connection,
            // before the clock moves on.
            await eve.Player.Ask(SceneCmd.SetCrimeWantedLevel, new SetCrimeWantedLevelReq { WantedLevel = 1 });
            // Wait until the gun can fire again.
            clock.Turn(TimeSpan.FromSeconds(4));
        }

        // Only one of twenty simultaneous shots counts, and none of the cheats has had an effect.
        for (var i = 0; i < 20; i++)
            eve.Player.Tell(SceneCmd.Action, Shoot());
        // Shows the first loss only. Whether more shots counted becomes clear when Bo falls below.
        Assert.Equal(100 - Damage, HealthIn(await bo.Player.Wait(frame => HealthIn(frame, bo.Scene) is < 100), bo.Scene));
        // Cy falls. His health shows that nothing else has hurt him.
        cy.Player.Tell(SceneCmd.Action,
            new ActionReq { Action = new(), FallData = { new FallData { Entity = cy.Scene.EntityId, Damage = 1, Height = 9 } } });
        // One fall costs 1, so 99 means that neither the shot through the pillar nor another
        // forged hit reached Cy.
        Assert.Equal(99, HealthIn(await cy.Player.Wait(frame => HealthIn(frame, cy.Scene) is < 100), cy.Scene));
        bo.Player.Tell(SceneCmd.Action,
            new ActionReq { Action = new(), FallData = { new FallData { Entity = bo.Scene.EntityId, Damage = 1, Height = 9 } } });
        // 100 - 17 - 1 = 82. If a second of the twenty shots had counted, the health would be 65
        // or less.
        Assert.Equal(99 - Damage, HealthIn(await bo.Player.Wait(frame => HealthIn(frame, bo.Scene) is < 100 - Damage), bo.Scene));
        players.ForEach(static one => one.Player.Dispose());

        // Builds a plausible shot at Bo, new on every call, so that a cheat spoils only its own
        // message.
        ActionReq Shoot() => new()
        {
            Action = new(), ShotData = { new ShotData { ShooterEntity = eve.Scene.EntityId, BulletNum = 1 } },
            HitData = { Meet(eve.Scene.EntityId, eve.Place + new Vector3(0, 1.4f, 0),
                bo.Scene.EntityId, bo.Place + new Vector3(0, 1.2f, 0)) },
        };
    }

    /// <summary>Bo has hardly any health left. A blow between players who aren't wanted has no effect.</summary>
    [Fact]
    public async Task A_player_beaten_with_fists_is_reported_to_both()
    {
        await using var server = await GameServer.Start(options);
        using var ada = await Player.Login(server, "ada");
        using var bo = await Player.Login(server, "bo");
        var striker = await ada.EnterCity(await ada.Create("Ada"));
        var struck = await bo.EnterCity(await bo.Create("Bo"));
        // A fall of 95 leaves 5 health, so that one blow is enough to end the fight.
        bo.Tell(SceneCmd.Action,
            new ActionReq { Action = new(), FallData = { new FallData { Entity = struck.EntityId, Damage = 95, Height = 9 } } });
        await ada.Wait(frame => HealthIn(frame, struck) == 5);
        ada.Walk(Over(struck, 0) + Vector3.UnitX);
        Strike();
        // Looks into the very frame that shows the blow. It must not contain new attributes for
        // Bo, whose health would be among them if he had been hurt.
        Assert.DoesNotContain((await bo.Wait(static frame => frame.Event.Exists(static happened => happened.Frame != null))).Players,
            player => player.EntityId == struck.EntityId && player.GasInfo != null);
        // Only Bo becomes wanted. That is enough for Ada to hurt him, though she isn't wanted
        // herself.
        await bo.Ask(SceneCmd.SetCrimeWantedLevel, new SetCrimeWantedLevelReq { WantedLevel = 1 });
        Strike();
        // Both the winner and the loser must get the event, with the same two entities.
        foreach (var player in new[] { ada, bo })
            await player.Wait(frame => frame.Event.Exists(happened =>
                happened.Kill is { } kill && kill.KillerEntity == striker.EntityId && kill.DeadEntity == struck.EntityId));

        void Strike() => ada.Tell(SceneCmd.KeyFrameEventCollision,
            new KeyFrameEventCollisionReq { OwnerEntity = striker.EntityId, CollisionEntity = struck.EntityId, KeyFrameName = "Attack1" });
    }

    /// <summary>
    /// The player drops a fire bottle at his feet, then a flare that calls for a box. The box lands nearby and disappears after a while.
    /// </summary>
    [Fact]
    public async Task Thrown_items_burn_or_call_for_supplies()
    {
        const int throws = 7, fireBottle = 2304, signalFlare = 2305;
        var packages = Directory.CreateDirectory(Path.Combine(options.DataFolder, "packages")).FullName;
        // The test relies on two of these values: it looks for an object of kind 32, and expects
        // it to be gone after the 600 seconds of its pause.
        File.WriteAllText(Path.Combine(packages, "ThingKinds.json"),
            """
            [{ "Id": 32, "Name": "Airdrop", "AssetFlag": 1, "Guid": "", "Flags": [87],
               "Reach": 2, "Seconds": 1, "DropGroup": 14, "Pause": 600, "HasLooks": true }]
            """);
        var first = Veyra.Server.World.City.FirstPlace;
        var heights = new short[WayGround.Cells * WayGround.Cells];
        // Heights are whole hundredths, so the ground is flat at the height where players arrive.
        Array.Fill(heights, (short)(first.Y * 100));
        // Rounds down before the conversion, which alone would cut towards 0. A coordinate just
        // below 0 belongs to tile -1, not 0.
        var ground = new WayGround((int)MathF.Floor(first.X / WayGround.Size), (int)MathF.Floor(first.Z / WayGround.Size), heights).Write();
        // The file holds the length of the ground data in four bytes and then the data.
        File.WriteAllBytes(Path.Combine(packages, "City.ways"), [.. BitConverter.GetBytes(ground.Length), .. ground]);
        await using var server = await GameServer.Start(options with { PackageFolder = packages });
        Arm(server.Tables);
        // The slot takes things with flag 70, which both thrown items get below. Without it,
        // neither could be selected.
        server.Tables.QuickActionSlot[throws] = new QuickActionSlot { id = throws, requiredFlags = [throws * 10] };
        using var ada = await Player.Login(server, "ada");
        var thrower = await ada.EnterCity(await ada.Create("Ada"));
        foreach (var item in new[] { fireBottle, signalFlare })
        {
            // The item must be in the table before it is given to Ada and selected.
            server.Tables.ItemBase[item] = new ItemBase { id = item, itemFlags = [throws * 10] };
            lock (server.Universe.Door)
                server.Features.Get<Veyra.Server.World.Ledger>()
                    .Give(server.Universe.City.Find(thrower.EntityId)!, [new MailItem { Id = (uint)item, Num = 1 }]);
            await ada.Ask(SceneCmd.SelectCommonWheelSlot, new SelectCommonWheelSlotReq { WheelCfgId = 1, SlotCfgId = throws });
            // She throws it down from a roof, and then stands below.
            Stand(height: 9);
            await ada.Ask(SceneCmd.ThrowHandhold, new ThrowHandholdReq { ThrowItem = item, ThrowDirection = new() { Y = -6, Z = 1 } });
            // She must be below by the time the bottle lands, since the next check expects the
            // fire to burn her.
            Stand(height: 0);
            if (item == fireBottle)
                await ada.Wait(frame => HealthIn(frame, thrower) is < 90);
        }
        var box = (await ada.Wait(static frame => frame.ObjectList.Exists(static thing => thing.Object?.CfgId == 32)))
            .ObjectList[0].EntityId;
        // The box counts as landed when its height is within 0.1 of the ground where Ada stands.
        await ada.Wait(frame => frame.ObjectList.Exists(thing => thing.EntityId == box && thing.Transform?.Position is { } place
            && Math.Abs(place.Y - Over(thrower, 0).Y) < 0.1f));
        // Just over the 600 seconds for which the box stays. Turning the clock is followed by a
        // step, in which the server can act on the new time.
        clock.Turn(TimeSpan.FromSeconds(601));
        server.Step();
        Assert.Null(server.Universe.City.Entities.Find<Veyra.Server.World.Thing>(box));

        void Stand(float height)
        {
            // Moves Ada in the world itself rather than by a message from her client, so she
            // changes height at once.
            lock (server.Universe.Door)
                server.Universe.City.Put(server.Universe.City.Find(thrower.EntityId)!, Over(thrower, height), default, 0, 0);
        }
    }

    /// <summary>
    /// Three shots destroy a machine, which can't be used until it is restored after a while. A cabinet gives each player something once,
    /// and a tree gives its wood.
    /// </summary>
    [Fact]
    public async Task Objects_break_and_give_supplies()
    {
        // Must equal the flag of the machine in the text below, which can't use this constant. It
        // marks a machine that can be used.
        const int machineFlag = 114533;
        var packages = Directory.CreateDirectory(Path.Combine(options.DataFolder, "packages")).FullName;
        File.WriteAllText(Path.Combine(packages, "ThingKinds.json"), """
            [{ "Id": 41, "Name": "Machine", "AssetFlag": 1, "Guid": "", "Flags": [114533],
               "Reach": 2, "Pause": 50, "HasLooks": true, "Health": 40, "DamageStages": [11, 12] },
             { "Id": 66, "Name": "Cabinet", "AssetFlag": 1, "Guid": "", "Flags": [], "Reach": 2, "HasLooks": true, "Supplies": 14 },
             { "Id": 24, "Name": "DeadTree", "AssetFlag": 1, "Guid": "", "Flags": [114501],
               "Reach": 2, "DropGroup": 14, "Pause": 50, "HasLooks": true }]
            """);
        await using var server = await GameServer.Start(options with { PackageFolder = packages });
        Arm(server.Tables, rounds: 9);
        // Group 14 is what both the cabinet and the tree give. The minimum and maximum are 1, so
        // the amount doesn't vary.
        server.Tables.DropBox[1] = new DropBox { id = 1, dropGroup = 14, itemId = 2102, minNum = 1, maxNum = 1, weight = 1 };
        server.Tables.ItemBase[2102] = new ItemBase { id = 2102, itemFlags = [] };
        using var ada = await Player.Login(server, "ada");
        var shooter = await ada.EnterCity(await ada.Create("Ada"));
        var before = Over(shooter, 0) + Vector3.UnitZ;
        // Offers command 5 on objects with the tree's flag 114501. Felling the tree below starts
        // that command.
        server.Tables.InteractContextMapping[1] =
            new InteractContextMapping { id = 1, hostIncludeFlags = [114501], hostExcludeFlags = [2], activeCommandList = [5] };
        server.Tables.CommandDisplayInfo[5] = new CommandDisplayInfo { id = 5 };
        ulong machine, cabinet, tree;
        lock (server.Universe.Door)
        {
            var things = server.Features.Get<Veyra.Server.World.Things>();
            (machine, cabinet) = (things.Put(server.Universe.City, "Machine", before, 0).Entity,
                things.Put(server.Universe.City, "Cabinet", before, 0).Entity);
            tree = things.Put(server.Universe.City, "DeadTree", before, 0).Entity;
        }
        await ada.Wait(frame => frame.ObjectList.Exists(thing => thing.EntityId == tree));
        await ada.Ask(SceneCmd.SelectCommonWheelSlot, new SelectCommonWheelSlotReq { WheelCfgId = 1, SlotCfgId = Pistols });
        var stages = new List<int>();
        // The machine has 40 health and loses 17 with each shot, which leaves 23, then 6, then
        // nothing. The stages follow this: 11, 12, and 0 once it is destroyed.
        for (var shots = 1; shots <= 3; shots++)
        {
            ada.Tell(SceneCmd.Action, new ActionReq
            {
                Action = new(), ShotData = { new ShotData { ShooterEntity = shooter.EntityId, BulletNum = 1 } },
                HitData = { Meet(shooter.EntityId, Over(shooter, 1.4f), machine, before + Vector3.UnitY) },
            });
            var told = Of(await ada.Wait(frame => Of(frame)?.ObjectStatus != null))!;
            stages.Add(told.ObjectStatus!.DamageStageId);
            Assert.Equal(shots == 3, told.BaseStatus!.IsDead);
            // A destroyed machine loses its flags, so it can't be used. The last check waits for
            // its flag to return.
            if (shots == 3)
                Assert.Empty(told.GasInfo!.GameplayFlagList);
        }
        Assert.Equal([11, 12, 0], stages);

        // Sends the same request twice. The first gives Ada something, and the second is refused
        // because she has had her share.
        foreach (var answer in new[] { MessageKind.Reply, MessageKind.Error })
            Assert.Equal(answer, (await ada.AskRaw(SceneCmd.UseSupplyPoint, new UseSupplyPointReq { SupplyEnityt = cabinet })).Kind);
        await ada.Wait(frame => frame.ObjectList.Exists(thing => thing.SupplyInfo?.UsedAccountList.Contains(ada.Account) == true));

        // The wood of a tree goes to the player who has felled it.
        await ada.Ask(SceneCmd.StartAbility, new StartAbilityReq { CommandId = 5, Target = new GASTargetProto { Entity = tree } });
        var wood = await ada.Next(SceneCmd.TriggerClientEventNtf);
        // The event is sent for the tree, and names the item and the player who receives it.
        Assert.Equal((tree, 2102, shooter.EntityId), (wood.ReceiverEntity, wood.IntParamList[1], wood.Uint64ParamList[0]));

        // The pause of the machine is 50 seconds, so it is due to be restored.
        clock.Turn(TimeSpan.FromSeconds(51));
        await ada.Wait(frame => Of(frame) is { BaseStatus.IsDead: false, GasInfo: { } info }
            && info.GameplayFlagList.Exists(static flag => flag.Flag == machineFlag));

        // Hides the method of the same name in the class. Here it finds the machine, not a player.
        SceneObjectUpdate? Of(FrameDataUpdate frame) => frame.ObjectList.Find(thing => thing.EntityId == machine);
    }

    /// <summary>The gun can fire two shots. A repair costs money once and makes it usable again.</summary>
    [Fact]
    public async Task A_worn_out_gun_can_be_repaired()
    {
        await using var server = await GameServer.Start(options);
        Arm(server.Tables, rounds: 9, endurance: 2);
        // This is the cost that Arm names for the repair of the pistol. The money of a new player
        // has to cover it once but not twice, or the answers below would differ.
        server.Tables.Cost[1] = new Cost { id = 1, costType = ConfigEnum.AnythingFlowType.Money, coinCount = 30_000 };
        using var ada = await Player.Login(server, "ada");
        var shooter = await ada.EnterCity(await ada.Create("Ada"));
        await ada.Ask(SceneCmd.SelectCommonWheelSlot, new SelectCommonWheelSlotReq { WheelCfgId = 1, SlotCfgId = Pistols });
        var cell = shooter.UserData!.BackpackInfo!.BackCellList.Find(static cell => cell.ItemInfo?.Weapon != null)!.CellIndex;
        // The player can't afford the second repair.
        foreach (var (shots, answer) in new[]
            { (1, MessageKind.Error), (1, MessageKind.Reply), (0, MessageKind.Error), (2, MessageKind.Error) })
        {
            for (var i = 0; i < shots; i++)
                ada.Tell(SceneCmd.Action,
                    new ActionReq { Action = new(), ShotData = { new ShotData { ShooterEntity = shooter.EntityId, BulletNum = 1 } } });
            Assert.Equal(answer, (await ada.AskRaw(SceneCmd.RepairWeapon, new RepairWeaponReq { WeaponCellIndex = cell })).Kind);
            if (answer != MessageKind.Reply)
                continue;
            ada.Tell(SceneCmd.Action,
                new ActionReq { Action = new(), ShotData = { new ShotData { ShooterEntity = shooter.EntityId, BulletNum = 1 } } });
            // Nine rounds less three shots leave 6: two before the repair and one after it. If the
            // repaired gun didn't fire, 7 would remain.
            await ada.Wait(frame => Of(frame, shooter)?.EquipProto?.WeaponList[0].Weapon!.Attributes
                .Exists(static one => one is { Key: 191, CurrentValue: 6 }) == true);
        }
    }

    /// <summary>
    /// Describes a hit that the server can accept: the pistol, a valid hit type and the body. The
    /// damage is left out, as the server works it out. Tests change single values to make a special
    /// or impossible hit.
    /// </summary>
    static HitData Meet(ulong shooter, Vector3 muzzle, ulong target, Vector3 chest) => new()
    {
        AttackEntity = shooter, TargetEntity = target, WeaponId = Pistol, HitType = 1, BodyPart = 1,
        FirePosition = new() { X = muzzle.X, Y = muzzle.Y, Z = muzzle.Z }, HitPosition = new() { X = chest.X, Y = chest.Y, Z = chest.Z },
    };

    /// <summary>
    /// Is null if the frame says nothing about this player's health. A comparison with null is
    /// false, so a test that waits for lower health just passes over such frames.
    /// </summary>
    static double? HealthIn(FrameDataUpdate frame, EnterSceneRes scene) =>
        ValueIn(frame, scene, ConfigConst.GameplayFlag.GAS_ATTRIBUTE_UNIT_COMBAT_HEALTH_CURRENT);

    static double? ValueIn(FrameDataUpdate frame, EnterSceneRes scene, int key) =>
        Of(frame, scene)?.GasInfo?.AttributeList.Find(attribute => attribute.Key == key)?.CurrentValue;

    static PlayerDataUpdate? Of(FrameDataUpdate frame, EnterSceneRes scene) =>
        frame.Players.Find(player => player.EntityId == scene.EntityId);

    /// <summary>
    /// Uses the place at which the player entered, which doesn't follow later movement. A test in
    /// which players walk has to keep their new places itself.
    /// </summary>
    static Vector3 Over(EnterSceneRes scene, float height)
    {
        var place = scene.SelfInfo!.Transform!.Position!;
        return new Vector3(place.X, place.Y + height, place.Z);
    }

    /// <summary>Gives every new player a pistol, which the server does in a city without gun shops.</summary>
    static void Arm(Tables tables, int rounds = 3, float shotsPerSecond = 50, int endurance = 0)
    {
        tables.ShopGood.Clear();
        // The tables refer to each other by id: the weapon to its item, whose flag fits the wheel
        // slot, and the gun to its appendix, which holds the numbers. A broken link would leave
        // the pistol unusable. With an endurance of 0, the gun doesn't wear out, so other tests
        // can shoot on without a repair.
        tables.Weapon[Pistol] = new Weapon { id = Pistol, itemId = 2001, weaponType = ConfigEnum.WeaponType.Remote,
            maxDurability = endurance, attackConsume = 1, repairConsumeList = [1] };
        tables.ItemBase[2001] = new ItemBase { id = 2001, itemFlags = [Flag] };
        tables.QuickActionSlot[Pistols] = new QuickActionSlot { id = Pistols, requiredFlags = [Flag] };
        tables.Gun[Pistol] =
            new Gun { id = Pistol, defaultAppendixId = 1, bulletId = [2101], bulletType = ConfigEnum.BulletType.NormalBullet };
        var numbers = new Dictionary<int, float>();
        foreach (var (property, value) in new[]
            { (Property.BulletVolume, (float)rounds), (Property.AttackSpeed, shotsPerSecond), (Property.Range, 100),
                (Property.AttackDamage, Damage) })
        {
            // Uses the number of the property as the id too, so that the keys of the appendix lead
            // back to the right property.
            tables.WeaponAppendixFunc[(int)property] = new WeaponAppendixFunc { id = (int)property, effectType = property };
            numbers[(int)property] = value;
        }
        tables.GunAppendix[1] = new GunAppendix { id = 1, function = numbers };
    }
}
