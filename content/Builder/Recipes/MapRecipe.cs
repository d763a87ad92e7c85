using City.Maps;
using Content.Tables;

namespace Content.Recipes;

/// Tells the game's map where the city's places are, and the server where people arrive and wake up.
sealed class MapRecipe : IRecipe
{
    /// The streets and the schema lie in other libraries.
    public string Version => $"{typeof(CityMap).Module.ModuleVersionId} {TableSchema.Version}";

    public void Make(IOutput output)
    {
        const int size = City.CityRecipe.Size;
        foreach (var (name, sheet) in new[]
            { ("SceneInfo", CityMap.Scenes(size)), ("MapUI", CityMap.Sheet(size)), ("StaticLocation", CityMap.Places(size)), ("ShopLegend", CityMap.Cards(size)),
                ("WorldQuest", Spots.Quests(size)), ("DeliverPizzaPosition", Spots.PizzaDoors(size)), ("SpawnPoints", CityMap.Arrival(size)),
                ("RespawnPoints", CityMap.RebirthPlaces(size)), ("DungeonEntrance", CityMap.Entrances(size)),
                ("House", Garages.Houses(size)), ("PlotGroup", Garages.Plots(size)), ("Teleport", Garages.Teleports(size)),
                ("Garage", Garages.Rows(size)), ("GarageSpot", Garages.Spots(size)) })
        {
            var bytes = TableWriter.Write(name, sheet, (line, fault) => output.Fault(name, line, fault), static (_, _) => { });
            output.Add($"Config/Data/{TableSchema.FileName(TableSchema.Instance.Find(name)!)}", "text", bytes);
        }
    }
}
