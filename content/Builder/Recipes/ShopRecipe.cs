using City.Maps;
using Content.Tables;

namespace Content.Recipes;

/// <summary>Checks that players find each shop, and makes no assets. It reports shops, machines and shelves without a place.</summary>
sealed class ShopRecipe(string content) : IRecipe
{
    const string Shops = "Shop", Stands = "ShopComp";

    /// <summary>Shops without a place in the city: the mall, which opens everywhere, and the supplies of a loot run.</summary>
    static readonly HashSet<string> anywhere = ["9", "14"];

    public IEnumerable<string> Sources => new[] { Shops, Stands }.Select(TableRows.PathOf);

    /// <summary>The recipe must also run again when the city changes, which is in another library.</summary>
    public string Version => $"{typeof(ShopPlaces).Module.ModuleVersionId}";

    public void Make(IOutput output)
    {
        var stands = TableRows.Read(content, Stands);
        var placed = ShopPlaces.Stands(City.CityRecipe.Size);
        foreach (var (id, stand) in stands.Where(stand => !placed.Contains(stand.Key)))
            output.Fault(TableRows.PathOf(Stands), stand.Line,
                $"row {id} stands nowhere: add a ThingKind with this Guid, and its places in content/City/Interaction/ThingPlaces.cs");
        var open = ShopPlaces.Rooms(City.CityRecipe.Size).Union(anywhere).Union(stands.Values.Select(static stand => stand.Cells["shopId"]))
            .ToHashSet();
        foreach (var (id, shop) in TableRows.Read(content, Shops).Where(shop => !open.Contains(shop.Key)))
            output.Fault(TableRows.PathOf(Shops), shop.Line,
                $"shop {id} has no place: add it to the ShopIds of a room in content/City/Rooms, or to the table {Stands}");
    }
}
