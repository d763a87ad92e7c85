/*
 * Plays one long scripted scenario against a running server and compares the text it leaves behind
 * with a stored journal. The test method enters three owners and runs the chapters from Shop to
 * Loot in a fixed order, because later ones use goods, money and places that earlier ones left.
 * Each action goes through Do, which writes a heading, performs the action and has Write record
 * how each client's view of its goods changed, first live and then after a fresh login. Requests
 * sent through the Ask helper add refusals to the same journal. Compare finally looks for the
 * first line that differs from the stored text.
 */
using Veyra.Config;
using Veyra.Protocol;
using Veyra.Server;
using Veyra.Server.World;

namespace ServerTests;

/// <summary>
/// Three players do whatever changes what somebody owns. After each action the journal tells what their clients believe they own, as far as
/// that has changed, and where a new login would tell them something else.
/// </summary>
public sealed class GoodsJournalTests : IAsyncLifetime
{
    /// <summary>
    /// Shop ids: Stand looks up their places in the server's tables, and Buy, Order and the salon
    /// request send them as they are.
    /// </summary>
    const int Market = 33, Outfitter = 3, Salon = 4, Guns = 36, Dealer = 13;

    const int Tin = 202, Chocolate = 203, Board = 205, Screws = 207, Birdhouse = 261, BoxedSneakers = 273, Glasses = 3005, Watch = 3011;

    /// <summary>They fill a new bag.</summary>
    const int Pairs = 34;

    /// <summary>
    /// The gun has two ids: the shop sells it as PistolItem, but in the bag it is found as Pistol,
    /// as the repair in Fight shows.
    /// </summary>
    const int Pistol = 10001, PistolItem = 2001, HeavyRounds = 2102, Silencer = 2202, Bottle = 2301;

    const int PistolSlot = 1, ThrownSlot = 7, TakeIt = 6010007;

    /// <summary>
    /// The start time is fixed, so each run begins at the same moment and the journal can be
    /// compared line by line.
    /// </summary>
    readonly TurningClock clock = new(new DateTimeOffset(2026, 1, 1, 12, 0, 0, TimeSpan.Zero));
    readonly string folder = Directory.CreateTempSubdirectory("veyra-server").FullName;
    /// <summary>
    /// Headings start at the margin and the entries below them with two spaces. The order of lines
    /// counts, since Compare goes by position.
    /// </summary>
    readonly List<string> journal = [];
    /// <summary>
    /// Holds for each owner the description taken after the latest login, against which the next
    /// action is measured. Its keys are also the owners that Do visits and DisposeAsync closes.
    /// </summary>
    readonly Dictionary<Owner, SortedDictionary<string, string>> written = [];
    GameServer server = null!;
    Owner ada = null!, bo = null!, cem = null!;

    /// <summary>
    /// Port 0 lets the system pick free ports, so the test doesn't collide with another server on
    /// the same machine.
    /// </summary>
    public async ValueTask InitializeAsync() =>
        server = await GameServer.Start(new ServerOptions(folder) { GamePort = 0, WebPort = 0 }.SteppedBy(clock));

    /// <summary>
    /// The order matters: the clients leave first, then the server stops, and only then is the
    /// folder deleted in which it keeps its data.
    /// </summary>
    public async ValueTask DisposeAsync()
    {
        foreach (var owner in written.Keys)
            owner.Dispose();
        await server.DisposeAsync();
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public async Task Everybody_owns_what_the_journal_says()
    {
        (ada, bo, cem) = (new(server, "Ada"), new(server, "Bo"), new(server, "Cem"));
        // Each owner starts with an empty description, so the action "They arrive", which does
        // nothing itself, writes down all that a new character owns.
        foreach (var owner in new[] { ada, bo, cem })
        {
            await owner.Enter(isNew: true);
            written[owner] = [];
        }
        await Do("They arrive", static () => Task.CompletedTask);
        await Shop();
        await Appraise();
        await Fight();
        await Make();
        await Drive();
        await Live();
        await Loot();
        Compare();
    }

    async Task Shop()
    {
        await Do("Ada buys food at the market", async () =>
        {
            Stand(ada, Market);
            await Buy(ada, Market, (Tin, 3), (Chocolate, 2));
        });
        // One of three tins is sold, so the second request asks for nine from a cell that holds
        // two.
        await Do("Ada sells a tin, and wants to sell more than she has", async () =>
        {
            await Sell(ada, count: 1, ada.Own.CellOf(Tin));
            await Sell(ada, count: 9, ada.Own.CellOf(Tin));
        });
        await Do("Ada eats chocolate", () => Ask(ada, SceneCmd.UseProps,
            new UsePropsReq { PropId = Chocolate, CellIndex = ada.Own.CellOf(Chocolate) }));
        // The first two moves leave 150_00 of the 200_00 on the other side, and the third then
        // asks for 999_00 back.
        await Do("Ada brings money to the bank, and takes some of it back", async () =>
        {
            foreach (var (from, to, sum) in new[] { (1, 2, 200_00), (2, 1, 50_00), (2, 1, 999_00) })
                await Ask(ada, SceneCmd.TranslateMoneyType,
                    new TranslateMoneyTypeReq { SourceMoneyType = from, TargetMoneyType = to, Quantity = sum });
        });
        await Do("Ada buys a dress twice, since the first answer was lost", async () =>
        {
            Stand(ada, Outfitter);
            await Buy(ada, Outfitter, (14210, 1));
            await Buy(ada, Outfitter, (14210, 1));
        });
        await Do("Ada changes her hair, and unlocks what is open", async () =>
        {
            Stand(ada, Salon);
            await Buy(ada, Salon, (5201, 1));
            // Tell does not wait for an answer, so a refusal of this request would not get into
            // the journal as it does with Ask.
            ada.Player.Tell(SceneCmd.UnlockSalonItme, new UnlockSalonItmeReq { ShopId = Salon });
        });
        // The money Bo earns here pays for the gun, rounds and bottles that he buys in Fight.
        await Do("Cem has too little money for a gun, and Bo earns enough", async () =>
        {
            Stand(cem, Guns);
            await Buy(cem, Guns, (PistolItem, 1));
            Earn(bo, 5000_00);
        });
        // The watch given here is the one that Cem later puts on a shelf in Live, and the sneakers
        // are those of Appraise.
        await Do("Cem's bag is full", async () =>
        {
            Give(cem, (Watch, 1), (BoxedSneakers, Pairs));
            await Buy(cem, Guns, (Bottle, 1));
        });
        // The same request is sent twice, with one item dropped in between to make room, so the
        // journal shows both outcomes.
        await Do("Cem takes a coin to the capsules with a full bag, then with room", async () =>
        {
            // The machine is searched by its traits rather than by a fixed id. First throws if the
            // city has none, which ends the test here.
            var machine = server.Universe.City.Entities.All<Thing>()
                .First(static thing => thing.Kind.DropGroup > 0
                    && thing.Has(ConfigConst.GameplayFlag.ENTITY_UNIT_GAMEPLAY_SHOP_VENDINGMACHINE));
            Stand(cem, machine.Place);
            await Ask(cem, SceneCmd.ActMiniGame, new ActMiniGameReq { TargetEntity = machine.Entity });
            await Ask(cem, SceneCmd.DropItem, new DropItemReq { SourceCellIndex = cem.Own.CellOf(101), Quantity = 1 });
            await Ask(cem, SceneCmd.ActMiniGame, new ActMiniGameReq { TargetEntity = machine.Entity });
        });
    }

    async Task Appraise()
    {
        await Do("Cem has his sneakers appraised", async () =>
        {
            Stand(cem, server.Universe.City.Entities.All<Thing>().First(static thing => thing.Has(2010518)).Place);
            await Ask(cem, SceneCmd.IdentifyTreasure, new IdentifyTreasureReq { CellIndex = cem.Own.CellOf(BoxedSneakers) });
        });
        await Do("Cem sells them, and all others as they are", async () =>
        {
            Stand(cem, Market);
            // Names 34 cells in a row from the first with boxed sneakers, for instance 5 to 38 if
            // that is cell 5. This needs the pairs to lie one to a cell and without gaps, as they
            // came into the bag.
            await Sell(cem, count: 1, [.. Enumerable.Range(cem.Own.CellOf(BoxedSneakers), Pairs)]);
        });
    }

    async Task Fight()
    {
        // Of the three bottles, one is thrown at the end of Fight and two go into the trunk in
        // Drive. Buying fewer here would upset both.
        await Do("Bo buys a gun, heavy rounds and bottles", async () =>
        {
            Stand(bo, Guns);
            await Buy(bo, Guns, (PistolItem, 1), (HeavyRounds, 2), (Bottle, 3));
        });
        await Do("Bo shoots three times", async () =>
        {
            await Select(bo, PistolSlot);
            for (var i = 0; i < 3; i++)
                Shoot(bo);
        });
        await Do("Bo reloads", async () =>
        {
            // Do has logged Bo in anew since the shots, so the slot is selected again instead of
            // relying on what a login restores.
            await Select(bo, PistolSlot);
            await Ask(bo, SceneCmd.ChangeBulletClip, new ChangeBulletClipReq());
        });
        await Do("Bo loads heavy rounds", async () =>
        {
            await Select(bo, PistolSlot);
            await Ask(bo, SceneCmd.AddItemCollectToCommonWheel,
                new AddItemCollectToCommonWheelReq { WheelCfgId = 3, SlotCfgId = 11, ItemId = HeavyRounds });
            server.Step(90);
            await Ask(bo, SceneCmd.ChangeBulletClip, new ChangeBulletClipReq());
        });
        await Do("Bo mounts a silencer", async () =>
        {
            Give(bo, (Silencer, 1));
            // Give changes the goods on the server, while CellOf reads what the client has been
            // told. Without catching up first, the client might not know the silencer's cell yet.
            await bo.CatchUp();
            await Select(bo, PistolSlot);
            await Ask(bo, SceneCmd.UseProps, new UsePropsReq { PropId = Silencer, CellIndex = bo.Own.CellOf(Silencer) });
        });
        await Do("Bo takes the silencer off", () => Ask(bo, SceneCmd.RemoveWeaponAppendixFromCell,
            new RemoveWeaponAppendixFromCellReq { AppendixCellId = (int)ConfigEnum.GunAppendixPartType.Muzzle }));
        await Do("Bo's gun wears out with the next shot, is repaired, and fires again", async () =>
        {
            await Select(bo, PistolSlot);
            // Reaches into the server's own state of Bo's first weapon. With 1 left, the first
            // shot wears the gun out, the second is tried with the worn gun, and the third follows
            // the repair.
            var left = bo.Citizen.State.EquipProto!.WeaponList[0].Weapon!.Attributes.Find(static one => one.Key == 194)!;
            left.CurrentValue = 1;
            Shoot(bo);
            server.Step(30);
            Shoot(bo);
            await Ask(bo, SceneCmd.RepairWeapon, new RepairWeaponReq { WeaponCellIndex = bo.Own.CellOf(Pistol) });
            server.Step(30);
            Shoot(bo);
        });
        await Do("Bo throws a bottle", async () =>
        {
            await Select(bo, ThrownSlot);
            await Ask(bo, SceneCmd.ThrowHandhold, new ThrowHandholdReq { ThrowItem = Bottle, ThrowDirection = new() { Y = 3, Z = 9 } });
        });
    }

    async Task Make()
    {
        await Do("Bo makes two birdhouses, and breaks off the third", async () =>
        {
            // A birdhouse takes two boards and two screws, as the count in GroundTests has it. Two
            // of them use four of the seven, and the three left are enough to begin a third, which
            // is then cancelled.
            Give(bo, (Board, 7), (Screws, 7));
            var bench = server.Features.Get<Things>().AllOf(server.Universe.City, "Workbench")[0];
            Stand(bo, bench.Place);
            await Ask(bo, SceneCmd.ComposeInMachine,
                new ComposeInMachineReq { FormulaId = Birdhouse, ProduceNum = 2, MachineEntity = bench.Entity });
            bo.Player.Tell(SceneCmd.GetComposeProduct, new OperateComposeProductReq { TargetEntity = bench.Entity });
            server.Step(120);
            await Ask(bo, SceneCmd.ComposeInMachine,
                new ComposeInMachineReq { FormulaId = Birdhouse, ProduceNum = 1, MachineEntity = bench.Entity });
            bo.Player.Tell(SceneCmd.CancelComposeProduct, new OperateComposeProductReq { TargetEntity = bench.Entity });
            server.Step(120);
        });
        await Do("Bo drops a birdhouse, and Ada takes it", async () =>
        {
            // Ada has to stand where Bo is, because the dropped birdhouse is looked for within 3
            // of her own place.
            Stand(ada, bo.Citizen.Role.Place);
            await Ask(bo, SceneCmd.DropItem, new DropItemReq { SourceCellIndex = bo.Own.CellOf(Birdhouse), Quantity = 1 });
            var fallen = ada.Citizen.Scene.Entities.Near<Thing>(ada.Citizen.Role.Place, 3).First(static thing => thing.Item == Birdhouse);
            await Ask(ada, SceneCmd.StartAbility, new StartAbilityReq { CommandId = TakeIt, Target = new() { Entity = fallen.Entity } });
        });
    }

    async Task Drive()
    {
        await Do("Bo calls his car, and loads its trunk", async () =>
        {
            // No step buys Bo a car: this one has been his since he arrived.
            var own = bo.Citizen.Goods.Vehicles[0].Number;
            var kerb = server.Tables.Kerbs[0].Place;
            Stand(bo, kerb);
            await Ask(bo, SceneCmd.CallUpVehicle, new CallUpVehicleReq { UniqueId = own, Location = new() });
            // Puts Bo 2 beside the car instead of inside it. The car is found by its unique
            // number, since the city may hold others.
            Stand(bo, server.Universe.City.Entities.All<Veyra.Server.World.Vehicle>()
                .First(car => car.State.OwnerInfo?.VehicleUnique == own).Place + new Vector3(0, 0, 2));
            // CellOf is asked anew for each item, after the previous transfer has been answered,
            // since a transfer can change the bag.
            foreach (var item in new[] { Board, Bottle })
                await Ask(bo, SceneCmd.TransferItem,
                    new TransferItemReq { BackpackToVehicle = new ItemSlotInfo { CellIndex = bo.Own.CellOf(item), ItemNum = 2 } });
        });
        await Do("Bo takes a board out of the trunk", () => Ask(bo, SceneCmd.TransferItem,
            new TransferItemReq { VehicleToBackpack = new ItemSlotInfo { CellIndex = bo.Own.TrunkCellOf(Board), ItemNum = 1 } }));
        await Do("Bo has better brakes put in, and a dent mended", async () =>
        {
            const int brakes = 4;
            // The car called up two actions earlier must still be in the city in spite of the
            // logins in between. Otherwise First throws.
            var car = server.Universe.City.Entities.All<Veyra.Server.World.Vehicle>()
                .First(car => car.State.OwnerInfo?.OwnerRole == bo.Citizen.Role.Id);
            await Ask(bo, SceneCmd.RefitVehicleAppendix, new RefitVehicleAppendixReq { VehicleEntity = car.Entity, AppendixId = brakes });
            // The dent is made directly on the server, so the amount of damage, and with it what
            // the repair has to mend, is the same in each run.
            car.Vitals.Hurt(new Harm(HarmKind.Crash, 400));
            server.Step(30);
            await Ask(bo, SceneCmd.InsuranceVehicle, new InsuranceVehicleReq { VehicleUnique = car.State.OwnerInfo!.VehicleUnique });
        });
        await Do("Cem buys a car, and finds no room for another", async () =>
        {
            Earn(cem, 200_000_00);
            Stand(cem, Dealer);
            // Both cars are meant for house 1. The first takes the room there, so the second order
            // shows what happens when none is left.
            await Order(product: 0, house: 1);
            await Order(product: 1, house: 1);
        });
        await Do("Cem sells his first car", () =>
            Ask(cem, SceneCmd.SellVehicle, new SellVehicleReq { VehicleUnique = cem.Citizen.Goods.Vehicles[0].Number }));
    }

    async Task Live()
    {
        // Sorted by price, so homes[0] is the cheapest home with a garage and homes[^1] the
        // dearest, which the action below calls the best.
        var homes = server.Tables.House.Values.Where(static house => house is { costPrice: > 0, garageId: > 0 })
            .OrderBy(static house => house.costPrice).ToArray();
        await Do("Cem buys the cheapest home with a garage, and a car for that", async () =>
        {
            // The home has to be bought before the car, whose order names it as the place to keep
            // it.
            await Ask(cem, SceneCmd.BuyHouse, new BuyHouseReq { CfgId = homes[0].id });
            await Order(product: 1, homes[0].id);
        });
        await Do("Cem puts a watch on a shelf", async () =>
        {
            await Ask(cem, LogicCmd.StartEnterPossession, new EnterPossessionReq { PossessionCfgId = homes[0].id });
            await cem.Arrive();
            // Goes to the player directly, since the Ask helper drops the answer, and the shelf's
            // entity is needed from it.
            var shelves = await cem.Player.Ask(SceneCmd.GetAllPlace, new GetAllPlaceReq());
            await Ask(cem, SceneCmd.PlaceHouseItem,
                new PlaceHouseItemReq { ContainerEntity = shelves.PointList[0].Entity, SourceBackpackIndex = cem.Own.CellOf(Watch) });
        });
        await Do("Cem moves into the best home, with his watch and his car", async () =>
        {
            await Ask(cem, SceneCmd.LeavePossession, new LeavePossessionReq());
            await cem.Arrive();
            // OldCfgId names the home that is given up for the new one. The watch and the car are
            // in it, so the journal shows whether they move along.
            await Ask(cem, SceneCmd.BuyHouse, new BuyHouseReq { CfgId = homes[^1].id, OldCfgId = homes[0].id });
            await Ask(cem, LogicCmd.StartEnterPossession, new EnterPossessionReq { PossessionCfgId = homes[^1].id });
            await cem.Arrive();
        });
        await Do("Cem takes the watch from the shelf", async () =>
        {
            // The watch is the one thing the scenario has put on a shelf, so it is taken as the
            // first in the list.
            var find = (await cem.Player.Ask(SceneCmd.GetAllPlace, new GetAllPlaceReq())).ItemList[0];
            await Ask(cem, SceneCmd.RecyclePlaceItem, new RecyclePlaceItemReq { HouseId = find.HouseId, ItemUnique = find.UniqueId });
        });
    }

    async Task Loot()
    {
        await Do("Ada and Bo break into the store", async () =>
        {
            foreach (var owner in new[] { ada, bo })
                await owner.Player.Ask(LogicCmd.StartMatch, new StartMatchReq { DungeonCfgId = 1, CanAddOther = true });
            // Reads one update after another until the match is ready, separately for each client,
            // as each has its own messages. Both get there before either reports that it has
            // finished loading.
            foreach (var owner in new[] { ada, bo })
                while ((await owner.Player.Next(LogicCmd.UpdateUserLogicData)).MatchInfo?.State?.State != MatchStateProto.Ready)
                    continue;
            foreach (var owner in new[] { ada, bo })
                owner.Player.Tell(LogicCmd.PlayReadyFinish, new PlayReadyFinishReq());
            foreach (var owner in new[] { ada, bo })
                await owner.Arrive();
            // The cast works only once Ada has arrived in the run, so this has to follow the loop
            // above.
            await server.StepUntil(() => ((LootRun)ada.Citizen.Scene).Game.Stage == PlayStage.Going);
            // ToArray takes a copy first, because Remove changes the collection that is being
            // walked. With the guards gone, no fight can alter what the two own.
            foreach (var guard in ada.Citizen.Scene.Entities.All<Veyra.Server.World.Npc>().ToArray())
                server.Features.Get<Neighbours>().Remove(guard);
        });
        await Do("Each finds something, and locks one watch away", async () =>
        {
            foreach (var owner in new[] { ada, bo })
            {
                // Each locks away one of four watches and keeps three, with the glasses and
                // sneakers. The next two actions thus show what becomes of locked and of carried
                // goods, once for leaving by air and once for giving up.
                Give(owner, (Watch, 4), (Glasses, 2), (BoxedSneakers, 1));
                await owner.CatchUp();
                Stand(owner, server.Features.Get<Things>().AllOf(owner.Citizen.Scene, "Locker")[0].Place);
                owner.Player.Tell(SceneCmd.SubmitTreasure, new SubmitTreasureReq { CellIndex = owner.Own.CellOf(Watch), Count = 1 });
            }
        });
        await Do("Ada flies out", async () =>
        {
            // Do has logged Ada in again during the run, so this cast also requires that the login
            // brought her back into it.
            var run = (LootRun)ada.Citizen.Scene;
            Stand(ada, run.WayOut);
            // The request to leave is sent only after the server counts her wait in the ring as
            // done.
            await server.StepUntil(() => run.HasWaitedInRing(run.Of(ada.Citizen)!));
            ada.Player.Tell(SceneCmd.TreasureEvacuate, new TreasureEvacuateReq());
        });
        await Do("Bo gives up", () =>
        {
            bo.Player.Tell(SceneCmd.TreasureGiveUp, new TreasureGiveUpReq());
            return Task.CompletedTask;
        });
        await Do("Both are back in the city", async () =>
        {
            foreach (var owner in new[] { ada, bo })
            {
                owner.Player.Tell(LogicCmd.StartEnterCity, new EnterCityReq());
                await owner.Arrive();
            }
        });
    }

    /// <summary>Chance begins anew with each action, so that none depends on what the city has done before.</summary>
    async Task Do(string what, Func<Task> act)
    {
        // A fixed seed gives the same draws in each run, which a comparison by text needs.
        server.Universe.Random = new Random(1);
        journal.Add(what);
        await act();
        // Lets the server work off what was sent with Tell before the clients are asked what they
        // know.
        server.Step(2);
        // Three descriptions are compared in turn: last to now shows what the action did, and now
        // to anew where a login disagrees with the live messages. The line with "after a new
        // login" thus appears only if the client was told too little or something else. Storing
        // anew under a key that exists doesn't disturb the loop, whereas adding an owner here
        // would.
        foreach (var (owner, last) in written)
        {
            await owner.CatchUp();
            var now = owner.Own.Describe();
            Write(owner.Name, last, now);
            owner.Dispose();
            await owner.Enter();
            await owner.CatchUp();
            var anew = owner.Own.Describe();
            Write($"{owner.Name} after a new login", now, anew);
            written[owner] = anew;
        }
    }

    void Write(string who, SortedDictionary<string, string> before, SortedDictionary<string, string> now)
    {
        // Takes the kinds from both sides, so that goods that vanished are seen too: they have no
        // line now and are written as "none". Ordinal order keeps the lines the same in any
        // culture.
        foreach (var kind in before.Keys.Union(now.Keys).Order(StringComparer.Ordinal))
            if (now.GetValueOrDefault(kind) is var line && line != before.GetValueOrDefault(kind))
                journal.Add($"  {who}, {kind}: {line ?? "none"}");
    }

    void Compare()
    {
        // Both paths start from the folder of the built test and lead to different places, so a
        // run never overwrites the text it is measured against.
        var known = Path.Combine(AppContext.BaseDirectory, "../../../../tests/Server/GoodsJournal.txt");
        var found = Path.GetFullPath(Path.Combine(AppContext.BaseDirectory, "../../../GoodsJournal.txt"));
        // Written before the check, so that the new journal is there to look at when the test
        // fails.
        File.WriteAllLines(found, journal);
        var lines = File.Exists(known) ? File.ReadAllLines(known) : [];
        // Runs to the end of the longer text, so a missing or additional line at the end counts as
        // a difference. A missing stored file counts as empty and differs at once, and -1 means
        // that all lines agree.
        var first = Enumerable.Range(0, Math.Max(lines.Length, journal.Count))
            .FirstOrDefault(i => lines.ElementAtOrDefault(i) != journal.ElementAtOrDefault(i), -1);
        // The message is put together even on success, with first at -1, for which
        // ElementAtOrDefault gives null instead of throwing.
        Assert.True(first < 0, $"""
            Line {first + 1} of {found} differs from tests/Server/GoodsJournal.txt.
            Copy it there only if prices or goods were meant to change.
            was: {lines.ElementAtOrDefault(first)}
            is:  {journal.ElementAtOrDefault(first)}
            """);
    }

    /// <summary>Asks the server, and writes down why it refuses.</summary>
    async Task Ask<T>(Owner owner, Command<T> what, T request) where T : PbObj
    {
        // The refusal's number follows the first byte of the body, seven bits to a byte with the
        // lowest first. Bytes 172 and 2 give 172 - 128 + 128 * 2 = 300. Two bytes reach up to
        // 16383.
        if (await owner.Player.AskRaw(what, request) is { Kind: MessageKind.Error, Body: var body })
            journal.Add($"  {owner.Name} is refused: {(Refusal)(body[1] < 128 ? body[1] : body[1] - 128 + 128 * body[2])}");
    }

    async Task Buy(Owner owner, int shop, params (int Item, int Count)[] things)
    {
        // An order names goods by their index in the shop's list, so that list is fetched first
        // and searched by item. An item the shop doesn't sell ends the test with an exception and
        // not with a refusal in the journal.
        var goods = (await owner.Player.Ask(SceneCmd.GetGlobalShop, new GetGlobalShopReq { GlobalShopId = shop })).ItemList;
        var order = new PurchaseGoodGlobalReq { ShopId = shop };
        foreach (var (item, count) in things)
            order.PurchaseList.Add(new PurchaseGoodItem
                { GoodIndex = goods.Find(good => good.ItemInfo!.Item!.PropId == item)!.GoodIndex, PurchaseNum = count });
        await Ask(owner, SceneCmd.PurchaseGoodGlobal, order);
    }

    /// <summary>
    /// The count applies to each cell, not to all of them together.
    /// </summary>
    Task Sell(Owner owner, int count, params int[] cells) => Ask(owner, SceneCmd.SellItemPatch,
        new SellItemPatchReq { SellItemList = [.. cells.Select(cell => new SellItemInfo { CellIndex = cell, ItemNum = count })] });

    static void Shoot(Owner owner) => owner.Player.Tell(SceneCmd.Action,
        new ActionReq { Action = new(), ShotData = { new ShotData { ShooterEntity = owner.Citizen.Entity, BulletNum = 1 } } });

    Task Order(int product, int house)
    {
        // Skips the leading sign and reads the rest as hexadecimal. From #1A2B3C come X = 26, Y =
        // 43 and Z = 60. Shifts bind tighter than &, so Y and Z need no brackets, and X stays
        // within 255 only with six digits.
        var color = Convert.ToInt32(server.Tables.VehicleColor[1].color[1..], 16);
        return Ask(cem, SceneCmd.BuyVehicle, new BuyVehicleReq
        {
            ShopId = Dealer, ProductSeqId = product, HouseId = house,
            ColorList = { new() { X = color >> 16, Y = color >> 8 & 255, Z = color & 255 } },
        });
    }

    Task Select(Owner owner, int slot) =>
        Ask(owner, SceneCmd.SelectCommonWheelSlot, new SelectCommonWheelSlotReq { WheelCfgId = 1, SlotCfgId = slot });

    void Stand(Owner owner, int shop)
    {
        var place = server.Tables.ShopPlaces.First(place => place.Shop == shop);
        Stand(owner, new Vector3(place.X, place.Y, place.Z));
    }

    static void Stand(Owner owner, Vector3 place) => owner.Citizen.Scene.Teleport(owner.Citizen, place);

    void Earn(Owner owner, long money) => server.Features.Get<Ledger>().Earn(owner.Citizen, money);

    /// <summary>
    /// Asserts at once, because goods that did not fit would otherwise show up only as puzzling
    /// lines much later.
    /// </summary>
    void Give(Owner owner, params (int Item, int Count)[] things) => Assert.True(server.Features.Get<Ledger>().Give(owner.Citizen,
        [.. things.Select(static thing => new MailItem { Id = (uint)thing.Item, Num = (uint)thing.Count })]));
}
