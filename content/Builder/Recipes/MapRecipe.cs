using City.Maps;
using Content.Tables;

namespace Content.Recipes;

/// <summary>Writes the tables of the city's places, homes and garages, and of the places where players arrive.</summary>
sealed class MapRecipe : IRecipe
{
    /// <summary>The recipe must also run again when the streets or the table schema change, which are in other libraries.</summary>
    public string Version => $"{typeof(CityMap).Module.ModuleVersionId} {TableSchema.Version}";

    public void Make(IOutput output)
    {
        const int size = City.CityRecipe.Size;
        foreach (var (name, sheet) in new[]
            { ("SceneInfo", CityMap.Scenes(size)), ("MapUI", CityMap.Sheet(size)), ("StaticLocation", CityMap.Places(size)),
                ("ShopLegend", CityMap.Cards(size)),
                ("WorldQuest", Spots.Quests(size)), ("DeliverPizzaPosition", Spots.PizzaDoors(size)),
                ("SpawnPoints", CityMap.Arrival(size)),
                ("RespawnPoints", CityMap.RebirthPlaces(size)), ("DungeonEntrance", CityMap.Entrances(size)),
                ("House", Garages.Houses(size)), ("PlotGroup", Garages.Plots(size)), ("Teleport", Garages.Teleports(size)),
                ("Garage", Garages.Rows(size)), ("GarageSpot", Garages.Spots(size)) })
            output.AddTable(name, sheet);
    }
}
