using System.Collections.Immutable;
using MoneyType = Veyra.Config.ConfigEnum.MoneyType;

namespace Veyra.Server.World;

/// <summary>
/// All that a player owns. It never changes: Ledger exchanges it for another, which shares with it whatever has stayed the same.
/// </summary>
/// <param name="Money">In hundredths.</param>
/// <param name="Trunk">Whichever of his cars he opens, it is all there; so nothing is lost with one that he sells.</param>
/// <param name="Clothes">Rows of the table Item.</param>
/// <param name="Looks">Rows of the table Item that hairdressers sell him for money.</param>
sealed record Goods(ImmutableSortedDictionary<MoneyType, long> Money, Bag Bag, Bag Trunk, ImmutableArray<int> Clothes,
    ImmutableArray<int> Looks, ImmutableArray<OwnedVehicle> Vehicles, ImmutableArray<OwnedHome> Homes)
{
    internal const int BagSize = 40, TrunkSize = 20;

    internal long Cash => MoneyOf(MoneyType.Cash);

    internal long MoneyOf(MoneyType kind) => Money.GetValueOrDefault(kind);

    internal bool CanPay(IReadOnlyCollection<Config.Cost> costs) => PricesOf(costs).All(price => MoneyOf(price.Kind) >= price.Sum)
        && costs.All(cost => IsMoney(cost) || Bag.FindItem(cost.cfgId)?.Heap!.Count >= cost.count);

    internal OwnedHome? HomeIn(int house) => Homes.FirstOrDefault(home => home.House == house);

    internal OwnedVehicle? FindVehicle(uint number) => Vehicles.FirstOrDefault(vehicle => vehicle.Number == number);

    internal static bool IsMoney(Config.Cost cost) => cost.costType == Config.ConfigEnum.AnythingFlowType.Money;

    /// <summary>Returns what costs come to in each kind of money.</summary>
    internal static IEnumerable<(MoneyType Kind, long Sum)> PricesOf(IEnumerable<Config.Cost> costs) =>
        costs.Where(IsMoney).GroupBy(static cost => cost.cfgId == 0 ? MoneyType.Cash : (MoneyType)cost.cfgId)
            .Select(static kind => (kind.Key, kind.Sum(static cost => cost.coinCount)));
}
