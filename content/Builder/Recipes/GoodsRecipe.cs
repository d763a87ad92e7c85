/*
 * Cross-checks eight config tables and two asset lists; its only results are faults. Make reads
 * the tables into dictionaries by row id and then follows the links: items to parts, things to
 * models and icons, goods to items and costs, shops to goods, and finally parts back to the items
 * and goods that offer them. The local functions CheckShop, CheckThing and CheckPrice use these
 * dictionaries, so the tables must be read before the first check.
 */
using City.Interaction;
using Content.Tables;
using Engine.Assets;

namespace Content.Recipes;

/// <summary>
/// Checks items and the goods of shops, and makes no assets. It follows each good to its item, its model and its price, and reports rows
/// with a missing link, goods that sell for more than they cost, shops without goods, and vending machines whose goods differ in price.
/// </summary>
sealed class GoodsRecipe(string content) : IRecipe
{
    const string Shops = "Shop", Goods = "ShopGood", Items = "Item", Parts = "AvatarPart", Costs = "Cost", Things = "ItemBase",
        Worths = "ItemBaseAttribute", Sounds = "AudioItem";
    const string Cash = "10000";

    /// <summary>Lists that name the asset of each flag.</summary>
    const string Models = "Config/AssetConfig/SO_PrefabDB.asset.json", Icons = "Config/AssetConfig/SO_IconDB.asset.json";

    /// <summary>
    /// Part types that a player must be able to get. Parts of other types skip the last check in
    /// Make.
    /// </summary>
    static readonly HashSet<string> clothes = ["Headwear", "Top", "Bottom", "Shoes", "Glasses", "Earrings"];

    public IEnumerable<string> Sources =>
        [.. new[] { Shops, Goods, Items, Parts, Costs, Things, Worths, Sounds }.Select(TableRows.PathOf), Models, Icons];

    /// <summary>The recipe must also run again when the things of the city change, which are in another library.</summary>
    public string Version => $"{typeof(ThingRecipe).Module.ModuleVersionId}";

    public void Make(IOutput output)
    {
        var goods = TableRows.Read(content, Goods);
        var items = TableRows.Read(content, Items);
        var parts = TableRows.Read(content, Parts);
        var costs = TableRows.Read(content, Costs);
        var things = TableRows.Read(content, Things);
        var worths = TableRows.Read(content, Worths);
        var sounds = TableRows.Read(content, Sounds);
        // An empty avaterId means that the item isn't a part, so it has no link to check.
        foreach (var (id, item) in items)
            if (item.Cells["avaterId"] is not "" and var part && !parts.ContainsKey(part))
                Fault(Items, item.Line, $"item {id} is the part {part}, which is missing in {Parts}");
        var (models, icons) = (FlagsIn(Models), FlagsIn(Icons));
        var ofThings = ThingRecipe.Flags.Select(static flag => $"{flag}").ToArray();
        // This must come before the two sets are joined below. Afterwards models would contain
        // each flag of a thing, and all of them would be reported.
        foreach (var flag in models.Intersect(ofThings))
            output.Fault(Models, 0, $"the flag {flag} already belongs to a thing in City/Interaction/ThingKind.cs");
        models.UnionWith(ofThings);
        foreach (var (id, thing) in things)
        {
            if (!models.Contains(thing.Cells["unitAssetFlag"]))
                Fault(Things, thing.Line, $"item {id} has no model: its unitAssetFlag isn't in {Models}");
            // Unlike the model, the icon may be left out: an empty iconAssetFlag passes.
            if (thing.Cells["iconAssetFlag"] is not "" and var icon && !icons.Contains(icon))
                Fault(Things, thing.Line, $"item {id} has no picture: its iconAssetFlag isn't in {Icons}");
        }
        // A good whose item is missing gets only that fault. Its price isn't checked until the
        // link is right.
        foreach (var (id, good) in goods)
            if (!items.TryGetValue(good.Cells["itemId"], out var item))
                Fault(Goods, good.Line, $"good {id} is the item {good.Cells["itemId"]}, which is missing in {Items}");
            else
            {
                // Only items that aren't parts need rows in the tables of things, worths and
                // sounds. The price is checked for both kinds.
                if (item.Cells["avaterId"] == "")
                    CheckThing(id, good.Line, good.Cells["itemId"], item.Cells["icon"]);
                CheckPrice(id, good.Line, good.Cells["costId"].Split('|'), good.Cells["itemId"]);
            }
        foreach (var (id, shop) in TableRows.Read(content, Shops))
            CheckShop(id, shop.Line, shop.Cells);
        var known = items.Values.Select(static item => item.Cells["avaterId"]).ToHashSet();
        // For a missing item the lookup gives a default row whose Cells are null, so null enters
        // the set. It equals no part id and does no harm.
        var sold = goods.Values.Select(good => items.GetValueOrDefault(good.Cells["itemId"]).Cells?["avaterId"]).ToHashSet();
        // Both else branches belong to the inner test, so a part gets at most one fault: one
        // without an item isn't reported as unsold too. Parts with playerReplaceable "true"
        // needn't be sold.
        foreach (var (id, part) in parts)
            if (clothes.Contains(part.Cells["partType"]))
                if (!known.Contains(id))
                    Fault(Parts, part.Line, $"part {id} can't be owned: it has no item");
                else if (part.Cells["playerReplaceable"] != "true" && !sold.Contains(id))
                    Fault(Parts, part.Line, $"part {id} can't be obtained: it is neither free nor sold");

        HashSet<string> FlagsIn(string list) =>
            [.. DataNode.Parse(File.ReadAllBytes(Path.Combine(content, list)))["AllAssetData"]?.Items
                .Select(static entry => entry["flag"]?["id"]?.Text ?? "") ?? []];

        // Only the first word of each entry names a pool: "12 5|14 1" gives 12 and 14. An empty
        // cell gives one empty name rather than an empty array, which both the exemption and the
        // loop rely on.
        void CheckShop(string id, int line, Dictionary<string, string> shop)
        {
            var pools = shop["randomPoolList"].Split('|').Select(static pool => pool.Split(' ')[0]).ToArray();
            // Vehicles have tables of their own, and some shops only buy.
            if (pools is [""] && (shop["shopType"] == "VehicleShop" || shop["canSell"] != ""))
                return;
            foreach (var pool in pools)
                if (pool == "" || goods.Values.All(good => good.Cells["randomPoolId"] != pool))
                    Fault(Shops, line, $"shop {id} lacks goods: no row of {Goods} has the randomPoolId '{pool}'");
            // The player pays before the machine draws one of its goods.
            if (shop["shopType"] == "VendingMachine" && goods.Values.Where(good => pools.Contains(good.Cells["randomPoolId"]))
                .Select(static good => good.Cells["costId"]).Distinct().Count() > 1)
                Fault(Shops, line, $"the goods of the vending machine {id} must all have the same costId");
        }

        void CheckThing(string id, int line, string item, string picture)
        {
            // Cash needs neither the three rows nor a picture.
            if (item == Cash)
                return;
            foreach (var (table, rows) in new[] { (Things, things), (Worths, worths), (Sounds, sounds) })
                if (!rows.ContainsKey(item))
                    Fault(Goods, line, $"good {id} is the item {item}, which is missing in {table}");
            if (picture == "")
                Fault(Goods, line, $"good {id} is the item {item}, which has no picture");
        }

        void CheckPrice(string id, int line, string[] price, string item)
        {
            // Compares the base price times 100 with the coinCount of the first cost. With a
            // coinCount of 500, a base price of 4 passes (400) and 5 is a fault (500). If a row is
            // missing or a number can't be read, this comparison is skipped.
            if (worths.TryGetValue(item, out var worth) && item != Cash && costs.TryGetValue(price[0], out var paid)
                && double.TryParse(worth.Cells["GAS_ATTRIBUTE_ITEM_BASE_PRICE"], out var value)
                && long.TryParse(paid.Cells["coinCount"], out var coins)
                && value * 100 >= coins)
                Fault(Worths, worth.Line, $"item {item} can be sold for its price or more");
            // The first cost must be of the type Money and each later one must not be, so "7|9"
            // needs money in row 7 and something else in row 9. The amount is read from coinCount
            // for the first and from count for the others, and must be above zero.
            for (var i = 0; i < price.Length; i++)
                if (!costs.TryGetValue(price[i], out var cost))
                    Fault(Goods, line, $"good {id} costs '{price[i]}', which is missing in {Costs}");
                else if (cost.Cells["costType"] == "Money" != (i == 0))
                    Fault(Goods, line, $"good {id} must list its price in money first, and then only items");
                else if (!long.TryParse(cost.Cells[i == 0 ? "coinCount" : "count"], out var amount) || amount <= 0)
                    Fault(Costs, cost.Line, $"cost {price[i]} isn't a valid price");
            if (price.Distinct().Count() < price.Length)
                Fault(Goods, line, $"good {id} lists the same cost twice");
        }

        // Takes the name of a table and turns it into a path. Faults in the asset lists go
        // straight to the output, because Models is a path already.
        void Fault(string table, int line, string text) => output.Fault(TableRows.PathOf(table), line, text);
    }
}
