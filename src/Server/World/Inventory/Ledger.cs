using System.Collections.Immutable;
using Veyra.Config;
using Veyra.Protocol;
using Veyra.Server.Accounts;
using Action = System.Action;
using MoneyType = Veyra.Config.ConfigEnum.MoneyType;

namespace Veyra.Server.World;

/// <summary>
/// What players own, and the one way to change it. A change happens as a whole, together with whatever else must be written with it, or
/// not at all.
/// </summary>
sealed class Ledger : Feature
{
    /// <summary>What lies in the wallet is counted in hundredths.</summary>
    internal const int Hundredths = 100;

    const int FirstMoney = 500 * Hundredths;

    const int Price = ConfigConst.GameplayFlag.GAS_ATTRIBUTE_ITEM_BASE_PRICE;

    readonly Shelf<Goods> shelf;

    /// <summary>Those that somebody has in hand, and some that nobody has any more.</summary>
    readonly Dictionary<ulong, WeakReference<Estate>> estates = [];
    int mostEstates = 100;

    public Ledger(GameServer server) : base(server)
    {
        Messages = new(server);
        shelf = new(server.Database, "belongings");
    }

    internal GoodsMessages Messages { get; }

    /// <summary>Welcomes a new role with some money, and with a few tools if this city has them.</summary>
    internal override void Enter(Citizen citizen)
    {
        var known = Open(citizen.Role.Id);
        citizen.Estate = known ?? Found(citizen.Role);
        Greet(citizen, isNew: known == null);
    }

    /// <summary>Returns what a role owns, also while its player is away. Null if it has never been in a scene.</summary>
    internal Goods? Find(ulong role) => Open(role)?.Goods;

    /// <summary>Returns all that a player's game must know when he enters a scene.</summary>
    internal UserDataProto Describe(Citizen citizen)
    {
        var all = Messages.Write(citizen.Goods);
        var affairs = citizen.Affairs;
        (all.CommonWheel, all.ContactInfo, all.WorldQuestInfo) = (affairs.CommonWheel, affairs.ContactInfo, affairs.WorldQuestInfo);
        return all;
    }

    /// <summary>Tells a player again what he can wear: he asked for something that he has already, since an answer got lost.</summary>
    internal static void TellWardrobe(Citizen citizen) =>
        citizen.Session.Push(SceneCmd.UpdateUserData, GoodsMessages.WriteWardrobe(citizen.Goods));

    /// <summary>Changes what a player owns, and tells him.</summary>
    /// <param name="citizen">The player.</param>
    /// <param name="change">Changes the draft, and nothing else. If it throws, nothing has happened.</param>
    /// <param name="keep">Stores what must be written together with it. It must not throw.</param>
    internal void Change(Citizen citizen, Action<GoodsDraft> change, Action? keep = null)
    {
        var before = citizen.Goods;
        var draft = Store(citizen.Role.Id, citizen.Estate, change, keep);
        Server.Features.Get<Hands>().Follow(citizen);
        if (Messages.WriteChanges(before, draft.Now, draft.Known) is { } news)
            citizen.Session.Push(SceneCmd.UpdateUserData, news);
        Server.Features.Get<Weapons>().Arm(citizen);
    }

    /// <summary>Changes what a role owns whose player may be away. If he isn't, the caller tells him what he must know.</summary>
    internal void Change(ulong role, Action<GoodsDraft> change, Action? keep = null) =>
        Store(role, Open(role) ?? throw new RefusedException($"Role {role} owns nothing."), change, keep);

    /// <summary>Gives all of it and returns true, or nothing if the bag has too little room.</summary>
    internal bool Give(Citizen citizen, IEnumerable<MailItem> gift)
    {
        var things = gift.Where(static thing => thing.Num > 0)
            .Select(static thing => new Heap((int)thing.Id, (int)Math.Min(thing.Num, int.MaxValue))).ToArray();
        if (!HasRoom(citizen.Goods, things))
            return false;
        Change(citizen, goods =>
        {
            foreach (var thing in things)
                goods.Add(thing.Item, thing.Count);
        });
        return true;
    }

    /// <summary>Pays a player for what he has done, in hundredths.</summary>
    internal void Earn(Citizen citizen, long money)
    {
        if (money <= 0)
            return;
        Change(citizen, goods => goods.Earn(MoneyType.Cash, money));
        Server.Features.Get<Levels>().CountPay(citizen, money);
    }

    /// <summary>Tells whether a bag has room for all of these. Weapons and finds need a cell each, others lie with their kind.</summary>
    internal bool HasRoom(Goods goods, params IEnumerable<Heap> things)
    {
        var needed = 0L;
        foreach (var kind in things.Where(static thing => thing.Item != ItemNumbers.Cash).GroupBy(static thing => thing.Item))
            needed += LiesAlone(kind.Key) ? kind.Sum(static thing => (long)thing.Count) : goods.Bag.FindItem(kind.Key) == null ? 1 : 0;
        return needed <= goods.Bag.Room;
    }

    internal bool LiesAlone(int item) => Server.Features.Get<Weapons>().IsWeapon(item) || Server.Features.Get<Appraisals>().IsFind(item);

    /// <summary>Returns a new weapon, or null if the item is none.</summary>
    internal OwnedWeapon? MakeWeapon(int item) => Server.Features.Get<Weapons>().MakeOfItem(item);

    /// <summary>Returns what a counter pays for one, in hundredths: the price that an appraisal has shown, or the table's.</summary>
    internal long Worth(Heap thing) => Hundredths * (long)(thing.Find(Price)
        ?? Server.Tables.ItemBaseAttribute.GetValueOrDefault(thing.Item)?.GetValueOrDefault(Price) ?? 0);

    GoodsDraft Store(ulong role, Estate estate, Action<GoodsDraft> change, Action? keep) => Server.Database.Things.Together(() =>
    {
        var before = estate.Goods;
        var draft = new GoodsDraft(this, before);
        change(draft);
        if (draft.Now != before)
            shelf.Put(role, estate.Goods = draft.Now);
        keep?.Invoke();
        return draft;
    });

    Estate? Open(ulong role) => Server.Database.Things.Together(() =>
    {
        if (estates.TryGetValue(role, out var known) && known.TryGetTarget(out var estate))
            return estate;
        if (shelf.Find(role) is not { } goods)
            return null;
        // Roles from before anybody could buy clothes.
        if (goods.Clothes.IsDefault)
            shelf.Put(role, goods = goods with
                { Clothes = Server.Roles.Find(role) is { } who ? Server.Features.Get<Clothes>().ItemsOf(who) : [] });
        return Add(role, goods);
    });

    /// <summary>In what somebody arrives, that is his own.</summary>
    Estate Found(Role role) => Server.Database.Things.Together(() =>
    {
        var first = new Goods(ImmutableSortedDictionary.Create<MoneyType, long>().Add(MoneyType.Cash, FirstMoney), new Bag(Goods.BagSize),
            new Bag(Goods.TrunkSize), Server.Features.Get<Clothes>().ItemsOf(role), [], [], []);
        shelf.Put(role.Id, first);
        return Add(role.Id, first);
    });

    Estate Add(ulong role, Goods goods)
    {
        if (estates.Count >= mostEstates)
        {
            foreach (var (other, known) in estates)
                if (!known.TryGetTarget(out _))
                    estates.Remove(other);
            mostEstates = 100 + 2 * estates.Count;
        }
        var estate = new Estate(goods);
        estates[role] = new(estate);
        return estate;
    }

    /// <summary>
    /// Gives a few tools. Whoever has belongings but no gifts on record comes from before gifts were recorded, when everybody already had
    /// these tools.
    /// </summary>
    void Greet(Citizen citizen, bool isNew)
    {
        var tools = new Heap(ItemNumbers.RepairTool, Repairs.Welcome);
        if (Server.Tables.Item.ContainsKey(ItemNumbers.RepairTool))
            Server.Features.Get<Gifts>().Give(citizen, ItemNumbers.RepairTool, () =>
            {
                if (!isNew && !Server.Features.Get<Gifts>().HasHadAny(citizen))
                    return true;
                if (!HasRoom(citizen.Goods, tools))
                    return false;
                Change(citizen.Role.Id, goods => goods.Add(tools));
                return true;
            });
    }
}
