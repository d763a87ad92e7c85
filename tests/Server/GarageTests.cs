/*
 * Checks cars from the player's side: calling them to a kerb, damage, parts, trunks, garages,
 * homes, repair and sale. Start builds a server with small hand-made tables, a taxi on one kerb
 * and two players in the city, and Stop with another Start makes a restart on the same folder.
 * Tests send requests as a player and wait for frames or refusals, while helpers such as Hurt and
 * Find change or read the world directly. Such direct access must hold server.Universe.Door. The
 * clock is shared by all servers of a test and is turned by hand to get past the pause between
 * calls.
 */
using Veyra.Config;
using Veyra.Protocol;
using Veyra.Server;

namespace ServerTests;

/// <summary>Each player has a small car in the first garage. There are two kerbs nearby, and a taxi stands at the nearer one.</summary>
public sealed class GarageTests : IAsyncLifetime
{
    /// <summary>
    /// Keys under which Start fills the tables. Home serves for both the house and its garage, and
    /// Compact must be the model that a new player owns.
    /// </summary>
    const int Compact = 2, Taxi = 3, Brakes = 4, Wings = 5, Home = 6;

    /// <summary>
    /// The kerbs lie ten apart in X. Start puts the taxi on the first, so a called car is expected
    /// at X -155.
    /// </summary>
    static readonly Vector3 taken = new(-165, 0.2f, -222), free = new(-155, 0.2f, -222);

    readonly TurningClock clock = new();
    readonly string folder = Directory.CreateTempSubdirectory("veyra-server").FullName;
    GameServer server = null!;
    Player ada = null!, bo = null!;
    /// <summary>
    /// Zero means that the role isn't made yet. Start creates it once and enters the same role
    /// after a restart.
    /// </summary>
    ulong adaRole, boRole;

    public async ValueTask InitializeAsync()
    {
        var packages = Directory.CreateDirectory(Path.Combine(folder, "packages")).FullName;
        // Invariant formatting keeps a dot as the decimal sign on any machine, as JSON needs. With
        // two dollar signs, single braces are plain text and only double ones insert a value. The
        // file has to exist before Start hands the folder to the server.
        File.WriteAllText(Path.Combine(packages, "Kerbs.json"), $"[{string.Join(',', new[] { taken, free }.Select(static kerb =>
            FormattableString.Invariant($$"""{"X":{{kerb.X}},"Z":{{kerb.Z}},"Turn":90}""")))}]");
        await Start();
    }

    /// <summary>
    /// The server stops first, since it works in the folder that is deleted next.
    /// </summary>
    public async ValueTask DisposeAsync()
    {
        await Stop();
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public async Task A_called_car_comes_to_a_free_kerb_or_the_reason_is_given()
    {
        var car = Assert.Single((await ada.Ask(SceneCmd.GetAllSelfVehicle, new GetAllSelfVehicleReq())).VehicleList);
        Assert.Equal((Compact, 6), (car.BaseInfo!.VehicleBaseId, car.BaseInfo.LicenseId!.Length));
        var garage = Assert.Single((await ada.Ask(SceneCmd.VehicleHouseInfoReq, new VehicleHouseInfoReq())).Hourses);
        // The garage has two spots. The car fills the first, and an empty one is reported as 0.
        Assert.Equal([car.UniqueId, 0u], garage.Spots.Select(static spot => spot.VehicleUnique));

        Assert.Equal(Refusal.OthersThing, await Call(bo, car));
        Assert.Equal(Refusal.None, await Call(ada, car));
        var first = await Stands(car);
        // The 90 is the Turn from Kerbs.json, so this checks that the kerb's direction is used as
        // well as its place.
        Assert.Equal((free.X, free.Z, 90), (first.Transform!.Position!.X, first.Transform.Position.Z, first.Transform.Rotate!.Y));
        Assert.Equal(Refusal.TooOften, await Call(ada, car));

        // The car can't be called while another player sits in it. Called again afterwards, it must still exist only once.
        clock.Turn(TimeSpan.FromSeconds(11));
        lock (server.Universe.Door)
            Find(first).Seats[1].Take(server.Universe.City.People.First(citizen => citizen.Role.Id == boRole));
        Assert.Equal(Refusal.InUse, await Call(ada, car));
        Assert.Equal(MessageKind.Error, (await bo.AskRaw(SceneCmd.SwitchVehicleSeat, new SwitchVehicleSeatReq())).Kind);
        await bo.Ask(SceneCmd.OffVehicle, new OffVehicleReq());
        Assert.Equal(Refusal.NoKerb, await Call(ada, car));
        // Bo himself blocks the free kerb after getting off. Moving only him, to the taxi's kerb,
        // turns NoKerb into None.
        lock (server.Universe.Door)
            server.Universe.City.People.First(citizen => citizen.Role.Id == boRole).Stand(taken, default);
        Assert.Equal(Refusal.None, await Call(ada, car));
        // The old entity must vanish from the street, otherwise the car would stand there twice.
        await ada.Wait(frame => frame.RemoveEntity.Contains(first.EntityId));

        // Block the last free kerb.
        clock.Turn(TimeSpan.FromSeconds(11));
        // A taxi three away from the middle of the kerb is near enough to block it. The other kerb
        // still has its own taxi, so none is left.
        lock (server.Universe.Door)
            server.Features.Get<Veyra.Server.World.Vehicles>().Put(server.Universe.City, Taxi, free + new Vector3(3, 0, 0));
        Assert.Equal(Refusal.NoKerb, await Call(ada, car));
    }

    [Fact]
    public async Task Damage_and_parts_of_a_car_survive_a_restart_until_repaired()
    {
        var car = (await ada.Ask(SceneCmd.GetAllSelfVehicle, new GetAllSelfVehicleReq())).VehicleList[0];
        await Call(ada, car);
        var first = await Stands(car);
        // Both refusals leave the car as it is: Bo doesn't own it, and the wings fit only the Taxi
        // model, while this car is a Compact.
        Assert.Equal(MessageKind.Error, (await bo.AskRaw(SceneCmd.RefitVehicleAppendix, Fit(first, Brakes))).Kind);
        Assert.Equal(MessageKind.Error, (await ada.AskRaw(SceneCmd.RefitVehicleAppendix, Fit(first, Wings))).Kind);
        await ada.Ask(SceneCmd.RefitVehicleAppendix, Fit(first, Brakes));
        Hurt(first, 400);
        await Stop();
        await Start();

        car = (await ada.Ask(SceneCmd.GetAllSelfVehicle, new GetAllSelfVehicleReq())).VehicleList[0];
        // The car starts with 1000, so 1000 - 400 = 600 must come back from the folder, along with
        // the brakes.
        Assert.Equal((600, Brakes), (car.Attributes[0].CurrentValue, car.BaseInfo!.AppendixList[0]));
        // The clock isn't turned before this call, so the test relies on the pause not outlasting
        // the restart.
        Assert.Equal(Refusal.None, await Call(ada, car));
        var second = await Stands(car);
        Assert.Contains(second.GasInfo!.AttributeList, static one => one.CurrentValue == 600);

        // A wreck must be repaired first. The brakes have cost 110 yuan, and the repair costs 50 yuan.
        Hurt(second, 1000);
        clock.Turn(TimeSpan.FromSeconds(11));
        Assert.Equal(Refusal.Wrecked, await Call(ada, car));
        await ada.Ask(SceneCmd.InsuranceVehicle, new InsuranceVehicleReq { VehicleUnique = car.UniqueId });
        // An update may come without a wallet; then the one after it is taken.
        var wallet = (await ada.Next(SceneCmd.UpdateUserData)).WalletInfo ?? (await ada.Next(SceneCmd.UpdateUserData)).WalletInfo;
        // Amounts are in hundredths of a yuan. The player starts with 500 yuan: 500 - 110 - 50 =
        // 340, which is 34000 here.
        Assert.Equal(340_00, wallet!.MoneyList[0].Quantity);
        Assert.Equal(Refusal.NothingToMend, await Mend(car));
        Assert.Equal(Refusal.None, await Call(ada, car));
    }

    /// <summary>
    /// Five soups are followed through the moves. Three go into the trunk, leaving 2 in the bag, so
    /// three more are refused; one comes back, which makes 3 in the bag and 2 in the trunk. The sum
    /// stays 5, also after the restart.
    /// </summary>
    [Fact]
    public async Task Items_in_a_trunk_are_neither_lost_nor_duplicated()
    {
        const int soup = 101;
        var car = (await ada.Ask(SceneCmd.GetAllSelfVehicle, new GetAllSelfVehicleReq())).VehicleList[0];
        await Call(ada, car);
        await Stands(car);
        Do(citizen => server.Features.Get<Veyra.Server.World.Ledger>().Give(citizen, [new MailItem { Id = soup, Num = 5 }]));
        var cell = 0;
        Do(citizen => cell = citizen.Goods.Bag.FindItem(soup)!.Number);
        // The car stands at the free kerb. From 30 away the trunk is out of reach, from 3 away it
        // can be used.
        Do(citizen => citizen.Stand(free + new Vector3(0, 0, 30), default));
        Assert.Equal(Refusal.TooFar, await Move(cell, 3));
        Do(citizen => citizen.Stand(free + new Vector3(0, 0, 3), default));
        Assert.Equal(Refusal.None, await Move(cell, 3));
        Assert.Equal(Refusal.TooFewThings, await Move(cell, 3));
        // The trunk held nothing before, so the soup lies in its cell 0.
        Assert.Equal(Refusal.None, await Move(0, 1, back: true));
        Assert.Equal((3, 2), Count());
        await Stop();
        await Start();
        Assert.Equal((3, 2), Count());

        // The direction is given by which of the two fields holds the slot; the other stays unset.
        // The cell is counted in the bag or, with back, in the trunk.
        async Task<Refusal> Move(int from, int count, bool back = false)
        {
            var slot = new ItemSlotInfo { CellIndex = from, ItemNum = count };
            return await ada.Refused(SceneCmd.TransferItem,
                back ? new TransferItemReq { VehicleToBackpack = slot } : new TransferItemReq { BackpackToVehicle = slot });
        }

        (int, int) Count()
        {
            var found = (0, 0);
            Do(citizen => found = (citizen.Goods.Bag.CountOf(soup), citizen.Goods.Trunk.CountOf(soup)));
            return found;
        }

        // Looks for the citizen anew at each call, because a restart replaces the server and its
        // citizens. An object kept from before would belong to the stopped server.
        void Do(Action<Veyra.Server.World.Citizen> act)
        {
            lock (server.Universe.Door)
                act(server.Universe.Citizens.First(citizen => citizen.Role.Id == adaRole));
        }
    }

    [Fact]
    public async Task A_player_who_drives_into_a_garage_is_put_in_front_of_its_door()
    {
        var car = (await ada.Ask(SceneCmd.GetAllSelfVehicle, new GetAllSelfVehicleReq())).VehicleList[0];
        await Call(ada, car);
        var first = await Stands(car);
        // Ada is put straight into the driver's seat, without walking to the car.
        lock (server.Universe.Door)
            Find(first).Seats[0].Take(server.Universe.City.People.First(citizen => citizen.Role.Id == adaRole));
        ada.Tell(SceneCmd.VehicleEnterParking, new VehicleEnterParkingNtf { VehicleEntity = first.EntityId, ParkingEntity = 1 });
        await ada.Wait(frame => frame.RemoveEntity.Contains(first.EntityId));
        var place = (await ada.Next(SceneCmd.TeleportToPointNtf)).PlayerInfo!.Transform!.Position!;
        // This is the exitPosition of house 1, nine further in Z than the kerb. The car itself is
        // gone from the street by then.
        Assert.Equal((free.X, free.Z + 9), (place.X, place.Z));
    }

    /// <summary>
    /// Follows one car from the street into the home's garage and back, with the owner at the wheel
    /// and a friend beside her. Owning the car isn't enough to drive in, she must sit in it, and
    /// the friend can't give the order in either direction.
    /// </summary>
    [Fact]
    public async Task A_player_can_drive_into_the_garage_of_a_home_and_out_with_a_friend()
    {
        var car = (await ada.Ask(SceneCmd.GetAllSelfVehicle, new GetAllSelfVehicleReq())).VehicleList[0];
        await ada.Ask(SceneCmd.BuyHouse, new BuyHouseReq { CfgId = Home });
        await Call(ada, car);
        var outside = await Stands(car);
        var driveIn = new DriveToPossessionReq { PossessionCfgId = Home };
        Assert.Equal(Refusal.OthersThing, await ada.Refused(SceneCmd.DriveToPossession, driveIn));
        Sit(outside.EntityId);
        Assert.Equal(Refusal.OthersThing, await bo.Refused(SceneCmd.DriveToPossession, driveIn));
        Assert.Equal(Refusal.None, await ada.Refused(SceneCmd.DriveToPossession, driveIn));
        foreach (var player in new[] { ada, bo })
        {
            var there = await player.HearWhereTo();
            // Scene 2 is the subSceneId of the home, and -20 is the worldEnterPosition of its
            // garage. Both riders must land there, though only Ada asked.
            Assert.Equal((2, -20f), (there.SceneCfgId, there.SelfInfo!.Transform!.Position!.X));
            await player.Ask(SceneCmd.LoadingFinish, new LoadingFinishReq());
        }
        // The car gets another entity inside. Without the exception, a frame that shows the one in
        // the street could be taken for it.
        var inside = await Stands(car, but: outside.EntityId);
        // The car stands on spot 60, the only one of this garage. The next line expects Ada at
        // houseEnterPosition, X -3.
        Assert.Equal((-22f, 1f), (inside.Transform!.Position!.X, inside.Transform.Position.Z));
        Assert.Equal(-3, (await ada.Ask(SceneCmd.ReturnPossession, new PossessionTeleportReq())).PlayerInfo!.Transform!.Position!.X);

        Sit(inside.EntityId);
        Assert.Equal(Refusal.OthersThing,
            await bo.Refused(SceneCmd.LeavePossession, new LeavePossessionReq { VehicleUnique = car.UniqueId }));
        await ada.Ask(SceneCmd.LeavePossession, new LeavePossessionReq { VehicleUnique = car.UniqueId, IsGarage = true });
        foreach (var (player, seat) in new[] { (ada, 0u), (bo, 1u) })
        {
            var there = await player.HearWhereTo();
            // Back in the city, both must still sit in the car, each on the same seat as before.
            Assert.Equal((1, true, seat),
                (there.SceneCfgId, there.SelfInfo!.PersonStatus!.IsDriving, there.SelfInfo.PersonStatus.VehicleSeatIndex));
            Assert.Equal(free.X, there.SelfInfo.Transform!.Position!.X);
        }

        // Searches the scene where each citizen is rather than the city, because it is used both
        // in the street and inside the home. Ada gets seat 0, Bo seat 1.
        void Sit(ulong entity)
        {
            lock (server.Universe.Door)
                foreach (var (role, seat) in new[] { (adaRole, 0), (boRole, 1) })
                {
                    var citizen = server.Universe.Citizens.First(citizen => citizen.Role.Id == role);
                    citizen.Scene.Entities.Find<Veyra.Server.World.Vehicle>(entity)!.Seats[seat].Take(citizen);
                }
        }
    }

    /// <summary>Repairs or sells a car while the player is at home. The car in the street must change, too.</summary>
    [Fact]
    public async Task A_car_repaired_or_sold_at_home_changes_in_the_street_too()
    {
        // The price 110 is a key of the Cost table and stands for 110 yuan there. The sale further
        // down brings half of it, 55 yuan.
        server.Tables.VehicleProduct[1] = new VehicleProduct { id = 1, vehicleBase = Compact, originalPrice = [110] };
        var car = (await ada.Ask(SceneCmd.GetAllSelfVehicle, new GetAllSelfVehicleReq())).VehicleList[0];
        await ada.Ask(SceneCmd.BuyHouse, new BuyHouseReq { CfgId = Home });
        await Call(ada, car);
        Hurt(await Stands(car), 1000);
        await GoTo(2);
        Assert.True((await ada.Ask(SceneCmd.GetAllSelfVehicle, new GetAllSelfVehicleReq())).VehicleList[0].IsDead);
        // The goods are counted once here. Each Change then notes what should have happened, and
        // the last line compares this with a new count.
        var owned = server.CountGoods();
        Assert.Equal(Refusal.None, await Mend(car));
        await GoTo(1);
        Assert.False((await ada.Ask(SceneCmd.GetAllSelfVehicle, new GetAllSelfVehicleReq())).VehicleList[0].IsDead);
        Assert.Equal(Refusal.NothingToMend, await Mend(car));
        Change("money 1", -50_00);
        // A repair turns a wreck into a vehicle in the count, besides costing 50 yuan.
        Change($"wreck {Compact}", -1);
        Change($"vehicle {Compact}", 1);

        await GoTo(2);
        // The first round sells the car, the second tries the same again and must be refused. Each
        // round looks into the street, where the sold car must not come back into Ada's list.
        for (var visit = 0; visit < 2; visit++)
        {
            Assert.Equal(visit == 0 ? Refusal.None : Refusal.OthersThing,
                await ada.Refused(SceneCmd.SellVehicle, new SellVehicleReq { VehicleUnique = car.UniqueId }));
            await GoTo(1);
            Assert.Empty((await ada.Ask(SceneCmd.GetAllSelfVehicle, new GetAllSelfVehicleReq())).VehicleList);
            await GoTo(2);
        }
        Change("money 1", 55_00);
        Change($"vehicle {Compact}", -1);
        Assert.Equal(owned, server.CountGoods());

        // An entry that falls to zero is removed, since an entry of 0 would make the comparison
        // with CountGoods fail. Remove runs only if the sum is zero.
        void Change(string what, long by) => _ = (owned[what] = owned.GetValueOrDefault(what) + by) != 0 || owned.Remove(what);
    }

    /// <summary>The next car gets the number and the space of the sold one, which still stands in the street.</summary>
    [Fact]
    public async Task A_sold_car_neither_damages_the_next_one_nor_takes_its_space()
    {
        await ada.Ask(SceneCmd.BuyHouse, new BuyHouseReq { CfgId = Home });
        var car = (await ada.Ask(SceneCmd.GetAllSelfVehicle, new GetAllSelfVehicleReq())).VehicleList[0];
        await Call(ada, car);
        var sold = await Stands(car);
        await Replace();
        Hurt(sold, 1000);
        // The damage went to the sold car in the street. The new one shares its number and must
        // still show no attributes, which means no damage.
        Assert.Empty((await ada.Ask(SceneCmd.GetAllSelfVehicle, new GetAllSelfVehicleReq())).VehicleList[0].Attributes);

        await GoTo(2);
        // The condition ignores the frame and looks into the scene whenever one arrives, until the
        // garage has been arranged.
        await ada.Wait(_ => Inside() != null);
        var first = Inside();
        await Replace();
        // The number can't tell the two cars apart, so the objects are compared. The first must
        // have been taken away and another put in its place.
        await ada.Wait(_ => Inside() is { } next && next != first);

        // Throws if there are two.
        Veyra.Server.World.Vehicle? Inside()
        {
            lock (server.Universe.Door)
                return server.Online[ada.Account].Citizen!.Scene.Entities.All<Veyra.Server.World.Vehicle>().SingleOrDefault();
        }

        // Sells the car and adds another of the same model to the home's garage. It can run twice
        // with the same UniqueId only because the new car takes over the number. Arrange must come
        // after the car is added, or it would have nothing new to place.
        async Task Replace()
        {
            Assert.Equal(Refusal.None, await ada.Refused(SceneCmd.SellVehicle, new SellVehicleReq { VehicleUnique = car.UniqueId }));
            lock (server.Universe.Door)
            {
                var garages = server.Features.Get<Veyra.Server.World.Garages>();
                server.Features.Get<Veyra.Server.World.Ledger>().Change(adaRole, goods => garages.Add(goods, adaRole, Compact, Home));
                garages.Arrange();
            }
        }
    }

    /// <summary>
    /// Takes Ada to the city for scene 1 and to her home for any other number, so callers pass 1 or
    /// 2. She must own the home before. The answer to LoadingFinish is awaited before the wait for
    /// a frame begins.
    /// </summary>
    async Task GoTo(int scene)
    {
        if (scene == 1)
            await ada.Ask(SceneCmd.LeavePossession, new LeavePossessionReq());
        else
            await ada.Ask(LogicCmd.StartEnterPossession, new EnterPossessionReq { PossessionCfgId = Home });
        Assert.Equal(scene, (await ada.HearWhereTo()).SceneCfgId);
        await ada.Ask(SceneCmd.LoadingFinish, new LoadingFinishReq());
        // The home's garage is arranged in the next frame.
        await ada.Wait(static _ => true);
    }

    static RefitVehicleAppendixReq Fit(VehicleDataUpdate car, int part) => new() { VehicleEntity = car.EntityId, AppendixId = part };

    Task<Refusal> Mend(PersonalVehicleInfo car) =>
        ada.Refused(SceneCmd.InsuranceVehicle, new InsuranceVehicleReq { VehicleUnique = car.UniqueId });

    /// <summary>
    /// The location sent is far from both kerbs, and still the tests expect the car at X -155.
    /// </summary>
    static Task<Refusal> Call(Player player, PersonalVehicleInfo car) =>
        player.Refused(SceneCmd.CallUpVehicle, new CallUpVehicleReq { UniqueId = car.UniqueId, Location = new() { X = 300 } });

    /// <summary>
    /// Waits until a frame shows the car, known by its owner's number for it, and returns its data
    /// from that same frame, so Find can't come back empty. An entity given as "but" is passed
    /// over.
    /// </summary>
    async Task<VehicleDataUpdate> Stands(PersonalVehicleInfo car, ulong but = 0) =>
        (await ada.Wait(frame => frame.Vehicles.Exists(one => one.OwnerInfo?.VehicleUnique == car.UniqueId && one.EntityId != but)))
        .Vehicles.Find(one => one.OwnerInfo?.VehicleUnique == car.UniqueId && one.EntityId != but)!;

    /// <summary>
    /// Harms the car in the world directly. It reaches only cars in the city, because Find looks
    /// nowhere else.
    /// </summary>
    void Hurt(VehicleDataUpdate car, double amount)
    {
        lock (server.Universe.Door)
            Find(car).Vitals.Hurt(new Veyra.Server.World.Harm(Veyra.Server.World.HarmKind.Crash, amount));
    }

    /// <summary>
    /// Call it with the Door held, as its callers do. The car must still be in the city: for a
    /// removed one the result is null despite the mark.
    /// </summary>
    Veyra.Server.World.Vehicle Find(VehicleDataUpdate car) => server.Universe.City.Entities.Find<Veyra.Server.World.Vehicle>(car.EntityId)!;

    async Task Start()
    {
        server = await GameServer.Start(new ServerOptions(folder)
            { GamePort = 0, WebPort = 0, Clock = clock, PackageFolder = Path.Combine(folder, "packages") });
        // Each new server comes with its own tables, so they are filled at every start, before any
        // player logs in and is given a car.
        var tables = server.Tables;
        tables.Setting.callVehicleCd = 10;
        // Both models differ only in their number and seats. The key 50 in insuranceFee is the
        // price of a repair in yuan.
        foreach (var (id, seats) in new[] { (Compact, 2), (Taxi, 4) })
        {
            tables.VehicleBase[id] = new VehicleBase { id = id, vechicleType = ConfigEnum.VehicleType.Car, seatNum = seats,
                prefab = "", damageStage = [], defaultAppendix = [] };
            tables.Vehicle[id] = new Veyra.Config.Vehicle { id = id, vehicleType = id, vanishAfterDead = 60, vanishWithoutPassenger = 300,
                insuranceFee = new() { [50] = 0 } };
        }
        tables.House[1] = new House { id = 1, garageId = 1, coordinate = free, exitPosition = free + new Vector3(0, 0, 9) };
        tables.Garage[1] = new Garage { id = 1, spotList = [1, 2] };
        // The price of 100 yuan must stay within the 500 that a new player has, as the tests buy
        // this home without earning anything.
        tables.House[Home] =
            new House { id = Home, subSceneId = 2, garageId = Home, costPrice = 100_00, coordinate = free, enterPosition = free,
            exitPosition = free + new Vector3(0, 0, 9), placeTreasureNum = new() };
        tables.Garage[Home] =
            new Garage { id = Home, spotList = [60], worldEnterPosition = new(-20, 0, 0), houseEnterPosition = new(-3, 0, 0) };
        tables.GarageSpot[60] = new GarageSpot { id = 60, position = new(-22, 0, 1) };
        tables.Cost[110] = new Cost { id = 110, costType = ConfigEnum.AnythingFlowType.Money, coinCount = 110_00 };
        tables.VehicleAppendix[Brakes] = new VehicleAppendix
            { id = Brakes, appendixType = ConfigEnum.VehicleAppendixType.Brake, vaildCarType = [Compact], costMaterials = [110] };
        tables.VehicleAppendix[Wings] = new VehicleAppendix
            { id = Wings, appendixType = ConfigEnum.VehicleAppendixType.TailWing, vaildCarType = [Taxi], costMaterials = [] };
        // The taxi has to stand there before the first call, or the car could be given this kerb.
        lock (server.Universe.Door)
            server.Features.Get<Veyra.Server.World.Vehicles>().Put(server.Universe.City, Taxi, taken);
        // The same names lead to the same accounts after a restart, and so to the roles and cars
        // kept in the folder.
        ada = await Player.Login(server, "ada");
        bo = await Player.Login(server, "bo");
        adaRole = adaRole == 0 ? await ada.Create("Ada") : adaRole;
        boRole = boRole == 0 ? await bo.Create("Bo") : boRole;
        await ada.EnterCity(adaRole);
        await bo.EnterCity(boRole);
    }

    /// <summary>
    /// The players leave before the server closes. It is awaited to the end, so that the next Start
    /// finds the folder released.
    /// </summary>
    async Task Stop()
    {
        ada.Dispose();
        bo.Dispose();
        await server.DisposeAsync();
    }
}
