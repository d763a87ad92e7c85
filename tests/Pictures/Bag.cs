using Veyra.Protocol;

namespace PicturesTests;

/// <summary>The player's bag with some found items, a tin selected.</summary>
public class Bag : GamePicture
{
    protected override async Task Open()
    {
        Veyra.Config.ConfigBuilder.BuildCommonColor();
        await Talk.Begin();
        var bag = Finds.Bag((202, 2), (201, 6), (203, 1), (205, 3), (207, 4), (209, 1), (210, 1), (211, 1), (212, 2));
        bag.CurrentSize = 7.3;
        StoreManager.Backpack.Op.UpdateFromNetData(bag);
        await UIManager.Open<InventoryPanel>();
    }
}
