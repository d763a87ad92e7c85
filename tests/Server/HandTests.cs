/*
 * Checks what a player holds in her hand: what others see of it, whether it outlasts a change of
 * scene, a lost connection and a restart, and how the hand and the bag share their items. Each
 * test starts its own server, acts through messages, and compares the frames or bag updates with
 * the server's state. The data folder outlives a server, so a test can stop one and start another
 * with the same roles. The local helpers capture the current player and server, and therefore
 * follow along when a restart replaces them.
 */
using Veyra.Protocol;
using Veyra.Server;
using Veyra.Server.Accounts;
using Veyra.Server.World;

namespace ServerTests;

public sealed class HandTests : IDisposable
{
    readonly ServerOptions options = new(Directory.CreateTempSubdirectory("veyra-server").FullName) { GamePort = 0, WebPort = 0 };

    public void Dispose() => Directory.Delete(options.DataFolder, recursive: true);

    [Fact]
    public async Task Other_players_see_the_item_in_a_hand_and_its_use()
    {
        await using var server = await GameServer.Start(options);
        using var ada = await Player.Login(server, "ada");
        using var bo = await Player.Login(server, "bo");
        var scene = await ada.EnterCity(await ada.Create("Ada"));
        await bo.EnterCity(await bo.Create("Bo"));
        // The index is tested before it is used, because -1 stands for bare hands and would be
        // outside the list.
        await bo.Wait(frame => Hand(frame) is { ActiveHandheldCellIndex: >= 0 } hand
            && hand.HandholdList[hand.ActiveHandheldCellIndex].ItemInfo?.PropId > 0);

        // Choose bare hands, a place that doesn't exist, and another item.
        foreach (var place in new[] { -1, 9, 2 })
            ada.Tell(SceneCmd.ChangeNowHandhold, new ChangeNowHandholdReq { HandholdCellIndex = place });
        // Seeing place 2 also shows that the request for place 9 didn't stop the server from
        // handling the next one.
        await bo.Wait(frame => Hand(frame) is { ActiveHandheldCellIndex: 2 });
        // Ice cream eaten from the hand heals as much as from the bag. A lemonade that is thrown away doesn't heal.
        var body = server.Online[ada.Account].Citizen!.Vitals;
        // She needs a wound that is larger than the healing: from Most - 50, ice cream brings her
        // to Most - 30, so it heals 20.
        body.Hurt(new Veyra.Server.World.Harm(Veyra.Server.World.HarmKind.Blow, 50));
        ada.Tell(SceneCmd.StartUseHandhold, new StartUseHandholdReq { Anim = 1 });
        await bo.Wait(frame => Hand(frame)?.HandholdList[2].Anim == 1);
        // Place 7 doesn't exist and has to be passed over. The next request ends the use of place
        // 2, which empties it and leaves bare hands.
        ada.Tell(SceneCmd.DestroyHandhold, new DestroyHandholdReq { HandholdCellIndex = 7 });
        ada.Tell(SceneCmd.DestroyHandhold, new DestroyHandholdReq { HandholdCellIndex = 2 });
        foreach (var player in new[] { ada, bo })
            await player.Wait(frame => Hand(frame) is { ActiveHandheldCellIndex: -1 } hand && hand.HandholdList[2].ItemInfo == null);
        Assert.Equal(body.Most - 30, body.Health);
        ada.Tell(SceneCmd.ChangeNowHandhold, new ChangeNowHandholdReq { HandholdCellIndex = 0 });
        // This item was not put to use before, so the same request removes it without healing, and
        // health stays at Most - 30.
        ada.Tell(SceneCmd.DestroyHandhold, new DestroyHandholdReq { HandholdCellIndex = 0 });
        await ada.Wait(frame => Hand(frame) is { } hand && hand.HandholdList[0].ItemInfo == null);
        Assert.Equal(body.Most - 30, body.Health);
        // Place 2 is empty by now. Choosing it must not keep the following choice of place 1 from
        // taking effect.
        ada.Tell(SceneCmd.ChangeNowHandhold, new ChangeNowHandholdReq { HandholdCellIndex = 2 });
        ada.Tell(SceneCmd.ChangeNowHandhold, new ChangeNowHandholdReq { HandholdCellIndex = 1 });
        await bo.Wait(frame => Hand(frame) is { ActiveHandheldCellIndex: 1 });

        // Null if the frame doesn't contain Ada or brings no news of her equipment, so the waits
        // pass over such frames.
        EquipmentCompProto? Hand(FrameDataUpdate frame) => frame.Players.Find(player => player.EntityId == scene.EntityId)?.EquipProto;
    }

    /// <summary>
    /// Whatever a player did last with her hand, it holds the same in a room, back in the city, after a lost connection and after a restart
    /// of the server. Only new players get something into it.
    /// </summary>
    [Fact]
    public async Task A_hand_holds_the_same_after_each_entry()
    {
        // The value 0 for bare hands is what Held returns for no item. The last two numbers are
        // slots of the weapon wheel, not items.
        const int bareHands = 0, coffee = 102, iceCream = 103, fan = 104, pistol = 2001, bottle = 2301, throwables = 7, pistols = 1;
        var stepped = options.SteppedBy(new TurningClock());
        // Commands are needed just for the two gifts below. Restart starts its servers from
        // stepped, without them.
        var server = await GameServer.Start(stepped with { TakesCommands = true });
        var ada = new Owner(server, "Ada");
        await ada.Enter(isNew: true);
        Assert.InRange(Held(), 101, 104);
        foreach (var item in new[] { pistol, bottle })
            await ada.Player.Ask(SceneCmd.GmOperate, new GMOperateReq { OperateCmd = $"/ke* gm give {item} 1" });
        await Check(iceCream, () => Take(iceCream));
        await Check(bareHands, () => ada.Player.Tell(SceneCmd.ChangeNowHandhold, new ChangeNowHandholdReq { HandholdCellIndex = -1 }));
        // The place becomes empty through the player's own act, so no entry may fill it again.
        await Check(bareHands, () =>
        {
            Take(iceCream);
            ada.Player.Tell(SceneCmd.DestroyHandhold, new DestroyHandholdReq { HandholdCellIndex = PlaceOf(iceCream) });
        });
        // Weapons and throwable items are in the hand instead of the coffee, and are put away at the end of a visit.
        foreach (var slot in new[] { pistols, throwables })
            await Check(bareHands, () =>
            {
                // Coffee is taken first, so that the check after the choice of the slot proves
                // that the weapon has replaced it.
                Take(coffee);
                ada.Player.Tell(SceneCmd.SelectCommonWheelSlot, new SelectCommonWheelSlotReq { WheelCfgId = 1, SlotCfgId = slot });
                Assert.NotEqual(coffee, Held());
            });
        await Check(fan, () => Take(fan));
        await Restart();
        Assert.Equal(fan, Held());

        // Earlier servers didn't store what was in the hand.
        var role = ada.Citizen.Role.Id;
        // Described before the restart, to show at the end that replacing the record of the hand
        // leaves her other things as they were.
        var things = ada.Own.Describe();
        ada.Dispose();
        // Put in after Ada has left and before the server stops, so that the next server reads
        // this record, which has Items but says nothing of the hand.
        server.Database.SavedThings.Put(("hands", role), new SavedThing("""{"Items":[]}"""u8.ToArray(), SavedThing.Record));
        // Restart disposes Ada a second time here, so Owner has to allow that.
        await Restart();
        Assert.Equal(bareHands, Held());
        Assert.Equal(things, ada.Own.Describe());
        ada.Dispose();
        await server.DisposeAsync();

        int Held() => server.Features.Get<Hands>().ItemIn(ada.Citizen, ada.Citizen.State.EquipProto!.ActiveHandheldCellIndex) ?? 0;

        // Gives -1 if she doesn't have the item. Take would then ask for bare hands, and its check
        // would fail.
        int PlaceOf(int item) => ada.Citizen.State.EquipProto!.HandholdList.FindIndex(place => place.ItemInfo?.PropId == item);

        // Held is read right after Tell, without a wait, so the helper relies on the stepped
        // server having handled the message by then.
        void Take(int item)
        {
            ada.Player.Tell(SceneCmd.ChangeNowHandhold, new ChangeNowHandholdReq { HandholdCellIndex = PlaceOf(item) });
            Assert.Equal(item, Held());
        }

        // Acts once, then expects the same item in her own room, in the city, and after a new
        // login. The act isn't repeated between these steps, so each one starts from what the
        // previous entry left.
        async Task Check(int expected, Action act)
        {
            act();
            foreach (var scene in new[] { server.Universe.Open(new SceneKey(Room.Here, ada.Citizen.Role.Id))!, server.Universe.City })
            {
                server.Features.Get<Scenes>().Send(ada.Player.Account, scene);
                await ada.Arrive();
                // Compares the scene as well, so that a hand that is right in the wrong scene
                // doesn't pass.
                Assert.Equal((scene, expected), (ada.Citizen.Scene, Held()));
            }
            ada.Dispose();
            await ada.Enter();
            Assert.Equal(expected, Held());
        }

        // The order matters: Ada leaves while her server still runs, the server closes its
        // database, and then a new one opens the same folder. Both captured variables are
        // replaced, so the helpers work with the new server.
        async Task Restart()
        {
            ada.Dispose();
            await server.DisposeAsync();
            server = await GameServer.Start(stepped);
            ada = new Owner(server, "Ada");
            await ada.Enter();
        }
    }

    /// <summary>The bag takes over the items that an older server stored separately. A part taken off a gun goes to the bag, too.</summary>
    [Fact]
    public async Task The_bag_contains_hand_items_and_detached_gun_parts()
    {
        const int lemonade = 101, fan = 104, sandwich = 235, vest = 2306, rifle = 2003, scope = 2201, belt = 0, scopePlace = 6;
        await using var server = await GameServer.Start(options with { TakesCommands = true });
        using var ada = await Player.Login(server, "ada");
        var role = await ada.Create("Ada");
        // Must be stored before she enters the city, since that entry moves the items over. The
        // two separate lemonades become one place with the quantity 2.
        new Shelf<WaitingThings>(server.Database, "hands").Put(role, new WaitingThings([lemonade, lemonade, fan]));
        var scene = await ada.EnterCity(role);
        Assert.Equal([(lemonade, 2), (fan, 1)], InHands(await ada.Wait(frame => Hand(frame) != null)));
        Assert.Equal(2, CountOf(scene.UserData!, lemonade));

        // A drink used from the bag disappears from the hands as well.
        await ada.Ask(SceneCmd.UseProps, new UsePropsReq { CellIndex = CellOf(scene.UserData!, lemonade) });
        Assert.Equal([(lemonade, 1), (fan, 1)], InHands(await ada.Wait(frame => Hand(frame) is { } && InHands(frame)[0].Item2 == 1)));

        // Two vests are given, one to wear and one whose use must be refused. The scope comes
        // last, so the wait for it below covers the earlier gifts too.
        foreach (var item in new[] { sandwich, vest, vest, rifle, scope })
            await ada.Ask(SceneCmd.GmOperate, new GMOperateReq { OperateCmd = $"/ke* gm give {item} 1" });
        await ada.Ask(SceneCmd.SelectCommonWheelSlot, new SelectCommonWheelSlotReq { WheelCfgId = 1, SlotCfgId = 4 });
        // A copy of the bag built from updates alone. It starts empty and knows just the cells
        // that an update has mentioned.
        var bag = new Dictionary<int, ItemProto?>();
        await Until(() => CellWith(scope) != null);
        // A sandwich is food of the third level.
        var body = server.Online[ada.Account].Citizen!.Vitals;
        // With 90 lost, the sandwich heals 60, which leaves Most - 30.
        body.Hurt(new Veyra.Server.World.Harm(Veyra.Server.World.HarmKind.Blow, 90));
        await ada.Ask(SceneCmd.UseProps, new UsePropsReq { CellIndex = CellWith(sandwich)!.Value });
        Assert.Equal(body.Most - 30, body.Health);
        await ada.Ask(SceneCmd.UseProps, new UsePropsReq { CellIndex = CellWith(vest)!.Value });
        await Until(() => bag[CellWith(vest)!.Value]!.Item!.Quantity == 1);
        // Another vest would be wasted.
        Assert.Equal(MessageKind.Error,
            (await ada.AskRaw(SceneCmd.UseProps, new UsePropsReq { CellIndex = CellWith(vest)!.Value })).Kind);
        await ada.Ask(SceneCmd.UseProps, new UsePropsReq { CellIndex = CellWith(scope)!.Value });
        await Until(() => CellWith(scope) == null);
        // The part is taken off twice. The second request finds no scope on the gun and must not
        // create another, hence the check for the quantity 1.
        for (var times = 0; times < 2; times++)
            ada.Tell(SceneCmd.RemoveWeaponAppendixFromCell,
                new RemoveWeaponAppendixFromCellReq { TargetEquip = belt, AppendixCellId = scopePlace });
        await Until(() => CellWith(scope) != null);
        Assert.Equal(1, bag[CellWith(scope)!.Value]!.Item!.Quantity);

        // After a lost connection, the rifle is still in the hand, the wounds aren't healed, and the vest is still whole.
        var weapon = Weapons.InHand(server.Online[ada.Account].Citizen!)!.WeaponId;
        ada.Dispose();
        using var again = await Player.Login(server, "ada");
        await again.EnterCity(role);
        // The citizen is looked up again after the login, while body still belongs to the earlier
        // visit and provides the expected values.
        var back = server.Online[again.Account].Citizen!;
        Assert.Equal((weapon, body.Most - 30, body.MostArmor),
            (Weapons.InHand(back)?.WeaponId, back.Vitals.Health, back.Vitals.Armor));

        // The key is cast to a nullable number, so that a missing item gives null and not 0, which
        // could be taken for a cell.
        int? CellWith(int item) =>
            bag.Where(cell => cell.Value?.Item?.PropId == item).Select(static cell => (int?)cell.Key).FirstOrDefault();

        // The condition is tested before a message is awaited, so nothing is read if it already
        // holds. An update without a bag changes nothing, and a cell without an item overwrites
        // the old content with null.
        async Task Until(Func<bool> isTrue)
        {
            while (!isTrue())
                foreach (var cell in (await ada.Next(SceneCmd.UpdateUserData)).BackpackInfo?.BackCellList ?? [])
                    bag[cell.CellIndex] = cell.ItemInfo;
        }

        EquipmentCompProto? Hand(FrameDataUpdate frame) => frame.Players.Find(player => player.EntityId == scene.EntityId)?.EquipProto;

        (int, int)[] InHands(FrameDataUpdate frame) => [.. Hand(frame)!.HandholdList.Where(static place => place.ItemInfo != null)
            .Select(static place => (place.ItemInfo!.PropId, place.ItemInfo.Quantity))];

        // Adds up all cells, since the same item may lie in more than one.
        static int CountOf(UserDataProto own, int item) =>
            own.BackpackInfo!.BackCellList.Sum(cell => cell.ItemInfo?.Item is { } thing && thing.PropId == item ? thing.Quantity : 0);

        static int CellOf(UserDataProto own, int item) =>
            own.BackpackInfo!.BackCellList.First(cell => cell.ItemInfo?.Item?.PropId == item).CellIndex;
    }
}
