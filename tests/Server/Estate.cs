using Veyra.Protocol;
using Veyra.Server;
using Veyra.Server.Accounts;

namespace ServerTests;

/// <summary>Counts what the roles of a server own. Nothing that a client tries may add to the sum of all, or take from it.</summary>
static class Estate
{
    /// <summary>
    /// Returns the number of each kind of thing, vehicle and home that all roles own together, or one of them; also their money, in hundredths.
    /// </summary>
    public static SortedDictionary<string, long> CountGoods(this GameServer server, ulong role = 0)
    {
        var sum = new SortedDictionary<string, long>(StringComparer.Ordinal);
        foreach (var owner in role != 0 ? [role] : server.Database.Read("SELECT id FROM roles", static row => (ulong)row.GetInt64(0)))
        {
            var own = Find<UserDataProto>("belongings", owner);
            foreach (var purse in own.WalletInfo?.MoneyList ?? [])
                Add("money", purse.MoneyType, purse.Quantity);
            foreach (var cell in (own.BackpackInfo?.BackCellList ?? []).Concat(own.TrunkBackpackInfo?.Backpack?.BackCellList ?? []))
                if (cell.ItemInfo is { } item)
                    Add("thing", item.Item?.PropId ?? item.Weapon!.WeaponId, item.Item?.Quantity ?? 1);
            foreach (var placed in Find<GetAllPlaceRes>("finds", owner).ItemList)
                Add("thing", placed.ItemId, 1);
            foreach (var home in own.ResidenceInfo?.HouseList ?? [])
                Add("home", home.HouseId, 1);
            foreach (var vehicle in Find<PlayerVehicleProto>("vehicles", owner).VehicleList)
                Add(vehicle.IsDead ? "wreck" : "vehicle", vehicle.BaseInfo!.VehicleBaseId, 1);
        }
        return sum;

        T Find<T>(string shelf, ulong owner) where T : class, PbObj, new() => new Shelf<T>(server.Database, shelf).Find(owner) ?? new T();

        void Add(string kind, int which, long count)
        {
            if (count != 0)
                sum[$"{kind} {which}"] = sum.GetValueOrDefault($"{kind} {which}") + count;
        }
    }
}
