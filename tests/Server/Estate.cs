using Veyra.Server;
using Veyra.Server.Accounts;
using Veyra.Server.World;

namespace ServerTests;

/// <summary>Counts what the roles of a server own. Nothing that a client tries may add to the sum of all, or take from it.</summary>
static class Estate
{
    /// <summary>
    /// Returns the number of each kind of thing, vehicle and home that all roles own together, or one of them; also their money, in hundredths.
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
