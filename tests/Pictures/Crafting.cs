using Veyra.Base.Authored;
using Veyra.Play.Activities;
using Veyra.Protocol;

namespace PicturesTests;

/// <summary>The recipes of a workbench, for a player who has one plan and some wood.</summary>
public class Crafting : GamePicture
{
    protected override async Task Open()
    {
        Veyra.Config.ConfigBuilder.BuildCommonColor();
        await Talk.Begin();
        StoreManager.Backpack.Op.UpdateFromNetData(Finds.Bag((205, 3), (206, 1), (207, 5), (264, 1)));
        await EditorConfigManager.Init();
        var panel = await UIManager.Open<ManufacturePanel>();
        await panel!.Init(Workbench.RecipesOf(await EditorConfigManager.LoadConfig<Character>("Workbench")), static (_, _) => { });
    }
}
