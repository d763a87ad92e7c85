using System.Collections.Immutable;
using Veyra.Config;
using Veyra.Protocol;
using Veyra.Server.Accounts;
using Action = System.Action;
using MoneyType = Veyra.Config.ConfigEnum.MoneyType;

namespace Veyra.Server.World;

/// <summary>
/// Loads the goods of players, and is the only place that changes them. Each change is stored completely or not at all, together with other
/// records that depend on it.
/// </summary>
sealed class Ledger : Feature
{
    /// <summary>Money is counted in hundredths of a yuan.</summary>
    internal const int Hundredths = 100;

    /// <summary>Money of a new role, in hundredths of a yuan.</summary>
    const int FirstMoney = 500 * Hundredths;

    const int Price = ConfigConst.GameplayFlag.GAS_ATTRIBUTE_ITEM_BASE_PRICE;

    readonly Shelf<Goods> shelf;

    /// <summary>
    /// Goods that have been loaded, by role. Weak references, so that the goods of a role are freed once nobody uses them.
    /// </summary>
    readonly Dictionary<ulong, WeakReference<Estate>> estates = [];

    /// <summary>Number of entries in <see cref="estates"/> at which those whose goods were freed are removed.</summary>
    int mostEstates = 100;

    public Ledger(GameServer server) : base(server)
    {
        Messages = new(server);
        shelf = new(server.Database, "belongings");
    }

    internal GoodsMessages Messages { get; }

    /// <summary>Loads the player's goods. A new role gets some money, and a few repair tools if the city has them.</summary>
    internal override void Enter(Citizen citizen)
    {
        var known = Open(citizen.Role.Id);
        citizen.Estate = known ?? Found(citizen.Role);
        Greet(citizen, isNew: known == null);
    }

    /// <summary>
    /// Returns the goods of a role, also while its player is offline. Null if the role has never entered a scene, or its record is damaged.
    /// </summary>
    internal Goods? Find(ulong role) => Open(role, isForOthers: true)?.Goods;

    /// <summary>Returns all that a client must know of its player's belongings when it enters a scene.</summary>
    internal UserDataProto Describe(Citizen citizen)
    {
        var all = Messages.Write(citizen.Goods);
        var affairs = citizen.Affairs;
        (all.CommonWheel, all.ContactInfo, all.WorldQuestInfo) = (affairs.CommonWheel, affairs.ContactInfo, affairs.WorldQuestInfo);
        return all;
    }

    /// <summary>
    /// Sends the player's wardrobe again. Used when a client buys something that the player already owns, since the first answer got lost.
    /// </summary>
    internal static void TellWardrobe(Citizen citizen) =>
        citizen.Session.Push(SceneCmd.UpdateUserData, GoodsMessages.WriteWardrobe(citizen.Goods));

    /// <summary>Changes what a player owns, and tells the client.</summary>
    /// <param name="citizen">The player.</param>
    /// <param name="change">Changes the draft, and nothing else. If it throws, nothing has changed.</param>
    /// <param name="keep">Stores other records in the same transaction. It must not throw.</param>
    internal void Change(Citizen citizen, Action<GoodsDraft> change, Action? keep = null)
    {
        var before = citizen.Goods;
        var draft = Store(citizen.Role.Id, citizen.Estate, change, keep);
        Server.Features.Get<Hands>().Follow(citizen);
        if (Messages.WriteChanges(before, draft.Now, draft.Known) is { } news)
            citizen.Session.Push(SceneCmd.UpdateUserData, news);
        Server.Features.Get<Weapons>().Arm(citizen);
    }

    /// <summary>Changes the goods of a role whose player may be offline. Clients aren't told: that is up to the caller.</summary>
    internal void Change(ulong role, Action<GoodsDraft> change, Action? keep = null) =>
        Store(role, Open(role) ?? throw new RefusedException($"The goods of role {role} can't be found."), change, keep);

    /// <summary>Changes the goods of a role whose player may be offline, and tells the client if there is one.</summary>
    internal void ChangeFor(ulong role, Action<GoodsDraft> change, Action? keep = null)
    {
        if (Universe.Citizens.FirstOrDefault(citizen => citizen.Role.Id == role && !citizen.IsAway) is { } here)
            Change(here, change, keep);
        else
            Change(role, change, keep);
    }

    /// <summary>Gives all things and returns true; gives nothing and returns false if the bag has too little room.</summary>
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

    /// <summary>Pays a player, in hundredths of a yuan, and counts the pay towards the level.</summary>
    internal void Earn(Citizen citizen, long money)
    {
        if (money <= 0)
            return;
        Change(citizen, goods => goods.Earn(MoneyType.Cash, money));
        Server.Features.Get<Levels>().CountPay(citizen, money);
    }

    /// <summary>
    /// Tells whether the bag has room for all of these things. Weapons and finds need a cell each; other things share one with their kind,
    /// up to the largest possible count.
    /// </summary>
    internal bool HasRoom(Goods goods, params IEnumerable<Heap> things)
    {
        var needed = 0L;
        foreach (var kind in things.Where(static thing => thing.Item != ItemNumbers.Cash).GroupBy(static thing => thing.Item))
        {
            var (count, own) = (kind.Sum(static thing => (long)thing.Count), goods.Bag.FindItem(kind.Key)?.Heap);
            if (LiesAlone(kind.Key))
                needed += count;
            else if (count + (own?.Count ?? 0) > int.MaxValue)
                return false;
            else if (own == null)
                needed++;
        }
        return needed <= goods.Bag.Room;
    }

    internal bool LiesAlone(int item) => Server.Features.Get<Weapons>().IsWeapon(item) || Server.Features.Get<Appraisals>().IsFind(item);

    /// <summary>Returns a new weapon, or null if the item isn't a weapon.</summary>
    internal OwnedWeapon? MakeWeapon(int item) => Server.Features.Get<Weapons>().MakeOfItem(item);

    /// <summary>
    /// Returns the price for which a shop buys one of these things, in hundredths of a yuan: the appraised price if it is known, else that
    /// of the table.
    /// </summary>
    internal long Worth(Heap thing) => Hundredths * (long)(thing.Find(Price)
        ?? Server.Tables.ItemBaseAttribute.GetValueOrDefault(thing.Item)?.GetValueOrDefault(Price) ?? 0);

    GoodsDraft Store(ulong role, Estate estate, Action<GoodsDraft> change, Action? keep) => Server.Database.SavedThings.Together(() =>
    {
        var before = estate.Goods;
        var draft = new GoodsDraft(this, before);
        change(draft);
        if (draft.Now != before)
            shelf.Put(role, estate.Goods = draft.Now);
        keep?.Invoke();
        return draft;
    });

    Estate? Open(ulong role, bool isForOthers = false) => Server.Database.SavedThings.Together(() =>
    {
        if (estates.TryGetValue(role, out var known) && known.TryGetTarget(out var estate))
            return estate;
        if ((isForOthers ? shelf.Peek(role) : shelf.Find(role)) is not { } goods)
            return null;
        // Roles from before shops sold clothes own what they wear.
        if (goods.Clothes.IsDefault)
            shelf.Put(role, goods = goods with
                { Clothes = Server.Roles.Find(role) is { } who ? Server.Features.Get<Clothes>().ItemsOf(who) : [] });
        return Add(role, goods);
    });

    /// <summary>Creates the goods of a new role, which include the clothes that it wears.</summary>
    Estate Found(Role role) => Server.Database.SavedThings.Together(() =>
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
    /// Gives a few repair tools, once. Roles without any recorded gift are older than these records, and were given the tools back then.
    /// </summary>
    void Greet(Citizen citizen, bool isNew)
    {
        if (!Server.Tables.Item.ContainsKey(ItemNumbers.RepairTool))
            return;
        var gifts = Server.Features.Get<Gifts>();
        gifts.Give(citizen, ItemNumbers.RepairTool, () =>
        {
            if (!isNew && !gifts.HasHadAny(citizen))
                return true;
            var tools = new Heap(ItemNumbers.RepairTool, Repairs.Welcome);
            if (!HasRoom(citizen.Goods, tools))
                return false;
            Change(citizen.Role.Id, goods => goods.Add(tools));
            return true;
        });
    }
}
