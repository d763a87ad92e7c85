/*
 * Lists the builder's steps and recipes as two arrays. Both are properties without a stored value,
 * so each read creates a new array with new objects. Code that wants to keep the state of a step
 * or recipe has to hold on to the array it got.
 */
using Content.Recipes;
using Content.Steps;

namespace Content;

/// <summary>All steps and recipes of the builder. New ones are added here.</summary>
static class Menu
{
    /// <summary>
    /// Steps of the same class differ only in their arguments. The endings overlap, as "x.mat.json"
    /// ends in both ".mat.json" and ".json", so check how steps are chosen before you change the
    /// order.
    /// </summary>
    public static IStep[] Steps =>
    [
        new CopyStep("text", ".txt", ".json"),
        new CopyStep("data", ".asset.json", ".physicMaterial.json"),
        new CopyStep("template", ".prefab.json"),
        new CopyStep("material", ".mat.json"),
        new MeshStep(),
        new TextureStep(),
        new SoundStep(),
        new TableStep(),
        new LayoutStep(),
        new SheetStep(),
        new SignStep(),
        new TileStep(),
        new Ways.WayStep(),
        new RecipeStep(".mission.json", ".texts"),
    ];

    /// <summary>
    /// Some recipes get the project folder, others its "content" folder or nothing, so check which
    /// one a constructor expects. The folder is looked up again for each entry that needs it.
    /// </summary>
    public static IRecipe[] Recipes =>
    [
        new FontRecipe(),
        new LayoutIndexRecipe(ProjectFolder.Find()),
        new TextRecipe(ProjectFolder.Find()),
        new City.CityRecipe(),
        new City.Vehicles.CarRecipe(),
        new City.Vehicles.VehicleRecipe(),
        new City.Traffic.RoadRecipe(),
        new SoundNameRecipe(ProjectFolder.Find()),
        new GoodsRecipe(Path.Combine(ProjectFolder.Find(), "content")),
        new ShopRecipe(Path.Combine(ProjectFolder.Find(), "content")),
        new GunRecipe(Path.Combine(ProjectFolder.Find(), "content")),
        new AssetListRecipe(Path.Combine(ProjectFolder.Find(), "content")),
        new MapRecipe(),
        new MissionRecipe(ProjectFolder.Find()),
        new NeighbourRecipe(Path.Combine(ProjectFolder.Find(), "content")),
        new LiftRecipe(),
        new ShaderRecipe(),
        new Soundscape.SoundRecipe(),
        new People.PeopleRecipe(),
        new People.Crowd.CrowdRecipe(),
        new City.Props.Drinks(),
        new City.Neighbours.Animals(),
        new City.Props.Weapons(),
        new City.Props.Devices(),
        new City.Interaction.ThingRecipe(),
        new City.Interaction.Finds(),
        new City.Rooms.RoomRecipe(),
        new City.Store.StoreRecipe(),
        new City.Store.Treasures(),
        new City.Airport.AirportRecipe(),
        new City.Maps.Marks(),
        new Films.MissionFilms(),
    ];
}
