/*
 * Turns a player's goods into protocol messages, either complete or as the difference between two
 * states, and reads a carried weapon back into a record. Ledger.Change passes the goods from
 * before and after a change to WriteChanges, and pushes the result unless it is null. GoodsStore
 * puts the complete message on a shelf, so a change to its format also affects stored data.
 * Nothing here modifies the goods; the server is needed just for the weapon feature and the table
 * of item weights.
 */
using Veyra.Config;
using Veyra.Protocol;
using MoneyType = Veyra.Config.ConfigEnum.MoneyType;

namespace Veyra.Server.World;

/// <summary>Converts goods into the messages that clients read.</summary>
sealed class GoodsMessages(GameServer server)
{
    /// <summary>Value of ItemProto.ItemType for a weapon.</summary>
    const int WeaponItem = 1;

    /// <summary>
    /// These are sent first and in this order, even if the goods have no entry for them.
    /// </summary>
    static readonly MoneyType[] purses = [MoneyType.Cash, MoneyType.BankDeposit, MoneyType.Diamond];

    /// <summary>Returns all that a player owns. The client replaces its whole bag and trunk with the content of this message.</summary>
    internal UserDataProto Write(Goods goods) => new()
    {
        WalletInfo = WriteMoney(goods), BackpackInfo = WriteWhole(goods.Bag),
        TrunkBackpackInfo = new VehicleBackpackProto { Backpack = WriteWhole(goods.Trunk) },
        ClothingBackpackInfo = WriteClothes(goods), SalonStoreUnlockedInfo = WriteLooks(goods),
        ResidenceInfo = WriteHomes(goods), VehicleInfo = WriteVehicles(goods),
    };

    /// <summary>Returns the parts that have changed, or null if the client needs to know of none.</summary>
    /// <param name="before">Goods that the client knows.</param>
    /// <param name="now">Current goods.</param>
    /// <param name="known">Cells of the bag whose new content the client already knows.</param>
    internal UserDataProto? WriteChanges(Goods before, Goods now, IReadOnlySet<int> known)
    {
        var news = new UserDataProto();
        if (before.Money != now.Money)
            news.WalletInfo = WriteMoney(now);
        // The bag can differ and still yield no cells, when all changed ones are in known; then no
        // bag message goes out.
        if (before.Bag != now.Bag && ChangesOf(before.Bag, now.Bag, known) is { Count: > 0 } cells)
            news.BackpackInfo = Write(now.Bag, cells, isWhole: false);
        if (before.Trunk != now.Trunk && ChangesOf(before.Trunk, now.Trunk, known: null) is { Count: > 0 } inTrunk)
            news.TrunkBackpackInfo = new VehicleBackpackProto { Backpack = Write(now.Trunk, inTrunk, isWhole: false) };
        // Clothes is an immutable array, so this compares the underlying arrays and not their
        // items: a rebuilt array with equal content is sent again.
        if (before.Clothes != now.Clothes)
            news.ClothingBackpackInfo = WriteClothes(now);
        if (before.Looks != now.Looks)
            news.SalonStoreUnlockedInfo = WriteLooks(now);
        // Homes are compared by house number and order alone, because WriteHomes sends nothing
        // else. A change to the finds in a home therefore sends no message.
        if (!before.Homes.Select(static home => home.House).SequenceEqual(now.Homes.Select(static home => home.House)))
            news.ResidenceInfo = WriteHomes(now);
        if (before.Vehicles != now.Vehicles)
            news.VehicleInfo = WriteVehicles(now);
        // A message in which no part was set has size 0.
        return news.Size() > 0 ? news : null;
    }

    /// <summary>Returns the clothes and looks that a player may wear.</summary>
    internal static UserDataProto WriteWardrobe(Goods goods) =>
        new() { ClothingBackpackInfo = WriteClothes(goods), SalonStoreUnlockedInfo = WriteLooks(goods) };

    internal static ItemProto Write(Heap heap)
    {
        var item = new NormalItemProto { PropId = heap.Item, Quantity = heap.Count };
        foreach (var (key, value) in heap.Traits)
            item.Attributes.Add(Vitals.Attribute(key, value));
        return new ItemProto { Item = item };
    }

    /// <summary>
    /// House and Spot aren't part of this message; GoodsStore keeps them on the shelf of garages.
    /// </summary>
    internal static PersonalVehicleInfo Write(OwnedVehicle vehicle)
    {
        var info = new PersonalVehicleInfo
        {
            UniqueId = vehicle.Number, IsDead = vehicle.IsWreck,
            BaseInfo = new VehicleBaseInfo { VehicleBaseId = vehicle.Kind, ProductId = vehicle.Product, LicenseId = vehicle.Plate },
        };
        // A color packs three bytes, the highest in X: 0x336699 becomes X 51, Y 102, Z 153. Bits
        // above the lowest 24 are dropped.
        foreach (var color in vehicle.Colors)
            info.BaseInfo.ColorList.Add(new Protocol.IVector3 { X = color >> 16 & 255, Y = color >> 8 & 255, Z = color & 255 });
        foreach (var part in vehicle.Parts)
            info.BaseInfo.AppendixList.Add(part);
        // Without a damage record, neither health nor part strengths are sent.
        if (vehicle.Damage is not { } damage)
            return info;
        info.Attributes.Add(Vitals.Attribute(ConfigConst.GameplayFlag.GAS_ATTRIBUTE_UNIT_COMBAT_HEALTH_CURRENT, damage.Health));
        foreach (var (part, strength) in damage.Parts)
            info.PartList.Add(new VehiclePartProto { CfgId = part, NowHp = strength });
        return info;
    }

    /// <summary>Returns the record of a weapon that a player carries, with its current rounds and wear.</summary>
    internal static OwnedWeapon Read(WeaponProto weapon)
    {
        // A missing round attribute counts as 0, while missing Loaded and Endurance stay null. The
        // cast cuts off fractions of Round.
        return new OwnedWeapon(weapon.WeaponId)
        {
            Parts = [.. (weapon.WeaponGunData?.AppendixList ?? []).Select(static part => new GunPart(part.AppendixCell, part.AppendixId))],
            Round = (int)(Find(WeaponAttributes.Round) ?? 0), Loaded = Find(WeaponAttributes.Loaded),
            Endurance = Find(WeaponAttributes.EnduranceLeft),
        };

        double? Find(int key) => weapon.Attributes.Find(attribute => attribute.Key == key)?.CurrentValue;
    }

    /// <summary>
    /// Cells are compared by reference, so a cell must be replaced, not altered in place, for its
    /// change to be noticed. If cell 2 was replaced and cell 3 is gone, the result is the new cell
    /// 2 and a bare cell 3.
    /// </summary>
    static List<Cell> ChangesOf(Bag before, Bag now, IReadOnlySet<int>? known)
    {
        var cells = new List<Cell>();
        foreach (var cell in now.Cells)
            if (!ReferenceEquals(before.Find(cell.Number), cell) && known?.Contains(cell.Number) != true)
                cells.Add(cell);
        // Cells that vanished are reported even if they are in known.
        foreach (var cell in before.Cells)
            if (now.Find(cell.Number) == null)
                cells.Add(new Cell(cell.Number));
        return cells;
    }

    BackpackProto WriteWhole(Bag bag) => Write(bag, bag.Cells.Where(static cell => !cell.IsEmpty), isWhole: true);

    /// <summary>Writes cells together with the size and weight of the whole bag, which clients take over from every such message.</summary>
    BackpackProto Write(Bag bag, IEnumerable<Cell> cells, bool isWhole)
    {
        var written = new BackpackProto { MaxSize = bag.Size, IsFull = isWhole };
        // A cell with neither heap nor weapon gets no ItemInfo; that is how a cell that vanished
        // appears in a partial message.
        foreach (var cell in cells)
            written.BackCellList.Add(new BackpackCellProto
            {
                CellIndex = cell.Number,
                ItemInfo = cell.Heap is { } heap ? Write(heap) : cell.Weapon is not { } weapon ? null
                    : new ItemProto { ItemType = WeaponItem, Weapon = server.Features.Get<Weapons>().Write(weapon) },
            });
        // Sums over the whole bag and not just the cells written, so a partial message carries the
        // full weight too. Three items of weight 2 add 6; weapons add nothing.
        written.CurrentSize = written.ShowCurrentSize = bag.Cells.Sum(cell => cell.Heap is not { } heap ? 0
            : heap.Count * ItemAttributes.WeightOf(server.Tables.ItemBaseAttribute, heap.Item));
        return written;
    }

    static WalletProto WriteMoney(Goods goods)
    {
        var wallet = new WalletProto();
        // Union drops duplicates: goods with only cash still give three entries, and any other
        // kind of money follows after them.
        foreach (var purse in purses.Union(goods.Money.Keys))
            wallet.MoneyList.Add(new MoneyProto { MoneyType = (int)purse, Quantity = goods.MoneyOf(purse) });
        return wallet;
    }

    static ClothingBackpackProto WriteClothes(Goods goods) => new() { OwnedClothingItems = [.. goods.Clothes] };

    static SalonStoreUnlockedProto WriteLooks(Goods goods) => new() { UnlockedItems = [.. goods.Looks] };

    static ResidenceCompProto WriteHomes(Goods goods) =>
        new() { HouseList = [.. goods.Homes.Select(static home => new OwnedHouseProto { HouseId = home.House })] };

    /// <summary>
    /// WriteChanges uses this too, so a change to one vehicle sends the full list.
    /// </summary>
    static PlayerVehicleProto WriteVehicles(Goods goods) => new() { VehicleList = [.. goods.Vehicles.Select(Write)] };
}
