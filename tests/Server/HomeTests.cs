/*
 * Checks homes and what happens around them: purchase and trade-in, visits, passive mode across
 * scenes, a neighbour's calls, and things left on the floor. Before each test, Start runs a
 * server, replaces its homes with two known ones, and brings Ada and Bo into the city. A test may
 * call Stop and Start again to imitate a restart; the folder, the clock and the role ids are kept
 * in fields for this. Players act through requests, while the small properties read Ada's state on
 * the server, and direct changes to goods are made under the lock Door.
 */
using Veyra.Config;
using Veyra.Protocol;
using Veyra.Server;
using Veyra.Server.World;

namespace ServerTests;

/// <summary>Two homes are for sale, a room and a house. Ada can afford only the room.</summary>
public sealed class HomeTests : IAsyncLifetime
{
    /// <summary>
    /// The first two are ids of homes and also, through subSceneId in Start, the scenes that Arrive
    /// expects. The others are items.
    /// </summary>
    const int Room = 2, House = 3, Watch = 3011, RecordPlayer = 3016;

    /// <summary>
    /// Shared by all servers of a test, so time doesn't jump back at a restart.
    /// </summary>
    readonly TurningClock clock = new();
    readonly string folder = Directory.CreateTempSubdirectory("veyra-server").FullName;
    GameServer server = null!;
    Player ada = null!, bo = null!;
    /// <summary>
    /// Zero until Start has created the role, after which later starts enter with the same one.
    /// </summary>
    ulong adaRole, boRole;

    public async ValueTask InitializeAsync() => await Start();

    /// <summary>
    /// The server has to stop before its folder can be deleted.
    /// </summary>
    public async ValueTask DisposeAsync()
    {
        await Stop();
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public async Task A_home_is_bought_once_and_traded_in_with_its_contents()
    {
        Assert.Equal(Refusal.TooLittleMoney, await Buy(House));
        Assert.Equal(Refusal.NotOffered, await Buy(99));
        // She offers the house in exchange without owning it.
        Assert.Equal(Refusal.OthersThing, await Buy(Room, House));
        Assert.Equal(Refusal.None, await Buy(Room));
        Assert.Equal(Refusal.NotOffered, await Buy(Room));
        // She starts with 500_00, and the room costs 300_00.
        Assert.Equal(200_00, Money);
        Assert.Equal([House],
            (await ada.Ask(SceneCmd.GetAllCanBuyHouseInfo, new GetAllCanBuyHouseInfoReq())).HouseList.Select(static one => one.CfgId));

        await GoIn(ada, Room);
        var shelf = await ada.Ask(SceneCmd.GetAllPlace, new GetAllPlaceReq());
        Give(RecordPlayer);
        Assert.Equal(Refusal.PlaceTooSmall, await ada.Refused(SceneCmd.PlaceHouseItem,
            new PlaceHouseItemReq { ContainerEntity = shelf.PointList[0].Entity, SourceBackpackIndex = CellOf(RecordPlayer) }));
        Give(Watch);
        // The item keeps the result of its appraisal on any shelf.
        lock (server.Universe.Door)
            server.Features.Get<Ledger>()
                .Change(Ada, goods => goods.Put(new Cell(Cell, new Heap((int)Watch) { Traits = [new Trait(9, 70)] })));
        // Goods are counted over the whole server before and after the move, so an item that is
        // lost or exists twice between bag and shelf is noticed.
        var owned = server.CountGoods();
        var placed = await ada.Ask(SceneCmd.PlaceHouseItem,
            new PlaceHouseItemReq { ContainerEntity = shelf.PointList[0].Entity, SourceBackpackIndex = Cell });
        Assert.Equal(Watch, Assert.Single(placed.ItemList).ItemId);
        Assert.Equal(-1, Cell);
        Assert.Equal(owned, server.CountGoods());
        await ada.Ask(SceneCmd.LeavePossession, new LeavePossessionReq());
        // Scene 1 is the city. Arrive also reports that loading has finished, so it belongs after
        // each change of scene.
        await Arrive(ada, 1);

        // The item is still there after a restart, and moves into the house.
        await Stop();
        await Start();
        Earn(1000_00);
        Assert.Equal(Refusal.None, await Buy(House, Room));
        // The old room brings half its price, 150_00, so 1200_00 - 900_00 + 150_00 leaves 450_00.
        Assert.Equal(1200_00 - 900_00 + 150_00, Money);
        Assert.Equal(Refusal.NotAskedIn,
            await ada.Refused(LogicCmd.StartEnterPossession, new EnterPossessionReq { RoleId = boRole, PossessionCfgId = House }));
        // Without a RoleId the request means her own home, and the room is no longer hers after
        // the trade.
        Assert.NotEqual(Refusal.None, await ada.Refused(LogicCmd.StartEnterPossession, new EnterPossessionReq { PossessionCfgId = Room }));
        await GoIn(ada, House);
        // Counted again, because money and homes have changed hands since the first count.
        owned = server.CountGoods();
        var item = Assert.Single((await ada.Ask(SceneCmd.GetAllPlace, new GetAllPlaceReq())).ItemList);
        await ada.Ask(SceneCmd.RecyclePlaceItem, new RecyclePlaceItemReq { HouseId = House, ItemUnique = item.UniqueId });
        // The appraisal of 70 has outlasted the shelf, the restart, the move into the house and
        // the way back to the bag.
        Assert.Equal(70,
            Assert.Single(Ada.Goods.Bag.HeapIn(Cell)!.Traits).Value);
        // The same item can't be taken back twice, which would double it.
        Assert.NotEqual(Refusal.None,
            await ada.Refused(SceneCmd.RecyclePlaceItem, new RecyclePlaceItemReq { HouseId = House, ItemUnique = item.UniqueId }));
        Assert.Equal(owned, server.CountGoods());
    }

    [Fact]
    public async Task A_friend_can_visit_with_an_invitation_or_while_the_owner_is_at_home()
    {
        Assert.Equal(Refusal.None, await Buy(Room));
        Assert.Equal(Refusal.NotAskedIn,
            await bo.Refused(LogicCmd.StartEnterPossession, new EnterPossessionReq { RoleId = adaRole, PossessionCfgId = Room }));
        // Ada owns the room but is still in the city. The same invitation is accepted later, when
        // she is at home.
        Assert.NotEqual(Refusal.None,
            await ada.Refused(LogicCmd.InviteOtherIntoHouse, new InviteOtherIntoHouseReq { TargetAccount = bo.Account }));
        await GoIn(ada, Room);
        // Friends can visit the player while she is at home, without an invitation.
        Assert.Equal(Room, Assert.Single((await bo.Ask(LogicCmd.GetUser, new UserReq { RoleId = adaRole })).HouseList).HouseId);
        Assert.Equal(Refusal.None,
            await bo.Refused(LogicCmd.StartEnterPossession, new EnterPossessionReq { RoleId = adaRole, PossessionCfgId = Room }));
        await Arrive(bo, Room);
        // Bo goes out again, so that his next arrival can come from the invitation alone.
        await bo.Ask(SceneCmd.LeavePossession, new LeavePossessionReq());
        await Arrive(bo, 1);
        await ada.Ask(LogicCmd.InviteOtherIntoHouse, new InviteOtherIntoHouseReq { TargetAccount = bo.Account });
        // The refusal of a second invitation doesn't cancel the first, which Bo accepts below.
        Assert.Equal(Refusal.TooOften,
            await ada.Refused(LogicCmd.InviteOtherIntoHouse, new InviteOtherIntoHouseReq { TargetAccount = bo.Account }));
        var asked = await bo.Next(LogicCmd.UpdateUserLogicData);
        // Updates about other matters arrive with the same command and have no Residence, so they
        // are skipped.
        while (asked.Residence == null)
            asked = await bo.Next(LogicCmd.UpdateUserLogicData);
        Assert.Equal(ada.Account, asked.Residence.GetList[0].SourceAccount);
        // Accepting is enough to be sent there: Bo makes no request to enter before he arrives.
        await bo.Ask(LogicCmd.ReplyInviteInfo, new ReplyInviteInfoReq { SourceAccount = ada.Account, IsAccept = true });
        var there = await Arrive(bo, Room);
        Assert.Equal((adaRole, Room), (there.SceneType!.PossessionInfo!.OwnerRole, there.SceneType.PossessionInfo.HouseCfgId));
        // A guest may not put things on the owner's shelves.
        Assert.Equal(Refusal.OthersThing, await bo.Refused(SceneCmd.PlaceHouseItem, new PlaceHouseItemReq { ContainerEntity = 201 }));
    }

    [Fact]
    public async Task A_player_who_doesnt_want_to_fight_is_safe_after_each_change_of_scene()
    {
        Assert.Equal(Refusal.None, await Buy(Room));
        Assert.Equal(Refusal.None,
            await ada.Refused(SceneCmd.SetHostileRelationPeacefulState, new PeacefulStateReq { PeacefulState = true }));
        await GoIn(ada, Room);
        Assert.True(Ada.IsPeaceful);
        // The choice must outlast the server as well as the change of scene.
        await Stop();
        await Start();
        Assert.True(Ada.IsPeaceful);
    }

    [Fact]
    public async Task A_wanted_player_cant_avoid_fights_from_another_scene()
    {
        // The full name is needed because the constant Room of this class hides the type.
        const int hall = Veyra.Server.World.Room.Here;
        lock (server.Universe.Door)
            server.Features.Get<PassiveMode>().Blame(Ada);
        server.Features.Get<Scenes>().Send(ada.Account, server.Universe.Open(new(hall))!);
        await Arrive(ada, hall);
        // The level shown in the hall is 0, so a check of this scene's state alone would wrongly
        // allow passive mode. Both requests for it must be refused all the same.
        Assert.Equal(0u, Ada.State.WantedStatusInfo!.WantedLevel);
        Assert.Equal(Refusal.NoPassiveModeNow,
            await ada.Refused(SceneCmd.SetHostileRelationPeacefulState, new PeacefulStateReq { PeacefulState = true }));
        Assert.Equal(Refusal.NoPassiveModeNow, await ada.Refused(SceneCmd.ChangePassiveMode, new ChangePassiveModeReq { Active = true }));
    }

    /// <summary>A neighbour calls once, becomes a contact, and can be invited home.</summary>
    [Fact]
    public async Task A_neighbour_who_calls_becomes_a_contact_and_can_be_invited()
    {
        const int kira = 12;
        // The tables are filled after Start, which has emptied them, and the running server uses
        // the new entries.
        server.Tables.Contact[kira] = new Contact { id = kira, contactType = ConfigEnum.ContactType.Dancer, name = "" };
        server.Tables.PhoneBookPerson[kira] = new PhoneBookPerson { id = kira, name = "Kira",
            triggerEvent = ConfigEnum.PhoneBookTriggerEvent.CallOrAnswerPhone, eventParam = [1], conditionParam = [] };
        // Ada's 500_00 in cash is 500 in the unit of these limits and lies between 400 and 600, so
        // the call comes without any action of hers.
        server.Tables.PhoneBookDialog[1] = new PhoneBookDialog
        {
            id = 1, person = kira, triggerEvent = ConfigEnum.PhoneBookTriggerEvent.MoneyTo, eventParam = [0],
            condition = ConfigEnum.PhoneBookTriggerCondition.MoneyIn, conditionParam = [400, 600],
        };
        server.Tables.Npc[1] = new Veyra.Config.Npc { id = 1, name = "Kira", baseHealth = 100,
            tag = 1, monsterAppearance = [1], suitList = [], weaponList = [] };
        Assert.Equal(1, (await ada.Next(SceneCmd.NpcPhoneCall)).CallId);
        // Kira has called but the call isn't finished, so she isn't a contact yet and can't be
        // called.
        Assert.Equal(Refusal.NotOffered, await ada.Refused(SceneCmd.ContactPhoneCall, new ContactPhoneCallReq { ContactId = kira }));
        await ada.Ask(SceneCmd.NpcPhoneCallFinish, new NpcPhoneCallFinishNotify { CallId = 1 });
        Assert.Equal(kira, Assert.Single(Ada.Affairs.ContactInfo!.ContactInfo).ContactId);

        Assert.Equal(Refusal.None, await Buy(Room));
        await ada.Ask(SceneCmd.ContactPhoneCall, new ContactPhoneCallReq { ContactId = kira });
        // The first invitation is still open, so a second one is refused.
        Assert.Equal(Refusal.InUse, await ada.Refused(SceneCmd.ContactPhoneCall, new ContactPhoneCallReq { ContactId = kira }));
        await GoIn(ada, Room);
        await ada.Wait(static frame => frame.Npcs.Count > 0);
        // Counts the calls of the whole test: neither the purchase nor the visit may have started
        // the same call again.
        Assert.Equal(1, ada.Count(SceneCmd.NpcPhoneCall));
    }

    /// <summary>
    /// Ada puts three watches down on the floor. They are in her bag again when the server has stopped. A minute after she has gone out,
    /// they come by letter, since her bag is full.
    /// </summary>
    [Fact]
    public async Task Things_left_on_the_floor_at_home_come_back()
    {
        Assert.Equal(Refusal.None, await Buy(Room));
        await GoIn(ada, Room);
        for (var i = 0; i < 3; i++)
            Give(Watch);
        await PutDown();
        await Stop();
        await Start();
        // The watches may return some frames after the entry, so the count is awaited and not
        // checked at once.
        await ada.Wait(_ => Watches == 3);

        await PutDown();
        await ada.Ask(SceneCmd.LeavePossession, new LeavePossessionReq());
        await Arrive(ada, 1);
        // With the bag full, the watches can't return to it and have to take the other way, by
        // letter. The free room is read again after each Put, so the loop ends when the last cell
        // is taken.
        lock (server.Universe.Door)
            server.Features.Get<Ledger>().Change(Ada, static goods =>
            {
                while (goods.Now.Bag.Room > 0)
                    goods.Put(new Cell(goods.Now.Bag.FindFree(), new Heap(RecordPlayer)));
            });
        // Three turns of 25 seconds make 75, more than the minute needed. Both players send a ping
        // after each turn, so neither is silent for the whole time.
        for (var passed = 0; passed < 3; passed++)
        {
            clock.Turn(TimeSpan.FromSeconds(25));
            await ada.Ping();
            await bo.Ping();
        }
        var letters = new PBList<Mail>();
        // Gives up after 300 frames, so that a missing letter fails the check below and doesn't
        // hang the test. The last letter must have the three watches as one entry.
        for (var frames = 0; frames < 300 && letters.Count < 2; frames++)
        {
            await ada.Wait(static _ => true);
            letters = (await ada.Ask(LogicCmd.GetAllMails, new MailBoxReq())).Mails;
        }
        Assert.Equal((Watch, 3u), ((int)letters[^1].Items[0].Id, letters[^1].Items[0].Num));

        // Drops one watch at a time until Cell is -1. A refused drop fails at once, as the loop
        // would otherwise go on without end.
        async Task PutDown()
        {
            while (Cell >= 0)
                Assert.Equal(Refusal.None, await ada.Refused(SceneCmd.DropItem, new DropItemReq { SourceCellIndex = Cell, Quantity = 1 }));
        }
    }

    int Watches => Ada.Goods.Bag.CountOf(Watch);

    /// <summary>
    /// Looked up at each use, because after a restart the citizen belongs to a new server.
    /// </summary>
    Citizen Ada => server.Universe.Citizens.First(citizen => citizen.Role.Id == adaRole);

    long Money => Ada.Goods.Cash;

    /// <summary>Cell of the bag with the watch, or -1.</summary>
    int Cell => CellOf(Watch);

    int CellOf(int item) => Ada.Goods.Bag.FindItem(item)?.Number ?? -1;

    void Earn(long money)
    {
        lock (server.Universe.Door)
            server.Features.Get<Ledger>().Earn(Ada, money);
    }

    /// <summary>
    /// Fails the test if the ledger doesn't accept the gift, so later steps can rely on the item
    /// being there.
    /// </summary>
    void Give(uint item)
    {
        lock (server.Universe.Door)
            Assert.True(server.Features.Get<Ledger>().Give(Ada, [new MailItem { Id = item, Num = 1 }]));
    }

    /// <summary>
    /// An old id of 0 means a purchase without trade-in. Refused gives Refusal.None when the server
    /// accepts the request.
    /// </summary>
    Task<Refusal> Buy(int house, int old = 0) => ada.Refused(SceneCmd.BuyHouse, new BuyHouseReq { CfgId = house, OldCfgId = old });

    static async Task GoIn(Player player, int house)
    {
        Assert.Equal(Refusal.None,
            await player.Refused(LogicCmd.StartEnterPossession, new EnterPossessionReq { PossessionCfgId = house }));
        await Arrive(player, house);
    }

    /// <summary>
    /// Waits until the server names the next scene, checks it, and then reports the end of loading.
    /// The answer is returned for checks of the owner and the home.
    /// </summary>
    static async Task<EnterSceneRes> Arrive(Player player, int scene)
    {
        var there = await player.HearWhereTo();
        Assert.Equal(scene, there.SceneCfgId);
        await player.Ask(SceneCmd.LoadingFinish, new LoadingFinishReq());
        return there;
    }

    async Task Start()
    {
        // The same folder and clock carry the world over a restart. The tables don't keep the
        // test's changes, so they are set up again here, before anybody logs in.
        server = await GameServer.Start(new ServerOptions(folder) { GamePort = 0, WebPort = 0, Clock = clock });
        // Remove the homes and contacts of the real city from the tables.
        foreach (var table in new System.Collections.IDictionary[]
            { server.Tables.House, server.Tables.Contact, server.Tables.PhoneBookDialog, server.Tables.PhoneBookPerson })
            table.Clear();
        // The room has one place for treasures and the house two, and their prices lie below and
        // above the money of a new player.
        foreach (var (id, price, places) in new[] { (Room, 300_00, 1), (House, 900_00, 2) })
            server.Tables.House[id] = new House { id = id, subSceneId = id, costPrice = price, plotId = 7,
                openMode = ConfigEnum.HouseOpenMode.Normal, placeTreasureNum = new() { x = places } };
        ada = await Player.Login(server, "ada");
        bo = await Player.Login(server, "bo");
        // Creates the role at the first start alone; creating it again would lose the home and
        // goods that a test wants to find after a restart.
        adaRole = adaRole == 0 ? await ada.Create("Ada") : adaRole;
        boRole = boRole == 0 ? await bo.Create("Bo") : boRole;
        await ada.EnterCity(adaRole);
        await bo.EnterCity(boRole);
    }

    /// <summary>
    /// The players disconnect first, while the server is still there to end their visits.
    /// </summary>
    async Task Stop()
    {
        ada.Dispose();
        bo.Dispose();
        await server.DisposeAsync();
    }
}
