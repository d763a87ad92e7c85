using System.Collections.Immutable;
using Veyra.Protocol;
using Veyra.Server.World;
using MoneyType = Veyra.Config.ConfigEnum.MoneyType;

namespace Veyra.Server.Accounts;

/// <summary>
/// Converts goods that were stored as protocol messages, with vehicles, garages and the finds in homes on shelves of their own.
/// </summary>
static partial class OldSaves
{
    /// <summary>
    /// Returns the contacts, job and weapon wheel that were stored in the same message as the goods; null if the goods are stored in the
    /// new format.
    /// </summary>
    internal static StoredAffairs? AffairsOf(SavedThing goods) =>
        goods.Format == SavedThing.Message && Read<UserDataProto>(goods.Bytes) is { } old ? Affairs.Write(old) : null;

    /// <summary>Returns the goods of a role, including those on other shelves. Null if the message is damaged.</summary>
    static Goods? GoodsOf(byte[] message, Func<string, byte[]?> find)
    {
        if (Read<UserDataProto>(message) is not { } old || GoodsOf(old) is not { } goods)
            return null;
        var spots = (Read<VehicleHouseInfoRsp>(find("garages"))?.Hourses ?? [])
            .SelectMany(static garage => garage.Spots, static (garage, spot) => (Vehicle: spot.VehicleUnique, garage.HourseId, spot.SpotId))
            .ToArray();
        var finds = Read<GetAllPlaceRes>(find("finds"))?.ItemList ?? [];
        var appraised = Read<BackpackProto>(find("appraised-finds"))?.BackCellList ?? [];
        return goods with
        {
            Vehicles = [.. (Read<PlayerVehicleProto>(find("vehicles"))?.VehicleList ?? [])
                .Select(vehicle => VehicleOf(vehicle, Array.Find(spots, spot => spot.Vehicle == vehicle.UniqueId)))],
            Homes = [.. goods.Homes.Select(home => home with
                { Finds = [.. finds.Where(find => find.HouseId == home.House).Select(find => FindOf(home.House, find))] })],
        };

        PlacedFind FindOf(int house, PlaceItemProto find) => new(Homes.PlaceOf(house, find.UniqueId),
            appraised.Find(cell => cell.CellIndex == (int)find.UniqueId)?.ItemInfo?.Item is { } known
                ? HeapOf(known) : new Heap(find.ItemId));
    }

    /// <summary>Returns null if the message contains no bag. Clothes are missing in messages from before shops sold clothes.</summary>
    static Goods? GoodsOf(UserDataProto old) => old.BackpackInfo is not { } bag ? null : new Goods(
        (old.WalletInfo?.MoneyList ?? [])
            .ToImmutableSortedDictionary(static purse => (MoneyType)purse.MoneyType, static purse => purse.Quantity),
        BagOf(bag), old.TrunkBackpackInfo?.Backpack is { } trunk ? BagOf(trunk) : new Bag(Goods.TrunkSize),
        old.ClothingBackpackInfo is { } clothes ? [.. clothes.OwnedClothingItems] : default,
        [.. old.SalonStoreUnlockedInfo?.UnlockedItems ?? []], [],
        [.. (old.ResidenceInfo?.HouseList ?? []).Select(static home => new OwnedHome(home.HouseId))]);

    static Bag BagOf(BackpackProto old) => new(old.MaxSize, [.. old.BackCellList.Select(static cell => new Cell(cell.CellIndex,
        cell.ItemInfo?.Item is { } item ? HeapOf(item) : null, cell.ItemInfo?.Weapon is { } weapon ? GoodsMessages.Read(weapon) : null))]);

    static Heap HeapOf(NormalItemProto old) => new(old.PropId, old.Quantity)
        { Traits = [.. old.Attributes.Select(static attribute => new Trait(attribute.Key, attribute.CurrentValue))] };

    /// <param name="old">The vehicle.</param>
    /// <param name="place">Its space in a garage; all numbers are 0 if it has none.</param>
    static OwnedVehicle VehicleOf(PersonalVehicleInfo old, (uint Vehicle, int House, int Spot) place)
    {
        var isWhole = !old.IsDead && old.Attributes.Count == 0;
        var looks = old.BaseInfo ?? new VehicleBaseInfo();
        return new OwnedVehicle(old.UniqueId, looks.VehicleBaseId, looks.ProductId)
        {
            Plate = looks.LicenseId ?? "", Parts = [.. looks.AppendixList], House = place.House, Spot = place.Spot,
            Colors = [.. looks.ColorList.Select(static color => color.X << 16 | color.Y << 8 | color.Z)],
            Damage = isWhole ? null : new VehicleDamage(old.Attributes.FirstOrDefault()?.CurrentValue ?? 0,
                old.IsDead, [.. old.PartList.Select(static part => new PartStrength(part.CfgId, part.NowHp))]),
        };
    }
}
