using Veyra.Config;
using Veyra.Protocol;
using Veyra.Server.Accounts;

namespace Veyra.Server.World;

/// Money, bags and wheels, as the client knows them.
sealed class Belongings(GameServer server) : Feature(server)
{
    /// The item that stands for money. What lies in the wallet is counted in hundredths.
    internal const uint Cash = 10000;

    const int CashInWallet = 1, Hundredths = 100;

    /// The attribute of items, in kilograms.
    const int Weight = ConfigConst.GameplayFlag.GAS_ATTRIBUTE_ITEM_BASE_WEIGHT;

    readonly Shelf<UserDataProto> shelf = new(server.Database, "belongings");

    internal override void Enter(Citizen citizen)
    {
        citizen.Belongings = shelf.Find(citizen.Role.Id) ?? First();
        if (citizen.Scene is City)
            FillUp(citizen.Belongings.BackpackInfo!);
        if (citizen.Belongings.ClothingBackpackInfo != null)
            return;
        // In what he arrived, that is his own.
        citizen.Belongings.ClothingBackpackInfo = Server.Features.Get<Clothes>().ItemsOf(citizen.Role);
        Save(citizen);
    }

    /// Null before he has ever been in a scene.
    internal UserDataProto? Find(ulong role) => shelf.Find(role);

    /// Whoever changes them stores them.
    internal void Save(Citizen citizen) => shelf.Put(citizen.Role.Id, citizen.Belongings);

    /// All of it, or nothing when the bag has too little room. He hears of it.
    internal bool Give(Citizen citizen, PBList<MailItem> gift)
    {
        var bag = citizen.Belongings.BackpackInfo!;
        var free = FreeCells(bag);
        if (gift.Count(item => item.Id != Cash && Find(bag, (int)item.Id) == null) > free.Count)
            return false;
        var news = new UserDataProto { BackpackInfo = new BackpackProto() };
        foreach (var item in gift)
            if (item.Id == Cash)
            {
                citizen.Belongings.WalletInfo!.MoneyList.First(static money => money.MoneyType == CashInWallet)
                    .Quantity += item.Num * Hundredths;
                news.WalletInfo = citizen.Belongings.WalletInfo;
            }
            else
                news.BackpackInfo.BackCellList.Add(Put(bag, free, item));
        Describe(bag, news.BackpackInfo);
        Save(citizen);
        citizen.Session.Push(SceneCmd.UpdateUserData, news);
        Server.Features.Get<Weapons>().Arm(citizen);
        return true;
    }

    /// All of it, or he is refused and keeps everything. The news tell what he has left; who asks for it saves that.
    internal void Pay(Citizen citizen, Cost[] costs, UserDataProto news)
    {
        var cash = citizen.Belongings.WalletInfo!.MoneyList.First(static money => money.MoneyType == CashInWallet);
        var bag = citizen.Belongings.BackpackInfo!;
        var price = costs.Where(IsMoney).Sum(static cost => cost.coinCount);
        var things = costs.Where(static cost => !IsMoney(cost)).Select(cost =>
            (Cell: Find(bag, cost.cfgId), cost.count)).ToArray();
        if (cash.Quantity < price)
            throw new RefusedException("He has too little money.", Refusal.TooLittleMoney);
        if (things.Any(static thing => thing.Cell == null || thing.Cell.ItemInfo!.Item!.Quantity < thing.count))
            throw new RefusedException("He lacks something to hand over.", Refusal.TooFewThings);
        cash.Quantity -= price;
        if (price > 0)
            news.WalletInfo = citizen.Belongings.WalletInfo;
        foreach (var cost in costs.Where(static cost => !IsMoney(cost)))
            Take(citizen, cost.cfgId, cost.count, news);
    }

    internal static bool CanPay(Citizen citizen, Cost[] costs)
    {
        var bag = citizen.Belongings.BackpackInfo!;
        return CashIn(citizen.Belongings).Quantity >= costs.Where(IsMoney).Sum(static cost => cost.coinCount)
            && Array.TrueForAll(costs, cost => IsMoney(cost) || Find(bag, cost.cfgId)?.ItemInfo!.Item!.Quantity >= cost.count);
    }

    /// Money only: things that were paid are gone.
    internal static void Refund(UserDataProto belongings, Cost[] costs) =>
        CashIn(belongings).Quantity += costs.Where(IsMoney).Sum(static cost => cost.coinCount);

    /// To those of its kind, into its old cell if that is free, or into another. What finds no room is listed.
    internal void PutBack(BackpackProto bag, ItemProto item, int cell, PBList<MailItem> noRoom)
    {
        if (item.Item is { } heap && Find(bag, heap.PropId)?.ItemInfo?.Item is { } known)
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
        news.BackpackInfo ??= new BackpackProto();
        news.BackpackInfo!.BackCellList.Add(cell);
        Describe(bag, news.BackpackInfo);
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

    static MoneyProto CashIn(UserDataProto belongings) =>
        belongings.WalletInfo!.MoneyList.Find(static money => money.MoneyType == CashInWallet)!;

    static bool IsMoney(Cost cost) => cost.costType == ConfigEnum.AnythingFlowType.Money;

    /// To those of its kind, or into a cell of its own.
    BackpackCellProto Put(BackpackProto bag, Queue<int> free, MailItem item)
    {
        var cell = Find(bag, (int)item.Id);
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
        cell.ItemInfo!.Item!.Quantity += (int)item.Num;
        return cell;
    }

    static BackpackCellProto? Find(BackpackProto bag, int item) =>
        bag.BackCellList.FirstOrDefault(cell => cell.ItemInfo?.Item?.PropId == item);

    static Queue<int> FreeCells(BackpackProto bag) =>
        new(Enumerable.Range(0, bag.MaxSize).Except(bag.BackCellList.Where(static cell => cell.ItemInfo != null)
            .Select(static cell => cell.CellIndex)));

    /// With what he needs and nobody sells yet, if this city has it.
    void FillUp(BackpackProto bag)
    {
        if (!Server.Tables.Item.ContainsKey(Repairs.Tool))
            return;
        var missing = Repairs.Welcome - (Find(bag, Repairs.Tool)?.ItemInfo!.Item!.Quantity ?? 0);
        if (missing > 0 && FreeCells(bag) is { Count: > 0 } free)
            Put(bag, free, new MailItem { Id = Repairs.Tool, Num = (uint)missing });
    }

    static UserDataProto First()
    {
        const int firstWheel = 1;
        return new UserDataProto
        {
            WalletInfo = new WalletProto { MoneyList = { new MoneyProto { MoneyType = CashInWallet, Quantity = 500 * Hundredths } } },
            BackpackInfo = new BackpackProto { MaxSize = 40 },
            CommonWheel = new CommonWheelCompProto { WheelList = { new CommonWheelProto { WheelCfgId = firstWheel } } },
        };
    }
}
