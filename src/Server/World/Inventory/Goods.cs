using System.Collections.Immutable;
using MoneyType = Veyra.Config.ConfigEnum.MoneyType;

namespace Veyra.Server.World;

/// <summary>
/// All that a player owns. Immutable: Ledger replaces it as a whole, and the new one shares all parts that haven't changed.
/// </summary>
/// <param name="Money">Hundredths of each kind of money.</param>
/// <param name="Trunk">Content of the trunk. All vehicles of the player share one, so that nothing is lost when one is sold.</param>
/// <param name="Clothes">Rows of the table Item.</param>
/// <param name="Looks">Rows of the table Item that were bought at hairdressers.</param>
sealed record Goods(ImmutableSortedDictionary<MoneyType, long> Money, Bag Bag, Bag Trunk, ImmutableArray<int> Clothes,
    ImmutableArray<int> Looks, ImmutableArray<OwnedVehicle> Vehicles, ImmutableArray<OwnedHome> Homes)
{
    /// <summary>Number of cells in a player's bag.</summary>
    internal const int BagSize = 40;

    /// <summary>Number of cells in a player's trunk.</summary>
    internal const int TrunkSize = 20;

    internal long Cash => MoneyOf(MoneyType.Cash);

    internal long MoneyOf(MoneyType kind) => Money.GetValueOrDefault(kind);

    internal bool CanPay(IReadOnlyCollection<Config.Cost> costs) => PricesOf(costs).All(price => MoneyOf(price.Kind) >= price.Sum)
        && costs.All(cost => IsMoney(cost) || Bag.FindItem(cost.cfgId)?.Heap!.Count >= cost.count);

    internal OwnedHome? HomeIn(int house) => Homes.FirstOrDefault(home => home.House == house);

    internal OwnedVehicle? FindVehicle(uint number) => Vehicles.FirstOrDefault(vehicle => vehicle.Number == number);

    internal static bool IsMoney(Config.Cost cost) => cost.costType == Config.ConfigEnum.AnythingFlowType.Money;

    /// <summary>Returns the sum of the costs in each kind of money, in hundredths.</summary>
    internal static IEnumerable<(MoneyType Kind, long Sum)> PricesOf(IEnumerable<Config.Cost> costs) =>
        costs.Where(IsMoney).GroupBy(static cost => cost.cfgId == 0 ? MoneyType.Cash : (MoneyType)cost.cfgId)
            .Select(static kind => (kind.Key, kind.Sum(static cost => cost.coinCount)));
}
