using Microsoft.Data.Sqlite;
using Veyra.Protocol;
using Veyra.Server;
using Veyra.Server.World;
using ShopType = Veyra.Config.ConfigEnum.ShopType;
using Scene = Veyra.Server.World.Scene;
using Vehicle = Veyra.Server.World.Vehicle;

namespace ServerTests;

/// <summary>Ada's client tries to get money, goods or power that she hasn't earned. Bo plays fair.</summary>
public sealed class CheatTests : IAsyncLifetime
{
    const int NightLap = 11, TwoKitchens = 13, LootRun = 1, Sports = 5, Pear = 201, Watch = 3011, Bottle = 2301;

    readonly TurningClock clock = new();
    readonly string folder = Directory.CreateTempSubdirectory("veyra-server").FullName;
    GameServer server = null!;
    Player ada = null!, bo = null!;
    ulong first, second;

    public async ValueTask InitializeAsync()
    {
        server = await Start();
        ada = await Player.Login(server, "ada");
        bo = await Player.Login(server, "bo");
        (first, second) = (await ada.Create("Ada"), await ada.Create("Ada's other"));
        await ada.EnterCity(first);
        await bo.EnterCity(await bo.Create("Bo"));
    }

    public async ValueTask DisposeAsync()
    {
        await Stop();
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public async Task Abandoned_matches_leave_no_scenes_memory_or_goods_behind()
    {
        var (scenes, owned) = (server.Universe.Count, server.CountGoods());
        await OpenAndLeave(NightLap);
        await server.StepUntil(() => server.Universe.Count == scenes);
        await Return();
        var before = GC.GetTotalMemory(forceFullCollection: true);
        // Start two matches per second. Turn the clock by the pauses that the server requires.
        for (var i = 0; i < 120; i++)
        {
            for (var half = 0; half < 2; half++)
            {
                clock.Turn(TimeSpan.FromSeconds(30));
                await ada.Ask(GatewayCmd.PingToGateway, new Ping());
                await bo.Ask(GatewayCmd.PingToGateway, new Ping());
            }
            await OpenAndLeave(i % 2 == 0 ? NightLap : LootRun);
        }
        await server.StepUntil(() => server.Universe.Count == scenes);
        await Return();
        Assert.InRange(GC.GetTotalMemory(forceFullCollection: true) - before, long.MinValue, 50L << 20);

        // After a few matches in a row, the player has to wait for a while.
        for (var i = 0; i < 3; i++)
            if (!await TryOpenAndLeave(LootRun))
                break;
        Assert.Equal(Refusal.TooOften, await ada.Refused(LogicCmd.StartMatch, new StartMatchReq { DungeonCfgId = LootRun }));
        clock.Turn(TimeSpan.FromSeconds(58));
        await bo.Ask(GatewayCmd.PingToGateway, new Ping());
        await ada.Ask(GatewayCmd.PingToGateway, new Ping());
        clock.Turn(TimeSpan.FromSeconds(10));
        Assert.True(await TryOpenAndLeave(LootRun));
        Assert.Equal(owned, server.CountGoods());

        // Log in again, since the clients in these tests keep everything that they receive.
        async Task Return()
        {
            ada.Dispose();
            bo.Dispose();
            ada = await Player.Login(server, "ada");
            bo = await Player.Login(server, "bo");
            await ada.EnterCity(first);
            await bo.EnterCity(0);
        }
    }

    /// <summary>
    /// The goods that a role has left in the city during a loot run must exist exactly once, even if the account plays another role
    /// meanwhile.
    /// </summary>
    [Fact]
    public async Task Switching_roles_during_a_run_duplicates_no_goods()
    {
        Give(ada, Pear, 3);
        Give(ada, Watch, 1);
        var before = server.CountGoods(first);
        await Open(LootRun);
        await ada.Ask(SceneCmd.LoadingFinish, new LoadingFinishReq());
        Give(ada, Watch, 2);

        // A role that was only chosen isn't in the game yet, and the other one has left it. Letters belong to the role in the game.
        await ada.Ask(GatewayCmd.EnterGame, new EnterGameReq { RoleId = second });
        Assert.Null(server.Online[ada.Account].Citizen);
        Assert.Equal(MessageKind.Error, (await ada.AskRaw(SceneCmd.GetTreasureRewardValue, new GetTreasureRewardValueReq())).Kind);
        Assert.Equal(MessageKind.Error, (await ada.AskRaw(SceneCmd.CollectMailReq, new CollectMailReq { Mailid = 1 })).Kind);
        await ada.EnterCity(second);
        var others = server.CountGoods(second);
        Assert.Equal(1, CitizenOf(ada).Scene.Number);

        // Some of the watches found in the run may be lost.
        await ada.Ask(GatewayCmd.EnterGame, new EnterGameReq { RoleId = first });
        ada.Tell(LogicCmd.LeaveNowScene, new LeaveNowSceneReq());
        Assert.Equal(1, (await ada.EnterCity(first)).SceneCfgId);
        Check();
        clock.Turn(TimeSpan.FromSeconds(50));
        await ada.Ask(GatewayCmd.PingToGateway, new Ping());
        Assert.Equal(1, (await ada.EnterCity(first)).SceneCfgId);
        Check();
        await ada.EnterCity(second);
        Assert.Equal(others, server.CountGoods(second));

        void Check()
        {
            var (now, watches) = (server.CountGoods(first), $"thing {Watch}");
            Assert.InRange(now.GetValueOrDefault(watches), 0, before[watches] + 2);
            now[watches] = before[watches];
            Assert.Equal(before, now);
        }
    }

    [Fact]
    public async Task Impossible_speeds_are_corrected_and_possible_ones_accepted()
    {
        var (start, owned) = (PlaceOf(ada), server.CountGoods());
        // Run for ten seconds at 60 metres per second.
        for (var i = 1; i <= 100; i++)
        {
            clock.Turn(TimeSpan.FromMilliseconds(100));
            ada.Walk(start + new Vector3(0, 0, 6 * i));
        }
        await ada.Ask(GatewayCmd.PingToGateway, new Ping());
        Assert.InRange(Vector3.Distance(start, PlaceOf(ada)), 0, 170);
        // The server puts the player back where others see her, and she continues from there.
        await ada.Next(SceneCmd.TeleportToPointNtf);
        var back = PlaceOf(ada) + Vector3.UnitX;
        ada.Walk(back);
        await ada.Ask(GatewayCmd.PingToGateway, new Ping());
        Assert.Equal(back, PlaceOf(ada));

        // Sprint on a connection that is interrupted for five seconds. No house stands in this direction.
        var (at, ahead) = (Teleport(bo, start), Vector3.Normalize(new(0.09f, 0, 1)));
        for (var second = 0; second < 3; second++)
        {
            clock.Turn(TimeSpan.FromSeconds(5));
            for (var i = 0; i < 50; i++)
                bo.Walk(at += ahead * 0.67f);
            await Arrives();
        }
        // Fall from a roof 80 metres high.
        at = Teleport(bo, at + new Vector3(0, 80, 0));
        for (var (i, speed) = (0, 0f); at.Y > start.Y; i++)
        {
            speed = MathF.Min(speed + 0.98f, 50);
            clock.Turn(TimeSpan.FromMilliseconds(100));
            bo.Walk(at += new Vector3(0.3f, -speed * 0.1f, 0));
        }
        await Arrives();
        // Drive the fastest car with all its upgrades up and down the street, then jump out and slide.
        at = start;
        Vehicle car;
        lock (server.Universe.Door)
        {
            var citizen = CitizenOf(bo);
            citizen.Scene.Teleport(citizen, at);
            car = server.Features.Get<Vehicles>().Put(citizen.Scene, Sports, at);
            car.Seats[0].Take(citizen);
        }
        for (var i = 0; i < 120; i++)
        {
            // A slow connection delivers two seconds of driving at once.
            if (i % 20 == 0)
            {
                await Arrives();
                clock.Turn(TimeSpan.FromSeconds(2));
            }
            at += ahead * (i / 15 % 2 == 0 ? 6.7f : -6.7f);
            bo.Tell(SceneCmd.DriveVehicle, new DriveVehicleReq { Position = Scene.Of(at), Rotate = new(), Speed = new() { X = 67 },
                Input = new() });
        }
        await Arrives();
        await bo.Ask(SceneCmd.OffVehicle, new OffVehicleReq());
        for (var speed = 60f; speed > 0; speed -= 3)
        {
            clock.Turn(TimeSpan.FromMilliseconds(100));
            bo.Walk(at += ahead * speed * 0.1f);
        }
        await Arrives();
        // Teleport to the other end of the city. A movement sent before that arrives late, and must not disturb those that follow.
        var to = server.Tables.Teleport.MaxBy(target => Vector3.Distance(target.Value.position, at)).Key;
        Assert.Equal(Refusal.None, await bo.Refused(SceneCmd.Teleport, new TeleportReq { CfgId = to }));
        bo.Walk(at);
        at = PlaceOf(bo);
        Assert.InRange(Vector3.Distance(server.Tables.Teleport[to].position, at), 0, 2);
        for (var i = 0; i < 10; i++)
        {
            clock.Turn(TimeSpan.FromMilliseconds(100));
            bo.Walk(at += new Vector3(0.67f, 0, 0));
        }
        await Arrives();
        Assert.Equal(owned, server.CountGoods());

        async Task Arrives()
        {
            await bo.Ask(GatewayCmd.PingToGateway, new Ping());
            Assert.InRange(Vector3.Distance(at, PlaceOf(bo)), 0, 0.1f);
        }
    }

    /// <summary>
    /// Only aircraft fly. Cars may leap a little, fall from any height, and cross the hills; boats stay in the water.
    /// </summary>
    [Theory]
    [InlineData("Sports", 0, 7, 0, true)]
    [InlineData("Sports", 0, 20, 0, false)]
    [InlineData("Sports", 130, 129, 0, false)]
    [InlineData("Sports", 130, 125, 1, true)]
    [InlineData("Helicopter", 130, 130, 0, true)]
    [InlineData("Boat", -1, -1, 0, false)]
    public async Task Only_aircraft_fly(string model, float from, float to, float aside, bool isPossible)
    {
        var start = PlaceOf(ada);
        Vehicle vehicle;
        lock (server.Universe.Door)
        {
            vehicle = server.Features.Get<Vehicles>().Put(CitizenOf(ada).Scene, model, start + from * Vector3.UnitY, 0);
            vehicle.Seats[0].Take(CitizenOf(ada));
        }
        clock.Turn(TimeSpan.FromSeconds(2));
        var goal = start + new Vector3(aside == 0 ? 7 : aside, to, 0);
        ada.Tell(SceneCmd.DriveVehicle, new DriveVehicleReq { Position = Scene.Of(goal), Rotate = new(), Speed = new(), Input = new() });
        await ada.Ask(GatewayCmd.PingToGateway, new Ping());
        Assert.Equal(isPossible, vehicle.Place == goal);
    }

    /// <summary>Ada stands beside a parked car and reports that all of its parts are broken.</summary>
    [Fact]
    public async Task Parts_of_a_car_break_only_with_its_damage()
    {
        Vehicle car;
        lock (server.Universe.Door)
            car = server.Features.Get<Vehicles>().Put(CitizenOf(ada).Scene, "Sports", PlaceOf(ada) + 2 * Vector3.UnitX, 0);
        var broken = new ChangeDetachablePartsStatusReq { VehicleEntity = car.Entity };
        foreach (var part in server.Tables.VehiclePart.Keys)
            broken.PartList.Add(new VehiclePartProto { CfgId = part });
        await ada.Ask(SceneCmd.ChangeDetachablePartsStatus, broken);
        server.Step(3 * 30);
        lock (server.Universe.Door)
            car.Vitals.Hurt(new Harm(HarmKind.Crash, 50));
        server.Step();
        Assert.Empty(car.State.VehicleStatus!.PartList);

        // In an honest report, the parts may come before the crash.
        car.Vitals.Heal();
        await ada.Ask(SceneCmd.ChangeDetachablePartsStatus, new ChangeDetachablePartsStatusReq
            { VehicleEntity = car.Entity, PartList = { broken.PartList[0] } });
        lock (server.Universe.Door)
            car.Vitals.Hurt(new Harm(HarmKind.Crash, 50));
        server.Step();
        Assert.Equal(0, Assert.Single(car.State.VehicleStatus!.PartList).NowHp);
    }

    /// <summary>
    /// Ada has attacked Bo and is nearly dead and wanted. Entering the scene anew changes nothing of that, whether her client asks for it
    /// or the connection was lost.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task Entering_anew_neither_heals_nor_forgives(bool isLineLost)
    {
        var deeds = 0;
        lock (server.Universe.Door)
        {
            var (she, he) = (CitizenOf(ada), CitizenOf(bo));
            he.Scene.Teleport(he, she.Role.Place + Vector3.UnitX);
            he.Vitals.Hurt(new Harm(HarmKind.Blow, 10, she.Entity));
            she.Vitals.Hurt(new Harm(HarmKind.Fall, 70));
            server.Features.Get<PassiveMode>().Blame(she);
            deeds = she.Deeds;
        }
        await Reenter();
        lock (server.Universe.Door)
        {
            var (she, he) = (CitizenOf(ada), CitizenOf(bo));
            Assert.Equal((30, deeds, 1u), (she.Vitals.Health, she.Deeds, she.State.WantedStatusInfo!.WantedLevel));
            // Bo may still defend himself when she isn't wanted any more.
            server.Features.Get<PassiveMode>().Pardon(she);
            Assert.True(Health.MayHurt(he.Entity, she));
        }
        // She can't hide from others either.
        Assert.Equal(Refusal.NoPassiveModeNow, await ada.Refused(SceneCmd.SetHostileRelationPeacefulState,
            new PeacefulStateReq { PeacefulState = true }));
        lock (server.Universe.Door)
            CitizenOf(ada).Vitals.Hurt(new Harm(HarmKind.Fall, 100));
        await Reenter();
        Assert.True(CitizenOf(ada) is { Vitals.IsDead: true, State.Status.IsDead: true });
        Assert.Equal(Refusal.None, await ada.Refused(SceneCmd.Reborn, new RebornReq()));
        Assert.Equal(100, CitizenOf(ada).Vitals.Health);

        async Task Reenter()
        {
            if (isLineLost)
            {
                ada.Dispose();
                server.Step(30 * 30);
                ada = await Player.Login(server, "ada");
                await ada.EnterCity(0);
                return;
            }
            await ada.Ask(LogicCmd.ReturnNowScene, new ReturnNowSceneReq());
            await ada.Ask(SceneCmd.LoadingFinish, new LoadingFinishReq());
        }
    }

    /// <summary>
    /// The police has caught Ada, who leaves the game before she is at the station. She gets there once, whenever she comes back.
    /// </summary>
    [Fact]
    public async Task Nobody_escapes_from_an_arrest_by_leaving()
    {
        await Catch();
        ada.Dispose();
        await server.DisposeAsync();
        clock.Turn(TimeSpan.FromHours(1));
        server = await Start();
        ada = await Player.Login(server, "ada");
        bo = await Player.Login(server, "bo");
        Assert.True((await ada.EnterCity(0)).SelfInfo!.Status!.IsArrested);
        // At home nobody arrests her, but the police still waits outside.
        Send(new SceneKey(Room.Here, 1));
        Assert.Equal((Room.Here, false),
            await ada.HearWhereTo() is var home ? (home.SceneCfgId, home.SelfInfo!.Status!.IsArrested) : default);
        await ada.Ask(SceneCmd.LoadingFinish, new LoadingFinishReq());
        Assert.Equal(MessageKind.Error, (await ada.AskRaw(SceneCmd.TeleportToPoliceStation, new())).Kind);
        Send(server.Universe.City.Key);
        Assert.True((await ada.HearWhereTo()).SelfInfo!.Status!.IsArrested);
        await ada.Ask(SceneCmd.LoadingFinish, new LoadingFinishReq());
        var free = (await ada.Ask(SceneCmd.TeleportToPoliceStation, new TeleportToPoliceStationReq())).PlayerInfo!;
        Assert.False(free.Status!.IsArrested);
        Assert.Contains(server.Tables.StaticLocation.Values, place =>
            place.icon == 6 && Vector3.Distance(place.position, Scene.Of(free.Transform!.Position!)) < 10);
        Assert.Equal(MessageKind.Error, (await ada.AskRaw(SceneCmd.TeleportToPoliceStation, new())).Kind);

        // The next time she dies before she is at the station. The hospital lets her go.
        await Catch();
        lock (server.Universe.Door)
            CitizenOf(ada).Vitals.Hurt(new Harm(HarmKind.Fall, 100));
        await ada.Ask(SceneCmd.Reborn, new RebornReq());
        Assert.Equal(MessageKind.Error, (await ada.AskRaw(SceneCmd.TeleportToPoliceStation, new())).Kind);

        async Task Catch()
        {
            await ada.Ask(SceneCmd.SetCrimeWantedLevel, new SetCrimeWantedLevelReq { WantedLevel = 2 });
            await ada.Ask(SceneCmd.SetCrimeWantedLevel, new SetCrimeWantedLevelReq { IsCaught = true });
        }

        void Send(SceneKey to) => server.Features.Get<Scenes>().Send(ada.Account, server.Universe.Open(to)!);
    }

    /// <summary>
    /// A client reports a straight way to the door, through houses. Then it takes the shortest way round them, over pavements and yards.
    /// </summary>
    [Fact]
    public async Task Only_a_way_round_the_houses_leads_to_a_delivery()
    {
        Assert.Equal(Refusal.None, await Open(TwoKitchens));
        await ada.Ask(SceneCmd.LoadingFinish, new LoadingFinishReq());
        await server.StepUntil(() => server.Features.Get<Runs>().Of(first) is { Stages: [{ Goals.Length: > 0 }] });
        var run = server.Features.Get<Runs>().Of(first)!;
        var (player, terrain) = (run.Players[0], run.Scene.Terrain);
        var door = run.Stages[0].Goals[0].MarksOf(player).First().Place;
        // Straight on through the houses, under them, and over them.
        foreach (var height in new[] { 0, -20, 7 })
        {
            Drive([player.Place, player.Place + height * Vector3.UnitY, door + height * Vector3.UnitY, door]);
            Assert.Equal(0, player.Delivered);
        }
        Assert.True(terrain.TryFind(player.Place, door, out var corners));
        Drive(corners);
        Assert.Equal(1, player.Delivered);

        // Somebody who has got into a house, and walks to and fro in it, is led out.
        var (inside, step) = (new OpenWay(), new Vector3(0.3f, 0, 0));
        var wall = Enumerable.Range(1, 500).Select(part => Vector3.Lerp(corners[0], door, part / 500f))
            .First(place => terrain.IsSolid(place) && terrain.IsSolid(place + step));
        Assert.Contains(Enumerable.Range(0, 50), _ => !inside.Follow(run.Scene, wall, wall + step));
        Assert.False(terrain.IsSolid(inside.Last));

        void Drive(Vector3[] way)
        {
            // Metres in three frames, at the highest average speed that the server accepts.
            const float step = 3.4f;
            var at = way[0];
            foreach (var corner in way)
                while (at != corner)
                {
                    at = Vector3.Distance(at, corner) < step ? corner : at + Vector3.Normalize(corner - at) * step;
                    ada.Tell(SceneCmd.DriveVehicle, new DriveVehicleReq { Position = Scene.Of(at), Rotate = new(), Speed = new() { X = 34 },
                        Input = new() });
                    server.Step(3);
                }
            server.Step(3);
        }
    }

    /// <summary>
    /// A lift carries its passengers wherever they stand in the cabin. Whoever reports the same ride from elsewhere walks through the
    /// house.
    /// </summary>
    [Fact]
    public void Only_passengers_of_a_lift_get_through_the_floors_of_a_house()
    {
        Assert.NotEmpty(server.Tables.ClientTp);
        foreach (var lift in server.Tables.ClientTp.Values)
            foreach (var (x, z, arrives) in new[] { (-0.5f, -0.4f, true), (0.5f, -0.4f, true), (0, 0, true), (-0.5f, 0.4f, true),
                (0.5f, 0.4f, true), (-2, 0, false), (2, 0, false) })
            {
                Teleport(ada, lift.prefabPosition + Vector3.Transform(new(x, 0, z), Angles.ToRotation(lift.prefabRotation)));
                clock.Turn(TimeSpan.FromSeconds(arrives ? 0.6 : 6));
                ada.Walk(lift.tpPosition);
                Assert.True(arrives == (PlaceOf(ada) == lift.tpPosition), $"Lift {lift.id} from {x} {z}: {PlaceOf(ada)}");
            }
    }

    /// <summary>
    /// Reporting that the police is after her must make a player a target, and give her no more than the right to defend herself.
    /// </summary>
    [Fact]
    public async Task A_player_who_reports_being_wanted_can_only_defend_herself()
    {
        lock (server.Universe.Door)
        {
            var (she, he) = (CitizenOf(ada), CitizenOf(bo));
            he.Scene.Teleport(he, she.Role.Place + Vector3.UnitX);
        }
        bo.Walk(PlaceOf(ada) + Vector3.UnitX);
        var owned = server.CountGoods();
        Assert.Equal((100, 100), await Strike(ada, bo));
        await ada.Ask(SceneCmd.SetCrimeWantedLevel, new SetCrimeWantedLevelReq { WantedLevel = 5 });
        Assert.Equal((100, 100), await Strike(ada, bo));
        var (hers, _) = await Strike(bo, ada);
        Assert.InRange(hers, 1, 99);
        // Ada isn't wanted any more, but may still defend herself.
        await ada.Ask(SceneCmd.SetCrimeWantedLevel, new SetCrimeWantedLevelReq());
        var (_, his) = await Strike(ada, bo);
        Assert.InRange(his, 1, 99);
        // A player who has hurt people of the city may attack anyone.
        clock.Turn(TimeSpan.FromSeconds(50));
        await ada.Ask(GatewayCmd.PingToGateway, new Ping());
        await bo.Ask(GatewayCmd.PingToGateway, new Ping());
        clock.Turn(TimeSpan.FromSeconds(50));
        Assert.Equal((hers, his), await Strike(ada, bo));
        lock (server.Universe.Door)
            server.Features.Get<PassiveMode>().Blame(CitizenOf(ada));
        Assert.InRange((await Strike(ada, bo)).Item2, 0, his - 1);
        Assert.Equal(owned, server.CountGoods());

        async Task<(double Hers, double His)> Strike(Player by, Player whom)
        {
            clock.Turn(TimeSpan.FromSeconds(1));
            by.Tell(SceneCmd.KeyFrameEventCollision, new KeyFrameEventCollisionReq
            {
                OwnerEntity = CitizenOf(by).Entity, CollisionEntity = CitizenOf(whom).Entity, KeyFrameName = "Attack1",
            });
            await by.Ask(GatewayCmd.PingToGateway, new Ping());
            return (CitizenOf(ada).Vitals.Health, CitizenOf(bo).Vitals.Health);
        }
    }

    /// <summary>A player on a mission or a job can't go elsewhere in any way. Each attempt is refused with a reason.</summary>
    [Theory, InlineData(true), InlineData(false)]
    public async Task A_player_cannot_go_elsewhere_during_a_mission_or_a_job(bool isJob)
    {
        var tables = server.Tables;
        var quest = tables.WorldQuest[1];
        var mission = tables.Missions.All.Values.First(static mission => mission is
            { HasRing: true, main: { preMissionGUIDs: [], missionProperties: { dungeonId: 0, missionMemberMinAmountLimit: 1,
                vehicleIDs: [] } } });
        var house = tables.House.Values.First(static house => house is { subSceneId: > 0, costPrice: > 0 });
        var garage = tables.House[Garages.EverybodysHouse];
        lock (server.Universe.Door)
            server.Features.Get<Ledger>().Earn(CitizenOf(ada), 9_000_000_00);
        await ada.Ask(SceneCmd.BuyHouse, new BuyHouseReq { CfgId = house.id });
        if (isJob)
        {
            Teleport(ada, quest.acceptPosition);
            await ada.Ask(SceneCmd.AcceptWorldQuest, new AcceptWorldQuestReq { QuestCfgId = quest.id });
        }
        else
        {
            Teleport(ada, mission.main.activatePos);
            await ada.Ask(SceneCmd.AcceptMission, new AcceptMissionReq { MainMissionId = mission.Number });
        }
        Assert.Equal(Refusal.BusyElsewhere, await ada.Refused(SceneCmd.Teleport,
            new TeleportReq { CfgId = tables.Teleport.Keys.First() }));
        Assert.Equal(Refusal.BusyElsewhere, await ada.Refused(LogicCmd.StartEnterPossession,
            new EnterPossessionReq { PossessionCfgId = house.id }));
        Teleport(ada, house.enterPosition);
        Assert.Equal(Refusal.BusyElsewhere, await ada.Refused(LogicCmd.StartEnterPossession,
            new EnterPossessionReq { PossessionCfgId = house.id }));
        foreach (var shop in tables.Shop.Values)
            if (shop.shopType is ShopType.SalonStore or ShopType.VehicleShop)
            {
                var place = tables.ShopPlaces.First(place => place.Shop == shop.id);
                Teleport(ada, new Vector3(place.X, place.Y, place.Z));
                Assert.Equal(Refusal.BusyElsewhere, shop.shopType == ShopType.SalonStore
                    ? await ada.Refused(SceneCmd.GetGlobalShop, new GetGlobalShopReq { GlobalShopId = shop.id })
                    : await ada.Refused(SceneCmd.VehicleShopGoodsListReq, new VehicleShopGoodsListReq { ShopId = shop.id }));
            }
        // A friend's car can't take her there, either.
        var car = (await ada.Ask(SceneCmd.GetAllSelfVehicle, new GetAllSelfVehicleReq())).VehicleList[0].UniqueId;
        Teleport(ada, garage.coordinate);
        lock (server.Universe.Door)
        {
            var she = CitizenOf(ada);
            server.Features.Get<Garages>().BringTrunk(she, car, she.Scene, garage.coordinate, 0);
            she.Scene.Entities.All<Vehicle>().Single(vehicle => vehicle.State.OwnerInfo?.VehicleUnique == car).Seats[0].Take(she);
        }
        Assert.Equal(Refusal.BusyElsewhere, await ada.Refused(SceneCmd.VehicleEnterParking,
            new VehicleEnterParkingNtf { VehicleEntity = CitizenOf(ada).Seat!.Vehicle.Entity, ParkingEntity = (uint)garage.id }));
        await ada.Ask(SceneCmd.OffVehicle, new OffVehicleReq());
        Thing stage;
        lock (server.Universe.Door)
        {
            var she = CitizenOf(ada);
            stage = server.Features.Get<Things>().AllOf(she.Scene, "Dancer")[0];
            she.Scene.Teleport(she, stage.Place);
            she.Affairs.ContactInfo = new ContactProto();
            foreach (var one in tables.Dancer.Values)
                she.Affairs.ContactInfo.ContactRelationInfo.Add(new ContactRelationProto { ContactId = one.id,
                    Favorability = one.favorMax });
        }
        var refusals = new HashSet<Refusal>();
        foreach (var one in tables.Dancer.Values)
        {
            refusals.Add(await ada.Refused(SceneCmd.HighHeelTiping, new HighHeelTipingReq { DancerId = (uint)one.id }));
            refusals.Add(await ada.Refused(SceneCmd.HighHeelTipingEnterVipRoom,
                new HighHeelTipingEnterVipRoomReq { DancerId = (uint)one.id }));
        }
        Assert.Contains(Refusal.BusyElsewhere, refusals);
        Assert.DoesNotContain(Refusal.None, refusals);
        Assert.True(server.Features.Get<Runs>().IsBusy(CitizenOf(ada)));
    }

    /// <summary>
    /// For ten seconds, the contents of a crate belong to the player who opened it, even if he logs in again. Then anyone can take them.
    /// </summary>
    [Fact]
    public async Task The_contents_of_a_crate_belong_to_its_finder_for_ten_seconds()
    {
        const int take = 6010007;
        Thing[] loot;
        lock (server.Universe.Door)
        {
            var she = CitizenOf(ada);
            var things = server.Features.Get<Things>();
            var crate = she.Scene.Entities.All<Thing>().First(static thing => thing.Kind is { DropGroup: > 0, Seconds: > 0 });
            she.Scene.Teleport(she, crate.Place);
            var he = CitizenOf(bo);
            he.Scene.Teleport(he, crate.Place);
            clock.Hold();
            things.Open(she, crate);
            loot = [.. she.Scene.Entities.Near<Thing>(crate.Place, 3).Where(static thing => thing.Item > 0)];
        }
        Assert.True(loot.Length > 1);
        clock.Turn(TimeSpan.FromSeconds(9));
        Assert.Equal(Refusal.KeptForOther, await Take(bo, loot[0]));
        ada.Dispose();
        ada = await Player.Login(server, "ada");
        await ada.EnterCity(first);
        Assert.Equal(Refusal.None, await Take(ada, loot[0]));
        Assert.Equal(Refusal.KeptForOther, await Take(bo, loot[1]));
        clock.Turn(TimeSpan.FromSeconds(2));
        await server.StepUntil(() => loot[1].KeptFor == null);
        Assert.Single(loot[1].State.GasInfo!.ContextList);
        Assert.Equal(Refusal.None, await Take(bo, loot[1]));

        Task<Refusal> Take(Player player, Thing thing) =>
            player.Refused(SceneCmd.StartAbility, new StartAbilityReq { CommandId = take, Target = new() { Entity = thing.Entity } });
    }

    [Fact]
    public async Task Dropping_a_huge_stack_creates_few_objects_and_loses_nothing()
    {
        Give(ada, Bottle, 20_000);
        var (before, bottles) = (server.CountGoods(), $"thing {Bottle}");
        var cell = CitizenOf(ada).Goods.Bag.FindItem(Bottle)!.Number;
        server.Tables.ItemBase[Bottle].actionArray = [3];
        Assert.Equal(Refusal.None, await ada.Refused(SceneCmd.DropItem, new DropItemReq { SourceCellIndex = cell, Quantity = 20_000 }));
        // The ground is full now: another bottle is refused, and those that lie there stay.
        Assert.Equal(Refusal.GroundFull, await ada.Refused(SceneCmd.DropItem, new DropItemReq { SourceCellIndex = cell, Quantity = 1 }));
        lock (server.Universe.Door)
        {
            var now = server.CountGoods();
            Assert.InRange(now[bottles], 19_000, 19_999);
            now[bottles] += server.Universe.City.Entities.All<Thing>().Count(static thing => thing.Item == Bottle);
            Assert.Equal(before, now);
            Assert.False(server.Features.Get<Ledger>().Give(CitizenOf(ada), [new MailItem { Id = Bottle, Num = int.MaxValue }]));
        }
    }

    /// <summary>A data folder from before gifts were recorded and cars were owned, and with a team that can't be read.</summary>
    [Fact]
    public async Task An_older_data_folder_opens_and_no_gift_is_given_twice()
    {
        await Stop();
        File.Copy(Path.Combine(AppContext.BaseDirectory, "../../../../tests/Server/OldSaves/accounts.db"),
            Path.Combine(folder, "accounts.db"), overwrite: true);
        using (var file = new SqliteConnection($"Data Source={Path.Combine(folder, "accounts.db")};Pooling=False"))
        {
            file.Open();
            using var change = file.CreateCommand();
            change.CommandText = """
                PRAGMA user_version = 9;
                UPDATE roles SET likeness = 'old';
                DELETE FROM things WHERE shelf IN ('gifts', 'vehicles', 'garages');
                UPDATE things SET thing = x'' WHERE shelf = 'hands';
                INSERT INTO things VALUES ('teams', 7, x'0807120322'), ('teams', 8, $team);
                """;
            change.Parameters.AddWithValue("$team", new TeamInfoProto { TeamId = 8, MemberList = { new TeamMemberProto(),
                new TeamMemberProto() } }.Marshal());
            change.ExecuteNonQuery();
        }
        server = await Start();
        var before = server.CountGoods(first);
        ada = await Player.Login(server, "Ada");
        bo = await Player.Login(server, "Bo");
        await ada.EnterCity(first);
        // Every role gets this car, but only once.
        before["vehicle 2"] = 1;
        Assert.Equal(before, server.CountGoods(first));
        await bo.Create("ADA", result: 2);
    }

    /// <summary>Enters a match without loading its scene.</summary>
    async Task<Refusal> Open(int game)
    {
        await bo.Ask(GatewayCmd.PingToGateway, new Ping());
        if (await ada.Refused(LogicCmd.StartMatch, new StartMatchReq { DungeonCfgId = game }) is not Refusal.None and var refusal)
            return refusal;
        while ((await ada.Next(LogicCmd.UpdateUserLogicData)).MatchInfo?.State?.State != MatchStateProto.Ready)
            continue;
        ada.Tell(LogicCmd.PlayReadyFinish, new PlayReadyFinishReq());
        await ada.HearWhereTo();
        return Refusal.None;
    }

    async Task<bool> TryOpenAndLeave(int game)
    {
        if (await Open(game) != Refusal.None)
            return false;
        ada.Tell(LogicCmd.LeaveNowScene, new LeaveNowSceneReq());
        Assert.Equal(1, (await ada.EnterCity(first)).SceneCfgId);
        return true;
    }

    async Task OpenAndLeave(int game) => Assert.True(await TryOpenAndLeave(game));

    Citizen CitizenOf(Player player) => server.Online[player.Account].Citizen!;

    Vector3 PlaceOf(Player player) => CitizenOf(player).Role.Place;

    Vector3 Teleport(Player player, Vector3 to)
    {
        lock (server.Universe.Door)
            CitizenOf(player).Scene.Teleport(CitizenOf(player), to);
        player.Walk(to);
        return to;
    }

    void Give(Player player, int item, int count)
    {
        lock (server.Universe.Door)
            Assert.True(server.Features.Get<Ledger>().Give(CitizenOf(player), [new MailItem { Id = (uint)item, Num = (uint)count }]));
    }

    Task<GameServer> Start() => GameServer.Start(new ServerOptions(folder) { GamePort = 0, WebPort = 0 }.SteppedBy(clock));

    async Task Stop()
    {
        ada.Dispose();
        bo.Dispose();
        await server.DisposeAsync();
    }
}
