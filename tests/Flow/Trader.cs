/*
 * Trades at random over a connection that it sometimes cuts, and checks that no request is carried
 * out by halves. Each trade returns the possessions expected afterwards together with a function
 * that sends the request, and Step stores the former in next before it calls the latter. An answer
 * turns next into sure. After a cut, Enter logs in again and accepts only sure or next as what the
 * server has kept. The Enter that takes addresses has to be called before Trade.
 */
using ServerTests;
using Veyra.Config;
using Veyra.Protocol;
using Veyra.Server;

namespace FlowTests;

/// <summary>
/// A bot that trades and keeps track of its possessions. A request without an answer must have been carried out either fully or not at all.
/// </summary>
sealed class Trader(string name, Tables tables)
{
    const int Counter = 33, Drink = 33221, Dealer = 13, EverybodysGarage = 1, Cash = 10000, CutEvery = 8;

    readonly ShopGood drink = tables.ShopGood[Drink];
    /// <summary>
    /// The possessions last confirmed, and those expected if the current request succeeds. They are
    /// equal while nothing is under way.
    /// </summary>
    Had sure = new(0, 0, 0, "", 0), next = new(0, 0, 0, "", 0);
    Player player = null!;
    Cable cable = null!;
    string web = "";
    ulong role;
    /// <summary>
    /// The shop where the player stands (0 if unknown), the drink's index among its goods, the
    /// drinks' cell in the bag, and the number of bag updates read so far.
    /// </summary>
    int place, good, cell, heard;

    internal int Done { get; private set; }

    internal int Cuts { get; private set; }

    sealed record Had(long Cash, long Bank, int Drinks, string Cars, int Home);

    /// <summary>
    /// The role and the expected possessions outlive the old cable, so the same character is
    /// checked again behind the new addresses.
    /// </summary>
    internal async Task Enter(string web, string game)
    {
        cable?.Dispose();
        (this.web, cable) = (web, new Cable(game));
        await Enter();
    }

    /// <summary>
    /// Stops in the middle of a step when the server is killed. Then next still holds the open
    /// request, which the following Enter judges.
    /// </summary>
    internal async Task Trade(Task killed)
    {
        while (!killed.IsCompleted)
        {
            var step = Step();
            if (await Task.WhenAny(step, killed) == killed)
                return;
            // The step is over already. Awaiting it brings out its failure, which WhenAny would
            // swallow.
            await step;
        }
    }

    async Task Enter()
    {
        player = await Player.Login(web, name, cable.Address);
        var isNew = role == 0;
        if (isNew)
            role = await player.Create(name);
        var own = (await player.EnterCity(role)).UserData!;
        var now = new Had(MoneyOf(own, 1), MoneyOf(own, 2),
            own.BackpackInfo!.BackCellList.Sum(cell => cell.ItemInfo?.Item is { } item && item.PropId == drink.itemId ? item.Quantity : 0),
            Sort(own.VehicleInfo!.VehicleList.Select(static car => car.BaseInfo!.VehicleBaseId)),
            own.ResidenceInfo?.HouseList.LastOrDefault()?.HouseId ?? 0);
        Assert.True(own.ResidenceInfo?.HouseList.Count is null or < 2);
        // A new character has no history to compare, so whatever it starts with becomes the first
        // confirmed state.
        if (!isNew)
            Assert.Contains(now, new[] { sure, next });
        sure = next = now;
        // The new session starts with no messages read and no known place, so the next purchase
        // teleports again.
        place = heard = 0;
        Look(own);
    }

    /// <summary>Finds the bag's cell with the drinks.</summary>
    void Look(UserDataProto news) =>
        cell = news.BackpackInfo?.BackCellList.Find(cell => cell.ItemInfo?.Item?.PropId == drink.itemId)?.CellIndex ?? cell;

    /// <summary>
    /// Kind 1 is the cash and kind 2 the money in the bank, both in hundredths: Earn(2000) adds
    /// 200000.
    /// </summary>
    static long MoneyOf(UserDataProto own, int kind) => own.WalletInfo!.MoneyList.Find(money => money.MoneyType == kind)!.Quantity;

    /// <summary>
    /// A sorted string lets the record compare cars by value, whatever order the server lists them
    /// in. A list would be compared by reference.
    /// </summary>
    static string Sort(IEnumerable<int> cars) => string.Join(' ', cars.Order());

    async Task Step()
    {
        // With too little cash the trader earns some first. A case whose condition fails falls
        // through to Settle, for instance 1 without any drinks or 3 with an empty bank.
        var (wanted, ask) = sure.Cash < 1000_00 ? Earn(2000) : Random.Shared.Next(6) switch
        {
            0 => await Buy(), 1 when sure.Drinks > 0 => await Sell(),
            2 => Move(1, 2, sure.Cash / 3),
            3 when sure.Bank > 0 => Move(2, 1, sure.Bank),
            4 => await TradeCar(), _ => Settle(),
        };
        // Has to be set before the request leaves, because a cut may hide whether it was carried
        // out.
        next = wanted;
        var asked = ask();
        // Seven of eight requests on average are answered normally. The others lose their
        // connection.
        if (Random.Shared.Next(CutEvery) > 0)
        {
            var (kind, body) = await asked;
            Assert.True(kind == MessageKind.Reply, $"{sure} to {next}: {(kind == MessageKind.Error ? body[1] : 0)}");
            sure = next;
            Done++;
            return;
        }
        // The connection breaks sometimes before and sometimes after the request has arrived.
        await Task.Delay(Random.Shared.Next(4));
        cable.Pull();
        await Task.Delay(Random.Shared.Next(20));
        cable.PlugIn();
        Cuts++;
        // Settles the open question: the possessions on the server become the confirmed ones,
        // whether the request got through or not.
        await Enter();
    }

    (Had, Func<Task<(MessageKind Kind, byte[] Body)>>) Earn(int money) => (sure with { Cash = sure.Cash + money * 100 },
        () => player.AskRaw(SceneCmd.GmOperate, new GMOperateReq { OperateCmd = $"/ke* gm give {Cash} {money}" }));

    (Had, Func<Task<(MessageKind Kind, byte[] Body)>>) Move(int from, int to, long sum) => (from == 1
        ? sure with { Cash = sure.Cash - sum, Bank = sure.Bank + sum } : sure with { Cash = sure.Cash + sum, Bank = sure.Bank - sum },
        () => player.AskRaw(SceneCmd.TranslateMoneyType,
            new TranslateMoneyTypeReq { SourceMoneyType = from, TargetMoneyType = to, Quantity = sum }));

    async Task<(Had, Func<Task<(MessageKind Kind, byte[] Body)>>)> Buy()
    {
        await GoTo(Counter);
        // One to three drinks, as the upper bound is excluded.
        var count = Random.Shared.Next(1, 4);
        return (sure with { Cash = sure.Cash - tables.Cost[drink.costId[0]].coinCount * count, Drinks = sure.Drinks + count },
            () => player.AskRaw(SceneCmd.PurchaseGoodGlobal, new PurchaseGoodGlobalReq
                { ShopId = Counter, PurchaseList = { new PurchaseGoodItem { GoodIndex = good, PurchaseNum = count } } }));
    }

    /// <summary>Sells one drink. All drinks are in one cell.</summary>
    async Task<(Had, Func<Task<(MessageKind Kind, byte[] Body)>>)> Sell()
    {
        await GoTo(Counter);
        var price = (long)tables.ItemBaseAttribute[drink.itemId][ConfigConst.GameplayFlag.GAS_ATTRIBUTE_ITEM_BASE_PRICE] * 100;
        // Reads all updates that have arrived since the login, so that cell is the latest one.
        // Selling from an outdated cell would be refused.
        for (; heard < player.Count(SceneCmd.UpdateUserData); heard++)
            Look(await player.Next(SceneCmd.UpdateUserData));
        return (sure with { Cash = sure.Cash + price, Drinks = sure.Drinks - 1 },
            () => player.AskRaw(SceneCmd.SellItemPatch,
                new SellItemPatchReq { SellItemList = { new SellItemInfo { CellIndex = cell, ItemNum = 1 } } }));
    }

    /// <summary>Buys a car if there is room for it, otherwise sells one.</summary>
    async Task<(Had, Func<Task<(MessageKind Kind, byte[] Body)>>)> TradeCar()
    {
        await GoTo(Dealer);
        var product = tables.VehicleProduct[tables.VehicleShop[Dealer].brushingPointProduct[0]];
        var kind = tables.Vehicle[product.vehicleBase].vehicleType;
        var price = tables.Cost[product.originalPrice[0]].coinCount;
        var cars = sure.Cars.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(int.Parse).ToList();
        // The car needs a free spot in the garage as well as enough cash.
        if (cars.Count < tables.Garage[tables.House[EverybodysGarage].garageId].spotList.Count && price <= sure.Cash)
        {
            // Skips the first character and reads the rest as hexadecimal. "#FF8000" becomes X
            // 255, Y 128 and Z 0.
            var color = Convert.ToInt32(tables.VehicleColor[product.colorList[0]].color[1..], 16);
            var order = new BuyVehicleReq
            {
                ShopId = Dealer, HouseId = EverybodysGarage,
                ColorList = { new Veyra.Protocol.IVector3 { X = color >> 16, Y = color >> 8 & 255, Z = color & 255 } },
            };
            return (sure with { Cash = sure.Cash - price, Cars = Sort(cars.Append(kind)) },
                () => player.AskRaw(SceneCmd.BuyVehicle, order));
        }
        // Remove also takes the car off the expected list. If none of this kind is owned, there is
        // nothing to sell, so the trader earns money instead.
        if (!cars.Remove(kind))
            return Earn(100);
        // The list of possessions knows only kinds, but a sale needs the id of one particular car.
        var own = (await player.Ask(SceneCmd.GetAllSelfVehicle, new GetAllSelfVehicleReq()))
            .VehicleList.Find(car => car.BaseInfo!.VehicleBaseId == kind)!.UniqueId;
        return (sure with { Cash = sure.Cash + price / 2, Cars = Sort(cars) },
            () => player.AskRaw(SceneCmd.SellVehicle, new SellVehicleReq { VehicleUnique = own }));
    }

    /// <summary>Trades the home in for the next one.</summary>
    (Had, Func<Task<(MessageKind Kind, byte[] Body)>>) Settle()
    {
        var homes = tables.House.Values.Where(static house => house.costPrice > 0).Select(static house => house.id).Order().ToArray();
        // Without a home, IndexOf gives -1, which leads to the first home. After the last one it
        // starts over: with three homes, index 2 leads to 0.
        var wanted = homes[(Array.IndexOf(homes, sure.Home) + 1) % homes.Length];
        // Half the price of the old home is credited. The result can be negative when a cheap home
        // follows an expensive one, and then the cash grows.
        var price = tables.House[wanted].costPrice - (sure.Home == 0 ? 0 : tables.House[sure.Home].costPrice / 2);
        return price > sure.Cash ? Earn(3000) : (sure with { Cash = sure.Cash - price, Home = wanted },
            () => player.AskRaw(SceneCmd.BuyHouse, new BuyHouseReq { CfgId = wanted, OldCfgId = sure.Home }));
    }

    /// <summary>Teleports to a shop, and finds the drink among its goods.</summary>
    async Task GoTo(int shop)
    {
        if (place == shop)
            return;
        var at = tables.ShopPlaces.First(one => one.Shop == shop);
        // Takes the teleport target closest to the shop.
        var door = tables.Teleport.Values.MinBy(row => Vector3.Distance(row.position, new Vector3(at.X, at.Y, at.Z)))!;
        await player.Ask(SceneCmd.Teleport, new TeleportReq { CfgId = door.id });
        // The server puts a player beside others who stand there already.
        player.Walk(door.position);
        if (shop == Counter)
            good = (await player.Ask(SceneCmd.GetGlobalShop, new GetGlobalShopReq { GlobalShopId = shop }))
                .ItemList.Find(static one => one.GoodId == Drink)!.GoodIndex;
        // Set last, so a request that fails on the way doesn't leave the shop marked as reached.
        place = shop;
    }
}
