/*
 * Builds up what a client knows of its player's belongings from the server's messages and turns it
 * into text that a test can compare. Each public Hear overload takes one kind of message: money,
 * bag and trunk are merged entry by entry, while the other kinds are kept as finished lines that a
 * later message replaces. Describe joins both into one dictionary with sorted keys, so that two
 * states can be compared line by line.
 */
using Veyra.Protocol;

namespace ServerTests;

/// <summary>The possessions that a client knows of. Like the game, it keeps whatever a message doesn't mention.</summary>
sealed class Possessions
{
    readonly SortedDictionary<int, long> money = [];
    /// <summary>
    /// Keyed by cell number and sorted, so a search finds the lowest matching cell.
    /// </summary>
    readonly SortedDictionary<int, ItemProto> bag = [], trunk = [];
    readonly SortedDictionary<string, string> others = [];

    /// <summary>Returns the bag's cell with this item, or -1.</summary>
    public int CellOf(int item) => bag.Where(cell => cell.Value.Item?.PropId == item || cell.Value.Weapon?.WeaponId == item)
        .Select(static cell => cell.Key).DefaultIfEmpty(-1).First();

    public int TrunkCellOf(int item) =>
        trunk.Where(cell => cell.Value.Item?.PropId == item).Select(static cell => cell.Key).DefaultIfEmpty(-1).First();

    /// <summary>
    /// Applies only the sections that the message carries; a missing one leaves the earlier state
    /// alone. Clothes, looks, homes and vehicles replace their whole line, sorted to hide the order
    /// in which they were sent.
    /// </summary>
    public void Hear(UserDataProto told)
    {
        foreach (var purse in told.WalletInfo?.MoneyList ?? [])
            money[purse.MoneyType] = purse.Quantity;
        Hear(bag, told.BackpackInfo);
        Hear(trunk, told.TrunkBackpackInfo?.Backpack);
        if (told.ClothingBackpackInfo is { } clothes)
            others["clothes"] = string.Join(' ', clothes.OwnedClothingItems.Order());
        if (told.SalonStoreUnlockedInfo is { } looks)
            others["looks"] = string.Join(' ', looks.UnlockedItems.Order());
        if (told.ResidenceInfo is { } homes)
            others["homes"] = string.Join(' ', homes.HouseList.Select(static home => home.HouseId).Order());
        if (told.VehicleInfo is { } vehicles)
            others["vehicles"] = string.Join(", ", vehicles.VehicleList.OrderBy(static one => one.UniqueId).Select(Describe));
    }

    public void Hear(EquipmentCompProto hands)
    {
        others["belt"] = string.Join(", ", hands.WeaponList.Select(static place => Describe(place.Weapon!)));
        others["hands"] = string.Join(", ", hands.HandholdList.Where(static place => place.ItemInfo != null)
            .Select(static place => $"{place.ItemInfo!.PropId} x {place.ItemInfo.Quantity}"));
    }

    public void Hear(VehicleHouseInfoRsp garages) => others["garages"] = string.Join(", ", garages.Hourses
        .OrderBy(static garage => garage.HourseId)
        .Select(static garage => $"{garage.HourseId}: {string.Join(' ', garage.Spots.Select(static spot => spot.VehicleUnique))}"));

    /// <summary>Takes over the shelves' items, which the server sends only to a player at home.</summary>
    public void Hear(GetAllPlaceRes? shelves)
    {
        // Removed first, so that a null answer also clears what an earlier one showed.
        others.Remove("shelves");
        if (shelves != null)
            others["shelves"] = string.Join(", ", shelves.ItemList.Select(static find => $"{find.ItemId} in {find.HouseId}").Order());
    }

    /// <summary>Returns a line for each kind of possession.</summary>
    public SortedDictionary<string, string> Describe()
    {
        // An empty line is dropped here, so an empty clothes list looks the same as one never
        // heard of. Bag, trunk and money get a line even with nothing in it.
        return new(others.Where(static line => line.Value != "").ToDictionary(), StringComparer.Ordinal)
        {
            ["bag"] = Describe(bag), ["trunk"] = Describe(trunk),
            ["money"] = string.Join(' ', money.Select(static purse => $"{purse.Key}: {purse.Value}")),
        };
    }

    static void Hear(SortedDictionary<int, ItemProto> cells, BackpackProto? told)
    {
        // A full message replaces the container; any other changes only the cells it names, and
        // one without an item empties its cell. With cells 1 and 2 filled, a partial message that
        // names an empty cell 2 leaves cell 1.
        if (told?.IsFull == true)
            cells.Clear();
        foreach (var cell in told?.BackCellList ?? [])
            if (cell.ItemInfo is { } item)
                cells[cell.CellIndex] = item;
            else
                cells.Remove(cell.CellIndex);
    }

    /// <summary>
    /// A weapon takes precedence; a cell without one must hold an item.
    /// </summary>
    static string Describe(SortedDictionary<int, ItemProto> cells) => string.Join(", ", cells.Select(static cell =>
        $"{cell.Key}: {(cell.Value.Weapon is { } weapon ? Describe(weapon) : Describe(cell.Value.Item!))}"));

    static string Describe(NormalItemProto item) => $"{item.PropId} x {item.Quantity}{Describe(item.Attributes)}";

    static string Describe(WeaponProto weapon) => weapon.WeaponId + Describe(weapon.Attributes)
        + string.Concat((weapon.WeaponGunData?.AppendixList ?? []).Select(static part => $" +{part.AppendixId}"));

    /// <summary>
    /// Each colour becomes six hex digits, so 255, 0, 16 reads FF0010.
    /// </summary>
    static string Describe(PersonalVehicleInfo vehicle) => $"{vehicle.UniqueId}: {vehicle.BaseInfo!.VehicleBaseId}"
        + string.Concat(vehicle.BaseInfo.ColorList.Select(static color => $" {color.X:X2}{color.Y:X2}{color.Z:X2}"))
        + string.Concat(vehicle.BaseInfo.AppendixList.Select(static part => $" +{part}"))
        + Describe(vehicle.Attributes) + (vehicle.IsDead ? " wrecked" : "");

    /// <summary>
    /// Invariant formatting keeps the numbers' text the same under every culture setting.
    /// </summary>
    static string Describe(PBList<AttributeProto> attributes) => attributes.Count == 0 ? ""
        : $" ({string.Join(' ', attributes.Select(static one => FormattableString.Invariant($"{one.Key}={one.CurrentValue}")))})";
}
