using City.Maps;
using Content.Tables;

namespace Content.Recipes;

/// <summary>
/// Checks that players find each shop and can use it, and makes no assets. It reports shops, machines and shelves without a place, and
/// things that can't sell the goods of their shop.
/// </summary>
sealed class ShopRecipe(string content) : IRecipe
{
    const string Shops = "Shop", Stands = "ShopComp";

    /// <summary>Shops without a place in the city: the mall, which opens everywhere, and the supplies of a loot run.</summary>
    static readonly HashSet<string> anywhere = ["9", "14"];

    /// <summary>Types of shops that show no goods before they sell something. All others need a shelf or tabs.</summary>
    static readonly HashSet<string> withoutShelf = ["VendingMachine", "Hospital", "TownHall"];

    public IEnumerable<string> Sources => new[] { Shops, Stands }.Select(TableRows.PathOf);

    /// <summary>The recipe must also run again when the city changes, which is in another library.</summary>
    public string Version => $"{typeof(ShopPlaces).Module.ModuleVersionId}";

    public void Make(IOutput output)
    {
        var stands = TableRows.Read(content, Stands);
        var shops = TableRows.Read(content, Shops);
        var placed = ShopPlaces.Stands(City.CityRecipe.Size);
        foreach (var (id, stand) in stands)
            if (!placed.TryGetValue(id, out var hasShelf))
                output.Fault(TableRows.PathOf(Stands), stand.Line,
                    $"row {id} stands nowhere: add a ThingKind with this Guid, and its places in content/City/Interaction/ThingPlaces.cs");
            else if (!hasShelf && shops.TryGetValue(stand.Cells["shopId"], out var shop) && shop.Cells["tabs"] == ""
                && !withoutShelf.Contains(shop.Cells["shopType"]))
                output.Fault(TableRows.PathOf(Shops), shop.Line, $"the thing of row {id} in {Stands} sells nothing, because it has no "
                    + $"Displays: give the shop the shopType VendingMachine, or tabs");
        var open = ShopPlaces.Rooms(City.CityRecipe.Size).Union(anywhere).Union(stands.Values.Select(static stand => stand.Cells["shopId"]))
            .ToHashSet();
        foreach (var (id, shop) in shops.Where(shop => !open.Contains(shop.Key)))
            output.Fault(TableRows.PathOf(Shops), shop.Line,
                $"shop {id} has no place: add it to the ShopIds of a room in content/City/Rooms, or to the table {Stands}");
    }
}
