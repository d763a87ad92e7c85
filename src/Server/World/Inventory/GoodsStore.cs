using System.Collections.Immutable;
using Veyra.Protocol;
using Veyra.Server.Accounts;

namespace Veyra.Server.World;

/// <summary>Keeps on shelves what roles own. Finds in homes and vehicles have shelves of their own, and only what has changed is written.</summary>
sealed class GoodsStore(Database database, GoodsMessages messages)
{
    readonly Shelf<UserDataProto> belongings = new(database, "belongings");
    readonly Shelf<PlayerVehicleProto> vehicles = new(database, "vehicles");
    readonly Shelf<VehicleHouseInfoRsp> garages = new(database, "garages");
    readonly Shelf<GetAllPlaceRes> finds = new(database, "finds");

    /// <summary>What is known of the finds on a role's shelves that have been appraised: a cell for each, by the find's number.</summary>
    readonly Shelf<BackpackProto> appraised = new(database, "appraised-finds");

    /// <summary>Returns null if nothing has been stored for this role.</summary>
    /// <param name="role">The number of the role.</param>
    /// <param name="old">The stored message: it may say more than what he owns.</param>
    internal Goods? Find(ulong role, out UserDataProto? old)
    {
        old = belongings.Find(role);
        if (old == null || GoodsMessages.Read(old) is not { } goods)
            return null;
        var spots = garages.Find(role)?.Hourses.SelectMany(static garage => garage.Spots.Select(spot => (garage.HourseId, spot.SpotId, spot.VehicleUnique)))
            .Where(static spot => spot.VehicleUnique != 0).ToLookup(static spot => spot.VehicleUnique);
        var placed = finds.Find(role)?.ItemList;
        var known = appraised.Find(role)?.BackCellList;
        return goods with
        {
            Vehicles = [.. (vehicles.Find(role)?.VehicleList ?? []).Select(GoodsMessages.Read).Select(vehicle =>
                spots?[vehicle.Number].FirstOrDefault() is var (house, spot, _) ? vehicle with { House = house, Spot = spot } : vehicle)],
            Homes = [.. goods.Homes.Select(home => home with
            {
                Finds = [.. (placed ?? []).Where(find => find.HouseId == home.House).Select(find => new PlacedFind(Homes.PlaceOf(home.House, find.UniqueId),
                    known?.Find(cell => cell.CellIndex == (int)find.UniqueId)?.ItemInfo?.Item is { } item ? GoodsMessages.Read(item) : new Heap(find.ItemId)))],
            })],
        };
    }

    /// <summary>Writes what differs from before. The caller does it between readings.</summary>
    internal void Put(ulong role, Goods? before, Goods now)
    {
        if (before == null || before with { Vehicles = now.Vehicles } != now)
            belongings.Put(role, messages.Write(now with { Vehicles = [] }));
        if (before == null || before.Vehicles != now.Vehicles)
        {
            vehicles.Put(role, new PlayerVehicleProto { VehicleList = [.. now.Vehicles.Select(GoodsMessages.Write)] });
            garages.Put(role, new VehicleHouseInfoRsp { Hourses = [.. now.Vehicles.Select(static vehicle => new VehicleHouseInfo
                { HourseId = vehicle.House, Spots = { new VehicleSpot { SpotId = vehicle.Spot, VehicleUnique = vehicle.Number } } })] });
        }
        if (before != null && before.Homes == now.Homes)
            return;
        var placed = now.Homes.SelectMany(static home => home.Finds.Select(find => (home.House, Number: Homes.NumberOf(home.House, find.Place), find.Find))).ToArray();
        finds.Put(role, new GetAllPlaceRes
            { ItemList = [.. placed.Select(static one => new PlaceItemProto { HouseId = one.House, UniqueId = one.Number, ItemId = one.Find.Item })] });
        appraised.Put(role, new BackpackProto { BackCellList = [.. placed.Where(static one => one.Find.Traits.Length > 0)
            .Select(static one => new BackpackCellProto { CellIndex = (int)one.Number, ItemInfo = GoodsMessages.Write(one.Find) })] });
    }
}
