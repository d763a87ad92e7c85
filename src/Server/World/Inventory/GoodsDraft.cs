using Veyra.Config;
using MoneyType = Veyra.Config.ConfigEnum.MoneyType;

namespace Veyra.Server.World;

/// <summary>
/// The goods of a player while a change is being prepared. Methods throw a RefusedException if something is impossible; Ledger then drops
/// the draft, and nothing has changed.
/// </summary>
sealed class GoodsDraft(Ledger ledger, Goods goods)
{
    readonly HashSet<int> known = [];

    internal Goods Now { get; set; } = goods;

    /// <summary>Cells of the bag whose new content the client already knows.</summary>
    internal IReadOnlySet<int> Known => known;

    /// <summary>Adds money, in hundredths.</summary>
    internal void Earn(MoneyType kind, long sum) => Now = Now with { Money = Now.Money.SetItem(kind, Now.MoneyOf(kind) + sum) };

    /// <summary>Takes money, in hundredths. Throws if there is too little. A negative price is paid out.</summary>
    internal void Spend(MoneyType kind, long sum)
    {
        if (Now.MoneyOf(kind) < sum)
            throw new RefusedException("He has too little money.", Refusal.TooLittleMoney);
        Earn(kind, -sum);
    }

    /// <summary>Takes the money first, and then the items that the costs name.</summary>
    internal void Pay(params IReadOnlyCollection<Cost> costs)
    {
        foreach (var (kind, sum) in Goods.PricesOf(costs))
            Spend(kind, sum);
        foreach (var kind in costs.Where(static cost => !Goods.IsMoney(cost)).GroupBy(static cost => cost.cfgId))
            Take(kind.Key, kind.Sum(static cost => cost.count));
    }

    /// <summary>Gives back the money of a payment, but not the items that were handed over with it.</summary>
    internal void Refund(IEnumerable<Cost> costs)
    {
        foreach (var (kind, sum) in Goods.PricesOf(costs))
            Earn(kind, sum);
    }

    /// <summary>
    /// Throws if the bag has too little room. Call it before a payment: cells that the payment would free don't count, and the player
    /// should read about the full bag first.
    /// </summary>
    internal void CheckRoom(params IEnumerable<Heap> things)
    {
        if (!ledger.HasRoom(Now, things))
            throw new RefusedException("The bag is full.", Refusal.BagFull);
    }

    /// <summary>Adds an item as shops sell it. Depending on its number that is money, weapons or other things.</summary>
    internal void Add(int item, int count = 1)
    {
        if (item == ItemNumbers.Cash)
            Earn(MoneyType.Cash, (long)count * Ledger.Hundredths);
        else if (ledger.MakeWeapon(item) is { } weapon)
            for (var i = 0; i < count; i++)
                Add(weapon);
        else if (ledger.LiesAlone(item))
            for (var i = 0; i < count; i++)
                Add(new Heap(item));
        else
            Add(new Heap(item, count));
    }

    internal void Add(OwnedWeapon weapon) => Now = Now with { Bag = Now.Bag.With(new Cell(Now.Bag.FindFree(), Weapon: weapon)) };

    /// <summary>Adds things. Those with traits get a cell of their own.</summary>
    internal void Add(Heap things)
    {
        var isAlone = things.Traits.Length > 0 || ledger.LiesAlone(things.Item);
        Now = Now with { Bag = Now.Bag.Add(things, isAlone) };
    }

    internal void Take(int item, int count = 1)
    {
        if (Now.Bag.FindItem(item) is not { } cell)
            throw new RefusedException("He lacks something.", Refusal.TooFewThings);
        TakeFrom(cell.Number, count);
    }

    internal Heap TakeFrom(int cell, int count = 1)
    {
        Now = Now with { Bag = Now.Bag.Take(cell, count, out var taken) };
        return taken;
    }

    /// <summary>Replaces a cell of the bag.</summary>
    internal void Put(Cell cell) => Now = Now with { Bag = Now.Bag.With(cell) };

    /// <summary>Stores the state of a weapon that the client has already followed by itself, so that it isn't told again.</summary>
    internal void Note(int cell, OwnedWeapon weapon)
    {
        known.Add(cell);
        Put(new Cell(cell, Weapon: weapon));
    }

    /// <summary>Replaces a vehicle with the result of <paramref name="change"/>. Does nothing if the player no longer owns it.</summary>
    internal void Change(uint vehicle, Func<OwnedVehicle, OwnedVehicle> change)
    {
        if (Now.FindVehicle(vehicle) is { } own)
            Now = Now with { Vehicles = Now.Vehicles.Replace(own, change(own)) };
    }

    internal void Change(OwnedHome home) => Now = Now with { Homes = Now.Homes.Replace(Now.HomeIn(home.House)!, home) };
}
