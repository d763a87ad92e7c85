using Content.Recipes;
using Content.Steps;

namespace Content;

/// All that the builder can make. Add yours here.
static class Menu
{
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
        new LayoutIndexStep(),
        new LanguageStep(),
    ];

    public static IRecipe[] Recipes =>
    [
        new FontRecipe(),
        new City.CityRecipe(),
        new MapRecipe(),
        new ShaderRecipe(),
        new Soundscape.SoundRecipe(),
        new People.PeopleRecipe(),
        new City.Props.Drinks(),
        new City.Maps.Marks(),
    ];
}
