using Veyra.Server;
using Veyra.Server.Accounts;
using Veyra.Server.World;

namespace ServerTests;

/// <summary>Counts the possessions of a server's roles. Nothing that a client tries may change the sum for all roles.</summary>
static class Estate
{
    /// <summary>
    /// Returns the number of items, vehicles and homes of each kind that one role or, for 0, all roles own, and their money in hundredths
    /// of a yuan.
    /// </summary>
    public static SortedDictionary<string, long> CountGoods(this GameServer server, ulong role = 0)
    {
        var all = new SortedDictionary<string, long>(StringComparer.Ordinal);
        var shelf = new Shelf<Goods>(server.Database, "belongings");
        foreach (var owner in role != 0 ? [role] : server.Database.Read("SELECT id FROM roles", static row => (ulong)row.GetInt64(0)))
        {
            if (shelf.Find(owner) is not { } own)
                continue;
            foreach (var (kind, sum) in own.Money)
                Add("money", (int)kind, sum);
            foreach (var cell in own.Bag.Cells.Concat(own.Trunk.Cells))
                if (!cell.IsEmpty)
                    Add("thing", cell.Heap?.Item ?? cell.Weapon!.Kind, cell.Heap?.Count ?? 1);
            foreach (var home in own.Homes)
            {
                Add("home", home.House, 1);
                foreach (var placed in home.Finds)
                    Add("thing", placed.Find.Item, 1);
            }
            foreach (var vehicle in own.Vehicles)
                Add(vehicle.IsWreck ? "wreck" : "vehicle", vehicle.Kind, 1);
        }
        return all;

        void Add(string kind, int which, long count)
        {
            if (count != 0)
                all[$"{kind} {which}"] = all.GetValueOrDefault($"{kind} {which}") + count;
        }
    }
}
