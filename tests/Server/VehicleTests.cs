/*
 * Checks vehicles with two players, Ada and Bo, on a server whose packages are written here: one
 * kind of car, three standing cars, one tool and flat ground. The clock is held, so the speed of a
 * car is the distance between two reports divided by the time turned between them. Race, Walk,
 * Pose, Correction and Crash build the reports of a game client. The tests then check frames, or
 * the server's own objects. A ping after a report awaits an answer, so that the report is handled
 * before time goes on.
 */
using Veyra.Config;
using Veyra.Protocol;
using Veyra.Server;

namespace ServerTests;

/// <summary>Two cars stand near the place where players arrive, and a third one far away.</summary>
public sealed class VehicleTests : IAsyncLifetime
{
    const int Tool = 36000110;

    /// <summary>
    /// The first two cars stand 6 metres apart along Z. The third is about 700 metres away from
    /// them, so nobody at the arrival place sees it.
    /// </summary>
    static readonly Vector3 near = new(-170, 0.2f, -220), beside = new(-170, 0.2f, -214), far = new(300, 0.2f, 300);

    readonly TurningClock clock = new();
    /// <summary>
    /// Where Walk has brought each player. A player without an entry counts as standing at near,
    /// and so does one who has logged in again, as that is a new Player.
    /// </summary>
    readonly Dictionary<Player, Vector3> walked = [];
    readonly string folder = Directory.CreateTempSubdirectory("veyra-server").FullName;
    GameServer server = null!;
    Player ada = null!, bo = null!;
    /// <summary>
    /// Ada's and Bo's answers on entering the city. Their EntityId finds the two players in frames
    /// and seats, their PlayerId in the server's own data.
    /// </summary>
    EnterSceneRes scene = null!, other = null!;

    public async ValueTask InitializeAsync()
    {
        var packages = Directory.CreateDirectory(Path.Combine(folder, "packages")).FullName;
        WriteKinds(Path.Combine(packages, VehicleBase.GetFileName()), "City/Vehicles/Saloon.prefab");
        // An item whose texts are all empty.
        File.WriteAllBytes(Path.Combine(packages, Veyra.Config.Item.GetFileName()), [.. BitConverter.GetBytes(Tool), .. new byte[63]]);
        // The cars get the numbers 1, 2 and 3 in this order. Frames carry them as LevelEntity, by
        // which the tests find a car.
        File.WriteAllText(Path.Combine(packages, "Standing.json"), $"[{string.Join(',', new[] { near, beside, far }.Select(Describe))}]");
        // The ground is flat everywhere.
        File.WriteAllBytes(Path.Combine(packages, "Ground.bytes"), [.. BitConverter.GetBytes(500f), .. BitConverter.GetBytes(100f),
            .. new byte[11 * 11 * sizeof(short)]]);
        server = await GameServer.Start(new ServerOptions(folder) { GamePort = 0, WebPort = 0, PackageFolder = packages }.SteppedBy(clock));
        ada = await Player.Login(server, "ada");
        bo = await Player.Login(server, "bo");
        // Bo enters before Ada. The test in which she pushes a car with him beside her relies on
        // that order.
        other = await bo.EnterCity(await bo.Create("Bo"));
        scene = await ada.EnterCity(await ada.Create("Ada"));

        // The invariant culture writes 0.2 with a point on each machine; a decimal comma would
        // break the JSON. In this raw string single braces are text and double ones enclose a
        // value.
        static string Describe(Vector3 place, int index) =>
            FormattableString.Invariant($$"""
            {"Number":{{index + 1}},"Model":"Saloon","X":{{place.X}},"Y":{{place.Y}},"Z":{{place.Z}},"Turn":90,"Colors":[16711935]}
            """);
    }

    public async ValueTask DisposeAsync()
    {
        ada.Dispose();
        bo.Dispose();
        await server.DisposeAsync();
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public async Task Parked_vehicles_are_shown_only_nearby()
    {
        var first = await ada.Wait(static frame => frame.Vehicles.Count > 0);
        Assert.Equal(2, first.Vehicles.Count);
        var car = first.Vehicles.Find(static car => car.EditorInfo!.LevelEntity == 1)!;
        // Kind 7 and the four seats come from the table that WriteKinds makes. The colour 16711935
        // of the standing car must arrive as 255 in X and 0 in Y.
        Assert.Equal((7, 6, 255, 0, 4, true), (car.BaseInfo!.VehicleBaseId, car.BaseInfo.LicenseId!.Length, car.BaseInfo.ColorList[0].X,
            car.BaseInfo.ColorList[0].Y, car.VehicleStatus!.SeatList.Count, car.DestructibleInfo!.CanUse));
        Assert.Equal((near.X, 90), (car.Transform!.Position!.X, car.Transform.Rotate!.Y));
        await Walk(ada, new Vector3(300, 0.2f, 250));
        // The first car may be removed in an earlier frame than the one that shows the third, so
        // its removal is remembered from frame to frame.
        var isGone = false;
        await ada.Wait(frame => (isGone |= frame.RemoveEntity.Contains(car.EntityId))
            & frame.Vehicles.Exists(static car => car.EditorInfo?.LevelEntity == 3));
    }

    [Fact]
    public async Task A_driver_can_take_passengers()
    {
        var car = await FindCar();
        await ada.Ask(SceneCmd.OnVehicle, new OnVehicleReq { VehicleEntity = car });
        // All four are refused: Ada sits in the car already, seat 0 is taken by her, and with four
        // seats the numbers run from 0 to 3, so 4 and -1 don't exist.
        foreach (var (player, seat) in new[] { (ada, 1), (bo, 0), (bo, 4), (bo, -1) })
            Assert.Equal(MessageKind.Error,
                (await player.AskRaw(SceneCmd.OnVehicle, new() { VehicleEntity = car, TargerSeatIndex = seat })).Kind);
        await bo.Ask(SceneCmd.OnVehicle, new OnVehicleReq { VehicleEntity = car, TargerSeatIndex = 1 });
        await bo.Wait(frame => Of(frame, other)?.PersonStatus is { IsDriving: true, VehicleSeatIndex: 1 } status
            && status.DriveVehicleId == car
            && Car(frame, car)!.VehicleStatus!.SeatList is var seats && seats[0].PassengerId == scene.EntityId
            && seats[1].PassengerId == other.EntityId);

        // Only the driver can steer, and only to possible places.
        var place = near;
        bo.Tell(SceneCmd.DriveVehicle, Pose(place + new Vector3(1, 0, 0)));
        ada.Tell(SceneCmd.DriveVehicle, Pose(place with { X = float.NaN }));
        ada.Tell(SceneCmd.DriveVehicle, Pose(place with { X = 9000 }));
        // Ada drives 4 metres in each tenth of a second, which is 40 metres per second, the speed
        // that Pose reports. After 40 steps the car is 160 metres away, at X = -330.
        for (var i = 0; i < 40; i++)
        {
            clock.Turn(TimeSpan.FromSeconds(0.1));
            place.X -= 4;
            ada.Tell(SceneCmd.DriveVehicle, Pose(place));
            await ada.Ask(GatewayCmd.PingToGateway, new Ping());
        }
        // Bo follows the car until it has arrived. A wrong place from above would fall outside the
        // range: his own was X = -169 and another 9000, while the drive starts at -170.
        for (var last = near.X; last > place.X;)
            if (Car(await bo.Wait(frame => Car(frame, car)?.Transform != null), car)!.Transform!.Position!.X is var x)
                Assert.InRange(last = x, place.X, near.X);

        // The passenger gets out where the car is.
        await bo.Ask(SceneCmd.OffVehicle, new OffVehicleReq());
        // The first step leads 160 metres away from the car and must be ignored. The second is 2
        // metres beside the car, and the X that Ada sees shows that it counted.
        bo.Walk(near);
        bo.Walk(place + new Vector3(0, 0, 2));
        var seen = await ada.Wait(frame => Of(frame, other)?.MoveInfo != null
            && Of(frame, other)!.MoveInfo!.MoveList[0].Transform!.Position!.Z != near.Z);
        Assert.Equal(place.X, Of(seen, other)!.MoveInfo!.MoveList[0].Transform!.Position!.X);

        // A client that reports another place is sent back to the car.
        await ada.Ask(SceneCmd.OffVehicle, new OffVehicleReq());
        // The kerb is 160 metres away from where Ada got out. She claims to be there twice, five
        // seconds apart, and the server must answer with a teleport to the car's place.
        ada.Walk(near);
        await ada.Ask(GatewayCmd.PingToGateway, new Ping());
        clock.Turn(TimeSpan.FromSeconds(5));
        ada.Walk(near);
        Assert.Equal(place.X, (await ada.Next(SceneCmd.TeleportToPointNtf)).PlayerInfo!.Transform!.Position!.X);
    }

    [Fact]
    public async Task Only_the_nearest_client_moves_a_car_without_a_driver()
    {
        var car = await FindCar();
        await Walk(bo, near + new Vector3(0, 0, -2));
        await Walk(ada, near + new Vector3(0, 0, -9));
        // Ada is 9 metres from the car and Bo 2, so her report must have no effect. It is handled
        // first: if the server accepted it, the car would move by 3 metres before Bo's report
        // moves it by 1.
        ada.Tell(SceneCmd.VehicleOrNpcCorrect, Correction(car, near + new Vector3(0, 0, 3)));
        await ada.Ask(GatewayCmd.PingToGateway, new Ping());
        bo.Tell(SceneCmd.VehicleOrNpcCorrect, Correction(car, near + new Vector3(0, 0, 1)));
        Assert.Equal(near.Z + 1, Car(await ada.Wait(frame => Car(frame, car)?.Transform != null), car)!.Transform!.Position!.Z);
    }

    /// <summary>Bo has entered the city before Ada, and sits beside her while she pushes another car.</summary>
    [Fact]
    public async Task A_driver_pushes_an_empty_car_and_her_passenger_does_not()
    {
        var (hers, empty) = await FindCars();
        await ada.Ask(SceneCmd.OnVehicle, new OnVehicleReq { VehicleEntity = hers });
        await bo.Ask(SceneCmd.OnVehicle, new OnVehicleReq { VehicleEntity = hers, TargerSeatIndex = 1 });
        // Both sit in the same car, so distance can't decide who reports for the empty one. Bo
        // claims one metre towards Ada's car and Ada one metre away from it; only hers may count.
        bo.Tell(SceneCmd.VehicleOrNpcCorrect, Correction(empty, beside - Vector3.UnitZ));
        ada.Tell(SceneCmd.VehicleOrNpcCorrect, Correction(empty, beside + Vector3.UnitZ));
        Assert.Equal(beside + Vector3.UnitZ, Vehicle(empty).Place);
    }

    [Fact]
    public async Task A_lost_connection_keeps_the_seat_for_a_while()
    {
        var car = await FindCar();
        var left = Vector3.Zero;
        foreach (var (seconds, isKept) in new[] { (20, true), (40, false) })
        {
            await ada.Ask(SceneCmd.OnVehicle, new OnVehicleReq { VehicleEntity = car });
            await bo.Wait(frame => Car(frame, car)?.VehicleStatus?.SeatList[0].PassengerId is > 0);
            ada.Dispose();
            // Others see the seat empty once the connection is lost, even while the server still
            // keeps it for Ada. Whether Bo can get in tells the two apart.
            await bo.Wait(frame => Car(frame, car)?.VehicleStatus?.SeatList[0].PassengerId == 0);
            clock.Turn(TimeSpan.FromSeconds(seconds));
            server.Step();
            server.Step();
            // The server may notice a few frames later that Ada's time is up, so wait for that.
            Assert.True(SpinWait.SpinUntil(() => isKept || Vehicle(car).Seats[0].Role == 0, TimeSpan.FromSeconds(60)));
            Assert.Equal(isKept ? MessageKind.Error : MessageKind.Reply,
                (await bo.AskRaw(SceneCmd.OnVehicle, new() { VehicleEntity = car })).Kind);
            ada = await Player.Login(server, "ada");
            var self = (await ada.EnterCity(0)).SelfInfo!;
            Assert.Equal(isKept, self.PersonStatus!.IsDriving);
            // If the seat was kept, Ada sits in the car again at exactly its Z. Otherwise she
            // stands 1.5 to 2 metres to its side.
            Assert.InRange(MathF.Abs(self.Transform!.Position!.Z - near.Z), isKept ? 0 : 1.5f, isKept ? 0 : 2);
            if (isKept)
                await ada.Ask(SceneCmd.OffVehicle, new OffVehicleReq());
            left = Of(self);
        }

        // Bo has taken the wheel. When he returns, he must stand beside the car, but not inside Ada.
        bo.Dispose();
        await ada.Wait(frame => Car(frame, car)?.VehicleStatus?.SeatList[0].PassengerId == 0);
        clock.Turn(TimeSpan.FromSeconds(40));
        server.Step();
        server.Step();
        bo = await Player.Login(server, "bo");
        Assert.InRange(Vector3.Distance(left, Of((await bo.EnterCity(0)).SelfInfo!)), 1, 2);

        static Vector3 Of(PlayerDataUpdate self) =>
            new(self.Transform!.Position!.X, self.Transform.Position.Y, self.Transform.Position.Z);
    }

    [Fact]
    public async Task Crash_damage_depends_on_the_real_speed()
    {
        var car = await FindCar();
        await ada.Ask(SceneCmd.OnVehicle, new OnVehicleReq { VehicleEntity = car });
        await Race(ada, near);
        // Report crashes from another player, twice at once, and faster than the car was.
        Crash(bo, new CrashData { SelfEntity = car, Speed = 30 });
        Crash(ada, new CrashData { SelfEntity = car, Speed = float.NaN });
        Crash(ada, new CrashData { SelfEntity = car, Speed = 90, SelfDamage = 5000 });
        Crash(ada, new CrashData { SelfEntity = car, Speed = 90, SelfDamage = 5000 });
        // Only one of the four reports counts. It takes 300 of the 1000 points, not the 5000 that
        // the client claims, and the damage stage is still 0.
        Assert.Equal((700, 0), Told(await bo.Wait(frame => Car(frame, car)?.GasInfo?.AttributeList[1].CurrentValue < 1000)));
        Crash(ada, new CrashData { SelfEntity = car, TargetEntity = other.EntityId, Speed = 100, TargetDamage = 99 });
        var struck = (await bo.Wait(static frame => frame.Event.Count > 0)).Event[0].Crash!;
        Assert.Equal((other.EntityId, 0), (struck.TargetEntity, struck.TargetDamage));

        // Three leaps reported at the same moment count as one, and Bo, who isn't in a car, can't
        // make one.
        foreach (var _ in new int[3])
            ada.Tell(SceneCmd.UploadGameEvent, new UploadGameEventReq { Event = GameEvent.Leap, Duration = 1 });
        bo.Tell(SceneCmd.UploadGameEvent, new UploadGameEventReq { Event = GameEvent.Leap, Duration = 1 });
        await ada.Ask(GatewayCmd.PingToGateway, new Ping());
        Assert.Equal((1, 0), (StuntsOf(scene), StuntsOf(other)));

        // Six more crashes destroy the car, and nobody can get in any more.
        for (var i = 0; i < 6; i++)
        {
            // Together with the 0.22 seconds in Race, 0.82 seconds lie between two crashes. That
            // is enough for each to count, unlike the two at once above.
            clock.Turn(TimeSpan.FromSeconds(0.6));
            await Race(ada, near);
            Crash(ada, new CrashData { SelfEntity = car, Speed = 30 });
            await ada.Ask(GatewayCmd.PingToGateway, new Ping());
        }
        await bo.Wait(frame => Car(frame, car)?.DestructibleInfo is { CanUse: false } || Car(frame, car)?.BaseStatus is { IsDead: true });
        Assert.Equal(MessageKind.Error, (await bo.AskRaw(SceneCmd.OnVehicle, new() { VehicleEntity = car, TargerSeatIndex = 1 })).Kind);

        (int, int) Told(FrameDataUpdate frame) => ((int)Car(frame, car)!.GasInfo!.AttributeList[1].CurrentValue,
            Car(frame, car)!.DestructibleInfo?.DamageStageId ?? 0);
        int StuntsOf(EnterSceneRes who) => server.Features.Get<Veyra.Server.World.Stunts>().CountsOf(who.PlayerId).Leaps;
    }

    [Fact]
    public async Task A_driver_who_wrecks_his_car_does_not_kill_passengers()
    {
        var car = await FindCar();
        await ada.Ask(SceneCmd.OnVehicle, new OnVehicleReq { VehicleEntity = car });
        await bo.Ask(SceneCmd.OnVehicle, new OnVehicleReq { VehicleEntity = car, TargerSeatIndex = 1 });
        for (var i = 0; i < 7; i++)
        {
            clock.Turn(TimeSpan.FromSeconds(0.6));
            await Race(ada, near);
            Crash(ada, new CrashData { SelfEntity = car, Speed = 30 });
            await ada.Ask(GatewayCmd.PingToGateway, new Ping());
        }
        await bo.Wait(frame => Of(frame, scene)?.Status is { IsDead: true });
        // A player who is alive can't be reborn, so the refusal shows that Bo has survived.
        Assert.Equal(MessageKind.Error, (await bo.AskRaw(SceneCmd.Reborn, new RebornReq())).Kind);
    }

    [Fact]
    public async Task A_player_beside_a_damaged_car_can_repair_it_with_a_tool()
    {
        var car = await FindCar();
        Assert.Equal(MessageKind.Error, (await Mend()).Kind);
        await ada.Ask(SceneCmd.OnVehicle, new OnVehicleReq { VehicleEntity = car });
        await Race(ada, near);
        Crash(ada, new CrashData { SelfEntity = car, Speed = 30 });
        // The car is damaged now, but Ada still sits in it. From outside the same request
        // succeeds.
        Assert.Equal(MessageKind.Error, (await Mend()).Kind);
        await ada.Ask(SceneCmd.OffVehicle, new OffVehicleReq());
        Assert.Equal(MessageKind.Reply, (await Mend()).Kind);
        await bo.Wait(frame => Car(frame, car)?.GasInfo?.AttributeList[1].CurrentValue == 1000);
        var left = (await ada.Next(SceneCmd.UpdateUserData)).BackpackInfo!.BackCellList[0].ItemInfo!.Item!;
        Assert.Equal((Tool, 2), (left.PropId, left.Quantity));

        async Task<(MessageKind Kind, byte[] Body)> Mend() =>
            await ada.AskRaw(SceneCmd.UseProps, new UsePropsReq { PropId = Tool, TargetEntityId = car });
    }

    [Fact]
    public async Task An_abandoned_car_returns_to_its_kerb_when_out_of_sight()
    {
        var car = await FindCar();
        await ada.Ask(SceneCmd.OnVehicle, new OnVehicleReq { VehicleEntity = car });
        await ada.Ask(SceneCmd.StartCarHorn, new StartCarHornReq { VehicleEntity = car });
        await bo.Wait(frame => Car(frame, car)?.VehicleStatus?.ActiveCarHornList.Count == 1);
        clock.Turn(TimeSpan.FromSeconds(2));
        await bo.Wait(frame => Car(frame, car)?.VehicleStatus?.ActiveCarHornList.Count == 0);
        clock.Turn(TimeSpan.FromSeconds(1));
        // Three seconds have passed since Ada got in, so 40 metres are an ordinary drive of about
        // 13 metres per second.
        ada.Tell(SceneCmd.DriveVehicle, Pose(near with { X = near.X - 40 }, speed: 0));
        await ada.Ask(SceneCmd.OffVehicle, new OffVehicleReq());
        // A player who returns to the kerb is told that the car isn't there.
        await Walk(bo, new Vector3(300, 0.2f, 300));
        await bo.Wait(frame => frame.RemoveEntity.Contains(car));
        await Walk(bo, new Vector3(30, 0.2f, -220));
        var left = Car(await bo.Wait(frame => Car(frame, car) != null), car)!;
        Assert.Equal((near.X - 40, 1), (left.Transform!.Position!.X, left.EditorInfo!.AssetFlagId));

        clock.Turn(TimeSpan.FromSeconds(400));
        server.Step();
        Assert.Equal(near.X - 40, server.Universe.City.Entities.Find<Veyra.Server.World.Vehicle>(car)!.Place.X);
        ada.Dispose();
        bo.Dispose();
        // With both players gone, the car must be back at its kerb within 100 seconds, and the
        // loop ends as soon as it is. A car that has just been left stays longer, as the next test
        // shows.
        for (var i = 0; i < 100 && server.Universe.City.Entities.Find<Veyra.Server.World.Vehicle>(car)!.Place.X != near.X; i++)
        {
            clock.Turn(TimeSpan.FromSeconds(1));
            server.Step();
        }
        Assert.Equal(near.X, server.Universe.City.Entities.Find<Veyra.Server.World.Vehicle>(car)!.Place.X);
    }

    [Fact]
    public async Task The_car_of_a_rescued_driver_stays_for_a_while()
    {
        var car = await FindCar();
        await ada.Ask(SceneCmd.OnVehicle, new OnVehicleReq { VehicleEntity = car });
        ada.Tell(SceneCmd.DriveVehicle, Pose(near with { X = near.X - 40 }, speed: 0));
        // Ada sits in the car for 400 seconds and pings every 20, so that she doesn't count as
        // silent.
        for (var i = 0; i < 20; i++)
        {
            await ada.Ask(GatewayCmd.PingToGateway, new Ping());
            clock.Turn(TimeSpan.FromSeconds(20));
        }
        await ada.Ask(SceneCmd.TeleportToNearestRebornPoint, new TeleportToNearestRebornPointReq());
        ada.Dispose();
        bo.Dispose();
        // The time starts when the rescue takes Ada out of the car, not when it last moved: after
        // 250 seconds it is still there, and after 100 more, 350 in all, it is back at its kerb.
        foreach (var (seconds, x) in new[] { (250, near.X - 40), (100, near.X) })
        {
            for (var i = 0; i < seconds; i++)
            {
                clock.Turn(TimeSpan.FromSeconds(1));
                server.Step();
            }
            Assert.Equal(x, server.Universe.City.Entities.Find<Veyra.Server.World.Vehicle>(car)!.Place.X);
        }
    }

    [Fact]
    public async Task A_car_taken_from_the_traffic_is_shown_to_everyone()
    {
        await FindCar();
        await Walk(ada, near);
        // Refused are a car 30 metres away, kind 8, which the table doesn't contain, a place that
        // isn't a number, and one 5 metres up in the air.
        foreach (var (kind, place) in new[] { (7, near + new Vector3(30, 0, 0)), (8, near), (7, near with { X = float.NaN }),
            (7, near + new Vector3(0, 5, 0)) })
            Assert.Equal(MessageKind.Error, (await ada.AskRaw(SceneCmd.OnTrafficVehicle, Wish(kind, place))).Kind);
        var car = (await ada.Ask(SceneCmd.OnTrafficVehicle, Wish(7, near))).VehicleEntity;
        // A second wish at the same moment comes too soon. Turning the clock by 11 seconds, as
        // below, is enough for the next one.
        Assert.Equal(Refusal.TooOften, await ada.Refused(SceneCmd.OnTrafficVehicle, Wish(7, near)));
        // Other players see the car only once Ada gets in.
        await ada.Wait(frame => Car(frame, car) != null);
        Assert.Null(Car(await bo.Wait(static _ => true), car));
        await ada.Ask(SceneCmd.OnVehicle, new OnVehicleReq { VehicleEntity = car });
        Assert.Equal((5, 1), (Car(await bo.Wait(frame => Car(frame, car) != null), car) is { } seen ? seen.BaseInfo!.ColorList[0].Z : 0,
            server.Universe.City.Entities.Find<Veyra.Server.World.Vehicle>(car)!.State.EditorInfo!.AssetFlagId));

        // The previous car disappears when the player takes the next one.
        await ada.Ask(SceneCmd.OffVehicle, new OffVehicleReq());
        clock.Turn(TimeSpan.FromSeconds(11));
        var last = car;
        car = (await ada.Ask(SceneCmd.OnTrafficVehicle, Wish(7, near))).VehicleEntity;
        await bo.Wait(frame => frame.RemoveEntity.Contains(last));

        // Sink the car. The server accepts that only if the car is under water.
        await ada.Ask(SceneCmd.OnVehicle, new OnVehicleReq { VehicleEntity = car });
        // The car stands on dry ground, so this request must do nothing. It is accepted after Ada
        // has reported the car at a height of -2.
        ada.Tell(SceneCmd.KillSelfVehicle, new KillSelfVehicleReq());
        await ada.Ask(GatewayCmd.PingToGateway, new Ping());
        Assert.False(server.Universe.City.Entities.Find<Veyra.Server.World.Vehicle>(car)!.IsDead);
        ada.Tell(SceneCmd.DriveVehicle, Pose(near with { Y = -2 }));
        ada.Tell(SceneCmd.KillSelfVehicle, new KillSelfVehicleReq());
        await bo.Wait(frame => Car(frame, car)?.BaseStatus is { IsDead: true });
        // A wreck without a kerb of its own disappears for good.
        await ada.Ask(SceneCmd.OffVehicle, new OffVehicleReq());
        for (var i = 0; i < 3; i++)
        {
            clock.Turn(TimeSpan.FromSeconds(30));
            await bo.Ask(GatewayCmd.PingToGateway, new Ping());
        }
        await bo.Wait(frame => frame.RemoveEntity.Contains(car));

        static OnTrafficVehicleReq Wish(int kind, Vector3 place) => new()
            { VehicleCfgId = kind, Location = Of(place), Rotation = new(),
                ColorList = { new Veyra.Protocol.IVector3 { X = 1, Y = 2, Z = 5 } } };
    }

    /// <summary>Bo, who is on foot, reports that an empty car drives into Ada's.</summary>
    [Fact]
    public async Task A_player_on_foot_cannot_harm_someone_in_a_car()
    {
        var (hers, empty) = await FindCars();
        await ada.Ask(SceneCmd.OnVehicle, new OnVehicleReq { VehicleEntity = hers });
        await Walk(bo, beside);
        for (var i = 0; i < 12; i++)
        {
            clock.Turn(TimeSpan.FromSeconds(0.6));
            // The car moves 0.8 metres towards Ada's or back in each 0.6 seconds, little more than
            // 1 metre per second. Speed 59 is only claimed, and twelve such crashes must harm
            // neither car.
            bo.Tell(SceneCmd.VehicleOrNpcCorrect, Correction(empty, beside + new Vector3(0, 0, i % 2 * -0.8f), speed: 59));
            Crash(bo, new CrashData { SelfEntity = empty, TargetEntity = hers, Speed = 59 });
            await bo.Ask(GatewayCmd.PingToGateway, new Ping());
        }
        Assert.True(Vehicle(hers).Vitals.IsWhole && Vehicle(empty).Vitals.IsWhole);
    }

    /// <summary>Bo drives into Ada's car until both cars are destroyed. Ada must be able to get out.</summary>
    [Fact]
    public async Task A_driver_can_wreck_the_car_of_another_player_but_not_kill_her()
    {
        var (hers, his) = await FindCars();
        await ada.Ask(SceneCmd.OnVehicle, new OnVehicleReq { VehicleEntity = hers });
        await Walk(bo, beside);
        await bo.Ask(SceneCmd.OnVehicle, new OnVehicleReq { VehicleEntity = his });
        // Bo is fast enough for the crash that he reports, but too far away from Ada's car.
        await Race(bo, beside + new Vector3(0, 0, 3));
        Crash(bo, new CrashData { SelfEntity = his, TargetEntity = hers, Speed = 30 });
        await bo.Ask(GatewayCmd.PingToGateway, new Ping());
        // Bo's car is 9 metres from Ada's here. The crash damages his own car, which really was
        // fast, but not hers.
        Assert.True(Vehicle(hers).Vitals.IsWhole && !Vehicle(his).Vitals.IsWhole);
        // Bo hits the car from behind, where it takes the least damage.
        for (var i = 0; i < 14; i++)
        {
            clock.Turn(TimeSpan.FromSeconds(3));
            await Race(bo, near + new Vector3(0, 0, 2.5f));
            Crash(bo, new CrashData { SelfEntity = his, TargetEntity = hers, Speed = 30 });
            await bo.Ask(GatewayCmd.PingToGateway, new Ping());
        }
        await ada.Wait(frame => Of(frame, other)?.Status is { IsDead: true });
        Assert.InRange(Vehicle(hers).Vitals.Health, 0, 150);
        Assert.Equal(MessageKind.Error, (await ada.AskRaw(SceneCmd.Reborn, new RebornReq())).Kind);
        await ada.Ask(SceneCmd.OffVehicle, new OffVehicleReq());
    }

    /// <summary>
    /// Bo drives into Ada's car, and some seconds later into the same one or another one. The game reports the same two cars every three
    /// seconds at most, but the first report may have been delayed.
    /// </summary>
    [Theory]
    [InlineData(0.6, false, false)]
    [InlineData(1.5, false, false)]
    [InlineData(2.2, false, true)]
    [InlineData(0, true, true)]
    public async Task A_driver_cannot_harm_the_same_car_again_at_once(double seconds, bool isOther, bool hurts)
    {
        var (hers, his) = await FindCars();
        await Walk(bo, beside);
        await bo.Ask(SceneCmd.OnVehicle, new OnVehicleReq { VehicleEntity = his });
        var next = Vehicle(hers);
        // The other car stands 5 metres from Ada's. Bo stops at 2.5 both times, in the middle, so
        // the two are equally close to him.
        lock (server.Universe.Door)
            if (isOther)
                next = server.Features.Get<Veyra.Server.World.Vehicles>().Put(server.Universe.City, kind: 7, near + new Vector3(0, 0, 5));
        await Race(bo, near + new Vector3(0, 0, 2.5f));
        Crash(bo, new CrashData { SelfEntity = his, TargetEntity = hers, Speed = 30 });
        Assert.False(Vehicle(hers).Vitals.IsWhole);
        // Taken after the first crash, so only the second one can lower it. The Race that follows
        // adds 0.22 seconds to the given time: the same car is spared after 0.82 and 1.72 seconds
        // and hurt after 2.42.
        var before = next.Vitals.Health;
        clock.Turn(TimeSpan.FromSeconds(seconds));
        await Race(bo, near + new Vector3(0, 0, 2.5f));
        Crash(bo, new CrashData { SelfEntity = his, TargetEntity = next.Entity, Speed = 30 });
        Assert.Equal(hurts, next.Vitals.Health < before);
    }

    /// <summary>
    /// A car without a driver moves for one second. The first number is its speed in metres per second when the driver left; the others are
    /// the metres to the side and upwards.
    /// </summary>
    [Theory]
    [InlineData(0, 1, 0, true)]
    [InlineData(0, 5, 0, false)]
    [InlineData(0, 0, -1.4f, true)]
    [InlineData(30, 25, 0, true)]
    [InlineData(30, 45, 0, false)]
    [InlineData(30, 5, -9, false)]
    public async Task A_car_without_a_driver_cannot_speed_up(int left, float way, float up, bool isPossible)
    {
        var (car, _) = await FindCars();
        await Walk(bo, near);
        // A car that nobody has driven starts at rest. Otherwise Bo brings it to speed and gets
        // out, and that speed limits how far it may roll.
        if (left > 0)
        {
            await bo.Ask(SceneCmd.OnVehicle, new OnVehicleReq { VehicleEntity = car });
            await Race(bo, near);
            await bo.Ask(SceneCmd.OffVehicle, new OffVehicleReq());
        }
        // Race ends with a drive towards smaller X, so the metres to the side are subtracted to
        // follow that direction.
        var to = near + new Vector3(-way, up, 0);
        // This report at the old place fixes where the movement begins, and the next one follows a
        // second later.
        bo.Tell(SceneCmd.VehicleOrNpcCorrect, Correction(car, near, speed: left));
        await bo.Ask(GatewayCmd.PingToGateway, new Ping());
        clock.Turn(TimeSpan.FromSeconds(1));
        bo.Tell(SceneCmd.VehicleOrNpcCorrect, Correction(car, to, speed: left));
        await bo.Ask(GatewayCmd.PingToGateway, new Ping());
        // A refused report leaves the car where it was. From 30 metres per second 25 metres are
        // possible and 45 aren't; from rest 1 metre is possible and 5 aren't.
        Assert.Equal(isPossible ? to : near, Vehicle(car).Place);
    }

    /// <summary>
    /// A car is created in the air. The nearest client reports its fall, which the other one sees. The car must not move sideways.
    /// </summary>
    [Fact]
    public async Task A_car_created_in_the_air_falls_for_everyone()
    {
        await Walk(bo, near);
        await ada.Ask(GatewayCmd.PingToGateway, new Ping());
        var car = server.Features.Get<Veyra.Server.World.Vehicles>().Put(server.Universe.City, 7, near + new Vector3(-6, 20, 0));
        // The reported height follows free fall, 4.9 metres times the square of the seconds. After
        // 1.9 seconds the car has fallen 17.7 of the 20 metres, so it must then be less than 3
        // metres above near.
        for (var passed = 0.1f; passed < 2; passed += 0.1f)
        {
            clock.Turn(TimeSpan.FromSeconds(0.1));
            bo.Tell(SceneCmd.VehicleOrNpcCorrect, Correction(car.Entity, near + new Vector3(-6, 20 - 4.9f * passed * passed, 0)));
            await bo.Ask(GatewayCmd.PingToGateway, new Ping());
        }
        Assert.InRange(car.Place.Y, near.Y, near.Y + 3);
        await ada.Wait(frame => Car(frame, car.Entity)?.Transform?.Position is { Y: < 4 });
        clock.Turn(TimeSpan.FromSeconds(1));
        var lies = car.Place;
        // A claim of 12 metres to the side, with hardly any fall, must not be taken for falling.
        bo.Tell(SceneCmd.VehicleOrNpcCorrect, Correction(car.Entity, lies + new Vector3(-12, -0.1f, 0)));
        await bo.Ask(GatewayCmd.PingToGateway, new Ping());
        Assert.Equal(lies, car.Place);
    }

    Veyra.Server.World.Vehicle Vehicle(ulong entity) => server.Universe.City.Entities.Find<Veyra.Server.World.Vehicle>(entity)!;

    async Task<(ulong Near, ulong Beside)> FindCars()
    {
        // Waits until one frame has both cars near the arrival place, and tells them apart by
        // their numbers from Standing.json.
        var cars = (await ada.Wait(static frame => frame.Vehicles.Count > 1)).Vehicles;
        return (Find(1), Find(2));

        ulong Find(ulong number) => cars.Find(car => car.EditorInfo!.LevelEntity == number)!.EntityId;
    }

    /// <summary>Drives to a place at the highest speed that the server accepts.</summary>
    async Task Race(Player driver, Vector3 to)
    {
        // The first report puts the car 4 metres before the goal, and the second covers these in
        // 0.11 seconds. That is about 36 metres per second, so the car really is as fast as the
        // reported 30, and it drives towards smaller X.
        foreach (var place in new[] { to + new Vector3(4, 0, 0), to })
        {
            clock.Turn(TimeSpan.FromSeconds(0.11));
            driver.Tell(SceneCmd.DriveVehicle, Pose(place, speed: -30));
            await driver.Ask(GatewayCmd.PingToGateway, new Ping());
        }
    }

    static void Crash(Player from, CrashData crash) =>
        from.Tell(SceneCmd.Action, new ActionReq { Action = new(), CrashData = { crash } });

    async Task<ulong> FindCar() =>
        (await ada.Wait(static frame => frame.Vehicles.Count > 0)).Vehicles.Find(static car => car.EditorInfo!.LevelEntity == 1)!.EntityId;

    /// <summary>Walks to a place as fast as the server allows.</summary>
    async Task Walk(Player player, Vector3 to)
    {
        // Starts from where the last Walk ended. If that is the goal already, as for a new player
        // and near, nothing is sent.
        var at = walked.GetValueOrDefault(player, near);
        while (at != to)
        {
            // A step is at most 50 metres in 6 seconds, about 8 metres per second. The last one is
            // set to the goal itself, so the exact comparison in the loop comes true despite
            // rounding.
            at = Vector3.Distance(at, to) < 50 ? to : at + Vector3.Normalize(to - at) * 50;
            clock.Turn(TimeSpan.FromSeconds(6));
            player.Walk(at);
            await player.Ask(GatewayCmd.PingToGateway, new Ping());
        }
        walked[player] = to;
    }

    /// <summary>
    /// Cars here drive towards smaller X, hence the negative speed. The default fits steps of 4
    /// metres in 0.1 seconds.
    /// </summary>
    static DriveVehicleReq Pose(Vector3 place, float speed = -40) =>
        new() { Position = Of(place), Rotate = new(), Speed = new() { X = speed }, Input = new() };

    static UploadDataForCorrect Correction(ulong car, Vector3 place, float speed = 0) => new()
    {
        CorrectVehicleList =
            { new VehicleInfoUpload { EntityId = car, Position = Of(place), Rotate = new(), Speed = new() { X = speed } } },
    };

    static Veyra.Protocol.Vector3 Of(Vector3 place) => new() { X = place.X, Y = place.Y, Z = place.Z };

    /// <summary>
    /// Returns null if the frame doesn't mention the player. Conditions for Wait must allow for
    /// that.
    /// </summary>
    static PlayerDataUpdate? Of(FrameDataUpdate frame, EnterSceneRes who) => frame.Players.Find(player => player.EntityId == who.EntityId);

    static VehicleDataUpdate? Car(FrameDataUpdate frame, ulong entity) => frame.Vehicles.Find(vehicle => vehicle.EntityId == entity);

    [Fact]
    public async Task A_car_reserved_for_a_player_is_hidden_from_others()
    {
        var vehicles = server.Features.Get<Veyra.Server.World.Vehicles>();
        Veyra.Server.World.Vehicle his, everybodys;
        // The car is created and reserved under one lock, so that nobody who takes the same lock
        // can find it while it is still open to everyone.
        lock (server.Universe.Door)
        {
            his = vehicles.Put(server.Universe.City, kind: 7, near);
            his.OnlyFor = new HashSet<ulong> { scene.PlayerId };
        }
        await ada.Wait(frame => Car(frame, his.Entity) != null);
        lock (server.Universe.Door)
            everybodys = vehicles.Put(server.Universe.City, kind: 7, near);
        var hasSeen = false;
        // The second car, put at the same place later, ends the wait. Without it the test couldn't
        // tell a hidden car from one that hasn't been shown yet. If Bo gets the reserved car first
        // or in the same frame, hasSeen records it.
        await bo.Wait(frame => (hasSeen |= Car(frame, his.Entity) != null) | Car(frame, everybodys.Entity) != null);
        Assert.False(hasSeen);
        var getOn = new OnVehicleReq { VehicleEntity = his.Entity };
        Assert.Equal(MessageKind.Error, (await bo.AskRaw(SceneCmd.OnVehicle, getOn)).Kind);
        Assert.Equal(MessageKind.Reply, (await ada.AskRaw(SceneCmd.OnVehicle, getOn)).Kind);

        lock (server.Universe.Door)
            his.OnlyFor = new HashSet<ulong> { other.PlayerId };
        await ada.Wait(frame => frame.RemoveEntity.Contains(his.Entity));
        await bo.Wait(frame => Car(frame, his.Entity) != null);
    }

    /// <summary>Writes a table with a car that has four seats, in the builder's format. Empty texts and lists are zeros.</summary>
    internal static void WriteKinds(string file, string template)
    {
        const int columnsBehind = 21;
        using var table = new BinaryWriter(File.Create(file));
        // This is the number of the kind, 7, which the tests use in their requests.
        table.Write(7);
        table.Write(0);
        table.Write(1);
        // The length is written as four bytes before the characters. Writing these as a char array
        // leaves out the length that BinaryWriter puts before a string. The template must be plain
        // ASCII so that one character is one byte.
        table.Write(template.Length);
        table.Write(template.AsSpan().ToArray());
        table.Write(4);
        table.Write(new byte[4 * columnsBehind]);
    }
}
