using System.Text.Json;

namespace City.Interaction;

/// What one can make at a workbench, and what it takes. Of a plan none is used up: one only has to carry it.
static class Recipes
{
    const int Board = 205, Cloth = 206, Screws = 207, Rope = 208;

    static readonly (int Product, (int Item, int Count)[] Materials)[] all =
    [
        (36000110, [(Screws, 3), (Cloth, 1)]), (261, [(Board, 2), (Screws, 2)]), (262, [(264, 0), (Board, 1), (Cloth, 1), (Rope, 1)]),
        (263, [(265, 0), (Cloth, 2), (Rope, 1)]),
    ];

    internal static void Add(IOutput output)
    {
        output.AddText("Config/Data/Recipes.json", JsonSerializer.Serialize(all.Select(static recipe => new
            { recipe.Product, Materials = recipe.Materials.Select(static material => new { material.Item, material.Count }) })));
        // For the game each material is an entry of its own, under the same product.
        output.AddText("Things/WorkbenchRecipes.asset", JsonSerializer.Serialize(new Dictionary<string, object>
        {
            ["$type"] = "Character",
            ["interactPoint"] = new[] { new { interact_over_outcome = new { interact_over_effects = new[] { new Dictionary<string, object>
            {
                ["$type"] = "ProcessingRecipeList",
                ["processing_recipes"] = all.SelectMany(static recipe => recipe.Materials.Select(material => new
                {
                    remove_item = new { item_id = material.Item, quantity = material.Count, type = "Item" },
                    output = new { pickup_item = new { Id = recipe.Product } },
                })),
            } } } } },
        }), "data");
    }
}
