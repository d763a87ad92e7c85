using System.Text.Json;

namespace City.Interaction;

/// <summary>The products of the workbench with their materials. Plans are not used up: the player only has to carry them.</summary>
static class Recipes
{
    const int Board = 205, Cloth = 206, Screws = 207, Rope = 208, Watch = 210;

    static readonly (string Theme, (int Product, (int Item, int Count)[] Materials)[] Recipes)[] themes =
    [
        ("#工具", [(36000110, [(Screws, 3), (Cloth, 1)])]),
        ("#家里用的",
        [
            (261, [(Board, 2), (Screws, 2)]), (301, [(Cloth, 3)]), (304, [(Board, 1), (Cloth, 1), (Screws, 2)]),
            (305, [(Watch, 1), (Board, 2), (Screws, 1)]),
        ]),
        ("#玩具", [(262, [(264, 0), (Board, 1), (Cloth, 1), (Rope, 1)]), (263, [(265, 0), (Cloth, 2), (Rope, 1)])]),
    ];

    internal static void Add(IOutput output)
    {
        var recipes = themes.SelectMany(static theme => theme.Recipes).Select(static recipe => new
            { recipe.Product, Materials = recipe.Materials.Select(static material => new { material.Item, material.Count }) });
        output.AddText("Config/Data/Recipes.json", JsonSerializer.Serialize(recipes));
        // The game's list has an entry for each material. Entries with the same product together are one recipe.
        var lists = themes.Select(static theme => new Dictionary<string, object>
        {
            ["$type"] = "ProcessingRecipeList",
            ["theme"] = theme.Theme,
            ["processing_recipes"] = theme.Recipes.SelectMany(static recipe => recipe.Materials.Select(material => new
            {
                remove_item = new { item_id = material.Item, quantity = material.Count, type = "Item" },
                output = new { pickup_item = new { Id = recipe.Product } },
            })),
        });
        output.AddText("Things/WorkbenchRecipes.asset", JsonSerializer.Serialize(new Dictionary<string, object>
        {
            ["$type"] = "Character",
            ["interactPoint"] = new[] { new { interact_over_outcome = new { interact_over_effects = lists } } },
        }), "data");
    }
}
