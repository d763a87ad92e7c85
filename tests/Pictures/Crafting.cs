using Veyra.Base.Authored;
using Veyra.Play.Activities;
using Veyra.Protocol;

namespace PicturesTests;

/// What a workbench makes, for somebody who has a plan and some wood.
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
