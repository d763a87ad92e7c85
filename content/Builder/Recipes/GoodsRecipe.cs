using Content.Tables;

namespace Content.Recipes;

/// <summary>
/// Checks items and the goods of shops, and makes no assets. It follows each good to its item, its model and its price, and reports rows
/// with a missing link, goods that sell for more than they cost, and vending machines whose goods differ in price.
/// </summary>
sealed class GoodsRecipe(string content) : IRecipe
{
    const string Shops = "Shop", Goods = "ShopGood", Items = "Item", Parts = "AvatarPart", Costs = "Cost", Things = "ItemBase",
        Worths = "ItemBaseAttribute";
    const string Cash = "10000";

    /// <summary>Lists that name the asset of each flag.</summary>
    const string Models = "Config/AssetConfig/SO_PrefabDB.asset.json", Icons = "Config/AssetConfig/SO_IconDB.asset.json";

    static readonly HashSet<string> clothes = ["Headwear", "Top", "Bottom", "Shoes", "Glasses", "Earrings"];

    public IEnumerable<string> Sources =>
        [.. new[] { Shops, Goods, Items, Parts, Costs, Things, Worths }.Select(TableRows.PathOf), Models, Icons];

    public void Make(IOutput output)
    {
        var goods = TableRows.Read(content, Goods);
        var items = TableRows.Read(content, Items);
        var parts = TableRows.Read(content, Parts);
        var costs = TableRows.Read(content, Costs);
        var things = TableRows.Read(content, Things);
        var worths = TableRows.Read(content, Worths);
        foreach (var (id, item) in items)
            if (item.Cells["avaterId"] is not "" and var part && !parts.ContainsKey(part))
                Fault(Items, item.Line, $"item {id} is the part {part}, which is missing in {Parts}");
        var (models, icons) = (File.ReadAllText(Path.Combine(content, Models)), File.ReadAllText(Path.Combine(content, Icons)));
        foreach (var (id, thing) in things)
        {
            if (!models.Contains($"\"id\": {thing.Cells["unitAssetFlag"]} "))
                Fault(Things, thing.Line, $"item {id} has no model: its unitAssetFlag isn't in {Models}");
            if (thing.Cells["iconAssetFlag"] is not "" and var icon && !icons.Contains($"\"id\": {icon} "))
                Fault(Things, thing.Line, $"item {id} has no picture: its iconAssetFlag isn't in {Icons}");
        }
        foreach (var (id, good) in goods)
            if (!items.TryGetValue(good.Cells["itemId"], out var item))
                Fault(Goods, good.Line, $"good {id} is the item {good.Cells["itemId"]}, which is missing in {Items}");
            else
            {
                if (item.Cells["avaterId"] == "")
                    CheckThing(id, good.Line, good.Cells["itemId"], item.Cells["icon"]);
                CheckPrice(id, good.Line, good.Cells["costId"].Split('|'), good.Cells["itemId"]);
            }
        foreach (var (id, shop) in TableRows.Read(content, Shops))
            if (shop.Cells["shopType"] == "VendingMachine")
                CheckMachine(id, shop.Line, [.. shop.Cells["randomPoolList"].Split('|').Select(static pool => pool.Split(' ')[0])]);
        var known = items.Values.Select(static item => item.Cells["avaterId"]).ToHashSet();
        var sold = goods.Values.Select(good => items.GetValueOrDefault(good.Cells["itemId"]).Cells?["avaterId"]).ToHashSet();
        foreach (var (id, part) in parts)
            if (clothes.Contains(part.Cells["partType"]))
                if (!known.Contains(id))
                    Fault(Parts, part.Line, $"part {id} can't be owned: it has no item");
                else if (part.Cells["playerReplaceable"] != "true" && !sold.Contains(id))
                    Fault(Parts, part.Line, $"part {id} can't be obtained: it is neither free nor sold");

        // The player pays before the machine draws one of its goods.
        void CheckMachine(string id, int line, HashSet<string> pools)
        {
            var prices = goods.Values.Where(good => pools.Contains(good.Cells["randomPoolId"])).Select(static good => good.Cells["costId"]);
            if (prices.Distinct().Count() > 1)
                Fault(Shops, line, $"the goods of the vending machine {id} must all have the same costId");
        }

        void CheckThing(string id, int line, string item, string picture)
        {
            if (item == Cash)
                return;
            if (!things.ContainsKey(item))
                Fault(Goods, line, $"good {id} is the item {item}, which is missing in {Things}");
            if (picture == "")
                Fault(Goods, line, $"good {id} is the item {item}, which has no picture");
        }

        void CheckPrice(string id, int line, string[] price, string item)
        {
            if (worths.TryGetValue(item, out var worth) && item != Cash && costs.TryGetValue(price[0], out var paid)
                && double.TryParse(worth.Cells["GAS_ATTRIBUTE_ITEM_BASE_PRICE"], out var value)
                && long.TryParse(paid.Cells["coinCount"], out var coins)
                && value * 100 >= coins)
                Fault(Worths, worth.Line, $"item {item} can be sold for its price or more");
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

        void Fault(string table, int line, string text) => output.Fault(TableRows.PathOf(table), line, text);
    }
}
