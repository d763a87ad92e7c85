/*
 * Runs a real game server on a temporary data folder and trades with it through logged-in test
 * players. Each test opens a server, logs a player in, enters the city, sends raw requests, and
 * compares the answer with an expected refusal code, where 0 means success. The data folder in the
 * options is what links one server to the next within a test, so a restart shows what was saved.
 * The small static helpers build requests and unpack answers.
 */
using Veyra.Config;
using Veyra.Protocol;
using Veyra.Server;
using static ServerTests.Cloakroom;

namespace ServerTests;

/// <summary>A shop where players arrive, with three cans for 1.50 yuan and three crates for 200 yuan.</summary>
public sealed class MarketTests : IDisposable
{
    /// <summary>
    /// Money is counted in hundredths of a yuan, so a can costs 1_50 and three leave 495_50.
    /// </summary>
    const int Cash = 500_00;

    /// <summary>
    /// Port 0 lets the system pick a free port. xUnit builds a new instance for each case, so no
    /// two cases share a folder.
    /// </summary>
    readonly ServerOptions options = new ServerOptions(Directory.CreateTempSubdirectory("veyra-server").FullName)
        { GamePort = 0, WebPort = 0 }.WithClothes();

    public void Dispose() => Directory.Delete(options.DataFolder, recursive: true);

    /// <summary>
    /// The player has 500 yuan and orders <paramref name="count"/> pieces of a good. Checks the error code, then her money and cans after a
    /// restart.
    /// </summary>
    [Theory]
    [InlineData(0, 1, 0, Cash - 1_50, 1)]
    [InlineData(0, 3, 0, Cash - 4_50, 3)]
    [InlineData(0, 4, 41, Cash, 0)]
    [InlineData(0, 0, 12, Cash, 0)]
    [InlineData(0, -1, 12, Cash, 0)]
    [InlineData(0, 2_000_000_000, 12, Cash, 0)]
    [InlineData(2, 1, 12, Cash, 0)]
    [InlineData(1, 3, 7, Cash, 0)]
    public async Task An_order_is_fulfilled_completely_or_not_at_all(int index, int count, int refusal, long money, int cans)
    {
        // Kept outside the block because the second login must enter with the same role.
        ulong role;
        await using (var server = await Open())
        {
            using var ada = await Player.Login(server, "ada");
            await ada.EnterCity(role = await ada.Create("Ada"));
            // Four cans exceed the stock of three (41). Three crates cost 600 yuan against 500
            // (7). Index 2 lies past the two goods (12). Two billion cans at 150 would overflow an
            // int, and are expected to get 12 like zero or negative counts.
            await Check(refusal, ada.AskRaw(SceneCmd.PurchaseGoodGlobal, Order((index, count))));
        }
        // The first server is disposed by now, so what follows comes from the data folder.
        await using (var server = await Open())
        {
            using var ada = await Player.Login(server, "ada");
            var own = (await ada.EnterCity(role)).UserData!;
            Assert.Equal(money, own.WalletInfo!.MoneyList[0].Quantity);
            Assert.Equal(cans, Cans(own));
            var shop = await ada.Ask(SceneCmd.GetGlobalShop, new GetGlobalShopReq { GlobalShopId = Market });
            // The stock must survive the restart too: a refused order leaves all three cans.
            Assert.Equal(3 - cans, shop.ItemList[0].AllNum);
        }
    }

    /// <summary>
    /// Two players order the last can. Items that aren't in the bag can't be sold, and nobody can trade from across the street. Also moves
    /// money to the bank and back.
    /// </summary>
    [Fact]
    public async Task Goods_cannot_be_traded_twice_or_from_a_distance()
    {
        await using var server = await Open();
        using var ada = await Player.Login(server, "ada");
        using var bo = await Player.Login(server, "bo");
        await ada.EnterCity(await ada.Create("Ada"));
        await bo.EnterCity(await bo.Create("Bo"));
        // Leaves one can of three for the race below.
        await ada.Ask(SceneCmd.PurchaseGoodGlobal, Order((0, 2)));
        var last = await Task.WhenAll(
            ada.AskRaw(SceneCmd.PurchaseGoodGlobal, Order((0, 1))), bo.AskRaw(SceneCmd.PurchaseGoodGlobal, Order((0, 1))));
        Assert.Single(last, static answer => answer.Kind == MessageKind.Reply);

        // Ada holds two or three cans, depending on the race, so selling four fails and selling
        // two works either way.
        await Check(9, ada.AskRaw(SceneCmd.SellItemPatch, Sale(0, 4)));
        await Check(9, ada.AskRaw(SceneCmd.SellItemPatch, Sale(7, 1)));
        var sameTwice = new SellItemPatchReq { SellItemList = { Sale(0, 1).SellItemList[0], Sale(0, 1).SellItemList[0] } };
        await Check(12, ada.AskRaw(SceneCmd.SellItemPatch, sameTwice));
        await Check(0, ada.AskRaw(SceneCmd.SellItemPatch, Sale(0, 2)));
        // The rows run in order on the same balances. After 100_00 moves to type 2, taking back
        // 100_01 is one too many (7), and the last row succeeds only if the refused ones changed
        // nothing.
        foreach (var (from, to, sum, refusal) in new[]
            { (1, 2, 100_00L, 0), (2, 1, 100_01, 7), (1, 2, -5, 12), (1, 3, 5, 12), (2, 2, 5, 12), (2, 1, 100_00, 0) })
            await Check(refusal, ada.AskRaw(SceneCmd.TranslateMoneyType,
                new TranslateMoneyTypeReq { SourceMoneyType = from, TargetMoneyType = to, Quantity = sum }));
        await Check(12, ada.AskRaw(SceneCmd.AddMoney, new AddMoneyReq { MoneyType = 1, MoneyNum = 1000 }));

        lock (server.Universe.Door)
        {
            // Moving both the first and the last person spares the test from knowing which one is
            // Ada.
            var away = server.Universe.City.People.First();
            away.Scene.Teleport(away, away.Role.Place + new Vector3(40, 0, 0));
            away = server.Universe.City.People.Last();
            away.Scene.Teleport(away, away.Role.Place + new Vector3(40, 0, 0));
        }
        await Check(20, ada.AskRaw(SceneCmd.PurchaseGoodGlobal, Order((1, 1))));
        // If Ada lost the race her bag holds no cans now, yet 20 is expected and not 9, so
        // distance has to be judged before the bag.
        await Check(20, ada.AskRaw(SceneCmd.SellItemPatch, Sale(0, 1)));
    }

    /// <summary>
    /// A shop's screen stays open while the connection is lost. If the goods are renewed meanwhile, an order of the old ones is refused.
    /// </summary>
    [Theory]
    [InlineData(100, 0)]
    [InlineData(400, (int)Refusal.NewGoods)]
    public async Task After_a_lost_connection_a_player_buys_only_what_the_screen_shows(int seconds, int refusal)
    {
        const int renewal = 300;
        var clock = new TurningClock();
        await using var server = await GameServer.Start(options with { Clock = clock });
        // Must be set before the shop is first asked for. With 300 seconds, a wait of 100 keeps
        // the goods and 400 renews them.
        server.Tables.Shop[Market].refreshTime = renewal;
        using (var ada = await Player.Login(server, "ada"))
        {
            await ada.EnterCity(await ada.Create("Ada"));
            await ada.Ask(SceneCmd.GetGlobalShop, new GetGlobalShopReq { GlobalShopId = Market });
        }
        // The server has to notice the lost connection before the clock turns and the player
        // returns.
        Assert.True(SpinWait.SpinUntil(() => server.Online.IsEmpty, 10_000));
        clock.Turn(TimeSpan.FromSeconds(seconds));
        using var back = await Player.Login(server, "ada");
        await back.EnterCity(0);
        // The shop isn't asked for again, so the order rests on what was shown before the loss.
        await Check(refusal, back.AskRaw(SceneCmd.PurchaseGoodGlobal, Order((0, 1))));
    }

    /// <summary>Starts a server where a shop pays 1 yuan for a can.</summary>
    async Task<GameServer> Open()
    {
        // The tables belong to the running server, so these entries are set again after each
        // start.
        var server = await GameServer.Start(options);
        server.Tables.ItemBase[Can] = new ItemBase { id = Can, itemFlags = [Food] };
        server.Tables.ItemBaseAttribute[Can] = new() { [ConfigConst.GameplayFlag.GAS_ATTRIBUTE_ITEM_BASE_PRICE] = 1 };
        return server;
    }

    static async Task Check(int refusal, Task<(MessageKind Kind, byte[] Body)> answer)
    {
        var (kind, body) = await answer;
        // An error carries its code in the second byte of the body. A reply counts as 0 without
        // its body being read.
        Assert.Equal((refusal == 0 ? MessageKind.Reply : MessageKind.Error, refusal), (kind, kind == MessageKind.Error ? body[1] : 0));
    }

    /// <summary>
    /// Sums over cells because cans may be split; empty cells and other items count 0.
    /// </summary>
    static int Cans(UserDataProto own) =>
        own.BackpackInfo!.BackCellList.Sum(static cell => cell.ItemInfo?.Item is { PropId: Can } item ? item.Quantity : 0);

    static SellItemPatchReq Sale(int cell, int count) =>
        new() { SellItemList = { new SellItemInfo { CellIndex = cell, ItemNum = count } } };

    static PurchaseGoodGlobalReq Order(params (int Index, int Count)[] lines)
    {
        var order = new PurchaseGoodGlobalReq { ShopId = Market };
        foreach (var (index, count) in lines)
            order.PurchaseList.Add(new PurchaseGoodItem { GoodIndex = index, PurchaseNum = count });
        return order;
    }
}
