using Veyra.Config;
using Veyra.Protocol;
using Veyra.Server.Accounts;
using MoneyType = Veyra.Config.ConfigEnum.MoneyType;

namespace Veyra.Server.World;

/// Money, bags and wheels, as the client knows them.
sealed class Belongings(GameServer server) : Feature(server)
{
    /// What lies in the wallet is counted in hundredths.
    internal const int Hundredths = 100;

    static readonly MoneyType[] purses = [MoneyType.Cash, MoneyType.BankDeposit, MoneyType.Diamond];

    /// The attribute of items, in kilograms.
    const int Weight = ConfigConst.GameplayFlag.GAS_ATTRIBUTE_ITEM_BASE_WEIGHT;

    const int Price = ConfigConst.GameplayFlag.GAS_ATTRIBUTE_ITEM_BASE_PRICE;

    readonly Shelf<UserDataProto> shelf = new(server.Database, "belongings");

    internal override void Enter(Citizen citizen)
    {
        var known = shelf.Find(citizen.Role.Id);
        citizen.Belongings = known ?? First();
        foreach (var purse in purses)
            if (!citizen.Belongings.WalletInfo!.MoneyList.Exists(money => money.MoneyType == (int)purse))
                citizen.Belongings.WalletInfo.MoneyList.Add(new MoneyProto { MoneyType = (int)purse });
        Greet(citizen, isNew: known == null);
        if (citizen.Belongings.ClothingBackpackInfo != null)
            return;
        // In what he arrived, that is his own.
        citizen.Belongings.ClothingBackpackInfo = Server.Features.Get<Clothes>().ItemsOf(citizen.Role);
        Save(citizen);
    }

    /// Null before he has ever been in a scene.
    internal UserDataProto? Find(ulong role) => shelf.Find(role);

    /// Whoever changes them stores them.
    internal void Save(Citizen citizen)
    {
        shelf.Put(citizen.Role.Id, citizen.Belongings);
        Server.Features.Get<Hands>().Follow(citizen);
    }

    /// All of it, or nothing when the bag has too little room. He hears of it.
    internal bool Give(Citizen citizen, PBList<MailItem> gift)
    {
        if (!HasRoom(citizen, gift))
            return false;
        var news = new UserDataProto();
        Add(citizen, gift, news);
        Save(citizen);
        citizen.Session.Push(SceneCmd.UpdateUserData, news);
        Server.Features.Get<Weapons>().Arm(citizen);
        return true;
    }

    /// <summary>Gives back one thing with all that is known of it, and tells him. Returns false if the bag has too little room.</summary>
    internal bool GiveBack(Citizen citizen, NormalItemProto thing)
    {
        if (thing.Attributes.Count == 0)
            return Give(citizen, [new MailItem { Id = (uint)thing.PropId, Num = (uint)thing.Quantity }]);
        var bag = citizen.Belongings.BackpackInfo!;
        if (!FreeCells(bag).TryDequeue(out var free))
            return false;
        if (bag.BackCellList.Find(cell => cell.CellIndex == free) is not { } place)
            bag.BackCellList.Add(place = new BackpackCellProto { CellIndex = free });
        place.ItemInfo = new ItemProto { Item = thing };
        var news = new UserDataProto();
        Tell(citizen, place, news);
        Save(citizen);
        citizen.Session.Push(SceneCmd.UpdateUserData, news);
        return true;
    }

    /// <summary>Returns so many of a heap, with what is known of them.</summary>
    internal static NormalItemProto PartOf(NormalItemProto heap, int count) =>
        new() { PropId = heap.PropId, Quantity = count, Attributes = [.. heap.Attributes] };

    /// Things lie together with those of their kind, weapons and finds each by itself.
    internal bool HasRoom(Citizen citizen, PBList<MailItem> things)
    {
        var bag = citizen.Belongings.BackpackInfo!;
        var needed = 0L;
        foreach (var kind in things.Where(static thing => thing.Id != ItemNumbers.Cash).GroupBy(static thing => (int)thing.Id))
            needed += LiesAlone(kind.Key) ? kind.Sum(static thing => thing.Num) : Find(bag, kind.Key) == null ? 1 : 0;
        return needed <= FreeCells(bag).Count;
    }

    /// Who asks for it knows that there is room, saves it and tells him.
    internal void Add(Citizen citizen, PBList<MailItem> things, UserDataProto news)
    {
        var bag = citizen.Belongings.BackpackInfo!;
        var free = FreeCells(bag);
        news.BackpackInfo ??= new BackpackProto();
        foreach (var thing in things)
            if (thing.Id == ItemNumbers.Cash)
            {
                PurseOf(citizen, MoneyType.Cash).Quantity += thing.Num * Hundredths;
                news.WalletInfo = citizen.Belongings.WalletInfo;
            }
            else
                for (var i = 0; i < (LiesAlone((int)thing.Id) ? thing.Num : 1); i++)
                    news.BackpackInfo!.BackCellList.Add(Put(bag, free, thing));
        Describe(bag, news.BackpackInfo!);
    }

    /// What a counter pays for one, in hundredths.
    internal long Worth(int item) =>
        (long)(Server.Tables.ItemBaseAttribute.GetValueOrDefault(item)?.GetValueOrDefault(Price) ?? 0) * Hundredths;

    internal static MoneyProto PurseOf(Citizen citizen, MoneyType kind) => PurseOf(citizen.Belongings, kind);

    internal static MoneyProto PurseOf(UserDataProto belongings, MoneyType kind) =>
        belongings.WalletInfo!.MoneyList.Find(money => money.MoneyType == (int)kind)!;

    static (MoneyProto Purse, long Sum)[] Prices(UserDataProto belongings, Cost[] costs) =>
        [.. costs.Where(IsMoney).GroupBy(static cost => cost.cfgId == 0 ? MoneyType.Cash : (MoneyType)cost.cfgId)
            .Select(kind => (PurseOf(belongings, kind.Key), (long)kind.Sum(static cost => cost.coinCount)))];

    /// Of one that has been appraised it is known better.
    internal long Worth(NormalItemProto thing) => thing.Attributes.Find(static one => one.Key == Price) is { } own
        ? (long)own.CurrentValue * Hundredths : Worth(thing.PropId);

    /// In hundredths. He hears of it.
    internal void Earn(Citizen citizen, long money)
    {
        if (money <= 0)
            return;
        PurseOf(citizen, MoneyType.Cash).Quantity += money;
        Save(citizen);
        Server.Features.Get<Levels>().CountPay(citizen, money);
        citizen.Session.Push(SceneCmd.UpdateUserData, new UserDataProto { WalletInfo = citizen.Belongings.WalletInfo });
    }

    /// All of it, or he is refused and keeps everything. The news tell what he has left; who asks for it saves that.
    internal void Pay(Citizen citizen, Cost[] costs, UserDataProto news)
    {
        var bag = citizen.Belongings.BackpackInfo!;
        var prices = Prices(citizen.Belongings, costs);
        var things = costs.Where(static cost => !IsMoney(cost)).GroupBy(static cost => cost.cfgId)
            .Select(static kind => (Item: kind.Key, Count: kind.Sum(static cost => cost.count))).ToArray();
        if (Array.Exists(prices, static price => price.Purse.Quantity < price.Sum))
            throw new RefusedException("He has too little money.", Refusal.TooLittleMoney);
        if (Array.Exists(things, thing => Find(bag, thing.Item)?.ItemInfo!.Item!.Quantity is not { } own || own < thing.Count))
            throw new RefusedException("He lacks something to hand over.", Refusal.TooFewThings);
        foreach (var (purse, sum) in prices)
            purse.Quantity -= sum;
        if (prices.Length > 0)
            news.WalletInfo = citizen.Belongings.WalletInfo;
        foreach (var thing in things)
            Take(citizen, thing.Item, thing.Count, news);
    }

    internal static bool CanPay(Citizen citizen, Cost[] costs)
    {
        var bag = citizen.Belongings.BackpackInfo!;
        return Array.TrueForAll(Prices(citizen.Belongings, costs), static price => price.Purse.Quantity >= price.Sum)
            && Array.TrueForAll(costs, cost => IsMoney(cost) || Find(bag, cost.cfgId)?.ItemInfo!.Item!.Quantity >= cost.count);
    }

    /// Money only: things that were paid are gone.
    internal static void Refund(UserDataProto belongings, Cost[] costs)
    {
        foreach (var (purse, sum) in Prices(belongings, costs))
            purse.Quantity += sum;
    }

    /// To those of its kind, into its old cell if that is free, or into another. What finds no room is listed.
    internal void PutBack(BackpackProto bag, ItemProto item, int cell, PBList<MailItem> noRoom)
    {
        if (item.Item is { } heap && !LiesAlone(heap.PropId) && Find(bag, heap.PropId)?.ItemInfo?.Item is { } known)
        {
            known.Quantity += heap.Quantity;
            return;
        }
        var free = FreeCells(bag);
        if (free.Count > 0)
            bag.BackCellList.Add(new BackpackCellProto { CellIndex = free.Contains(cell) ? cell : free.Dequeue(), ItemInfo = item });
        else if (item.Item is { } lost)
            noRoom.Add(new MailItem { Id = (uint)lost.PropId, Num = (uint)lost.Quantity });
        else if (Server.Tables.Weapon.GetValueOrDefault(item.Weapon?.WeaponId ?? 0) is { } weapon)
            noRoom.Add(new MailItem { Id = (uint)weapon.itemId, Num = 1 });
    }

    /// Of who may be away.
    internal void Save(ulong role, UserDataProto belongings) => shelf.Put(role, belongings);

    /// Or he is refused.
    internal void Take(Citizen citizen, int item, int count, UserDataProto news)
    {
        var bag = citizen.Belongings.BackpackInfo!;
        if (Find(bag, item) is not { ItemInfo.Item: { } taken } cell || taken.Quantity < count)
            throw new RefusedException("He lacks something.", Refusal.TooFewThings);
        TakeFrom(citizen, cell.CellIndex, count, news);
    }

    /// Who asks for it knows that there are so many in this cell.
    internal void TakeFrom(Citizen citizen, int index, int count, UserDataProto news)
    {
        var bag = citizen.Belongings.BackpackInfo!;
        var cell = bag.BackCellList.First(cell => cell.CellIndex == index);
        if ((cell.ItemInfo!.Item!.Quantity -= count) == 0)
            cell.ItemInfo = null;
        Tell(citizen, cell, news);
    }

    /// So many of it are in his bag.
    internal static int CountOf(Citizen citizen, int item) =>
        citizen.Belongings.BackpackInfo!.BackCellList.Sum(cell => cell.ItemInfo?.Item is { } own && own.PropId == item ? own.Quantity : 0);

    /// From one bag of his to another: the cells that have changed, first that of the second. Weapons stay in his bag.
    internal (BackpackCellProto To, BackpackCellProto From) Move(BackpackProto from, BackpackProto to, ItemSlotInfo slot)
    {
        if (from.BackCellList.Find(one => one.CellIndex == slot.CellIndex) is not { ItemInfo: { Item: { } item } info } cell || slot.ItemNum < 1 || item.Quantity < slot.ItemNum)
            throw new RefusedException("It isn't there.", Refusal.TooFewThings);
        var goal = LiesAlone(item.PropId) ? null : Find(to, item.PropId);
        if (goal == null)
        {
            if (!FreeCells(to).TryDequeue(out var free))
                throw new RefusedException("There is no room.", Refusal.BagFull);
            goal = to.BackCellList.Find(one => one.CellIndex == free);
            if (goal == null)
                to.BackCellList.Add(goal = new BackpackCellProto { CellIndex = free });
            if (item.Quantity == slot.ItemNum)
            {
                (goal.ItemInfo, cell.ItemInfo) = (info, null);
                return (goal, cell);
            }
            goal.ItemInfo = new ItemProto { Item = new NormalItemProto { PropId = item.PropId } };
        }
        goal.ItemInfo!.Item!.Quantity += slot.ItemNum;
        if ((item.Quantity -= slot.ItemNum) == 0)
            cell.ItemInfo = null;
        return (goal, cell);
    }

    /// What is in a cell now.
    internal void Tell(Citizen citizen, BackpackCellProto cell, UserDataProto news)
    {
        news.BackpackInfo ??= new BackpackProto();
        news.BackpackInfo!.BackCellList.Add(cell);
        Describe(citizen.Belongings.BackpackInfo!, news.BackpackInfo);
    }

    /// Of his whole bag.
    internal void Describe(Citizen citizen) => Describe(citizen.Belongings.BackpackInfo!, citizen.Belongings.BackpackInfo!);

    /// What clients take over from each piece of news: how much there is room for, and how heavy all of it is.
    void Describe(BackpackProto bag, BackpackProto news)
    {
        news.MaxSize = bag.MaxSize;
        news.CurrentSize = news.ShowCurrentSize = bag.BackCellList.Sum(cell => cell.ItemInfo?.Item is not { } item ? 0
            : item.Quantity * (Server.Tables.ItemBaseAttribute.GetValueOrDefault(item.PropId)?.GetValueOrDefault(Weight) ?? 0));
    }

    static bool IsMoney(Cost cost) => cost.costType == ConfigEnum.AnythingFlowType.Money;

    /// To those of its kind, or into a cell of its own.
    BackpackCellProto Put(BackpackProto bag, Queue<int> free, MailItem item)
    {
        var isAlone = LiesAlone((int)item.Id);
        var cell = isAlone ? null : Find(bag, (int)item.Id);
        if (cell == null)
        {
            var index = free.Dequeue();
            cell = bag.BackCellList.FirstOrDefault(cell => cell.CellIndex == index);
            if (cell == null)
                bag.BackCellList.Add(cell = new BackpackCellProto { CellIndex = index });
            // A weapon is one of its own, and never lies in a heap.
            if (Server.Features.Get<Weapons>().MakeOfItem((int)item.Id) is { } weapon)
            {
                cell.ItemInfo = weapon;
                return cell;
            }
            cell.ItemInfo = new ItemProto { Item = new NormalItemProto { PropId = (int)item.Id } };
        }
        cell.ItemInfo!.Item!.Quantity += isAlone ? 1 : (int)item.Num;
        return cell;
    }

    static BackpackCellProto? Find(BackpackProto bag, int item) =>
        bag.BackCellList.FirstOrDefault(cell => cell.ItemInfo?.Item?.PropId == item);

    bool LiesAlone(int item) => Server.Features.Get<Weapons>().IsWeapon(item) || Server.Features.Get<Appraisals>().IsFind(item);

    static Queue<int> FreeCells(BackpackProto bag) =>
        new(Enumerable.Range(0, bag.MaxSize).Except(bag.BackCellList.Where(static cell => cell.ItemInfo != null)
            .Select(static cell => cell.CellIndex)));

    /// With a few tools, if this city has them. Whoever has belongings but no gifts on record comes from before gifts were recorded, when
    /// everybody already had these tools.
    void Greet(Citizen citizen, bool isNew)
    {
        var tools = new PBList<MailItem> { new MailItem { Id = ItemNumbers.RepairTool, Num = Repairs.Welcome } };
        if (Server.Tables.Item.ContainsKey(ItemNumbers.RepairTool))
            Server.Features.Get<Gifts>().Give(citizen, ItemNumbers.RepairTool, () =>
            {
                if (!isNew && !Server.Features.Get<Gifts>().HasHadAny(citizen))
                    return true;
                if (!HasRoom(citizen, tools))
                    return false;
                Add(citizen, tools, new UserDataProto());
                Save(citizen);
                return true;
            });
    }

    static UserDataProto First()
    {
        const int firstWheel = 1;
        return new UserDataProto
        {
            WalletInfo = new WalletProto { MoneyList = { new MoneyProto { MoneyType = (int)MoneyType.Cash, Quantity = 500 * Hundredths } } },
            BackpackInfo = new BackpackProto { MaxSize = 40 },
            CommonWheel = new CommonWheelCompProto { WheelList = { new CommonWheelProto { WheelCfgId = firstWheel } } },
        };
    }
}
