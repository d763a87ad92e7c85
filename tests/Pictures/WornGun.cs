using Engine.Interface;
using Veyra.Protocol;

namespace PicturesTests;

/// <summary>Three guns in the bag, one of them worn out.</summary>
public class WornGun : GamePicture
{
    protected override async Task Open()
    {
        Veyra.Config.ConfigBuilder.BuildCommonColor();
        await Talk.Begin();
        var bag = new BackpackProto { MaxSize = 40, IsFull = true, CurrentSize = 7.3 };
        foreach (var (id, left) in new[] { (10001, 0), (20001, 900), (40001, 300) })
            bag.BackCellList.Add(new BackpackCellProto
            {
                CellIndex = bag.BackCellList.Count,
                ItemInfo = new ItemProto
                {
                    ItemType = 1, Weapon = new WeaponProto
                    {
                        WeaponId = id, WeaponType = 1, WeaponQuality = 1,
                        Attributes =
                        {
                            new AttributeProto { Key = 193, CurrentValue = 1500 }, new AttributeProto { Key = 194, CurrentValue = left },
                        },
                    },
                },
            });
        StoreManager.Backpack.Op.UpdateFromNetData(bag);
        await UIManager.Open<InventoryPanel>();
        UIManager.RootView.Walk().OfType<MButton>().Where(static button => button.Name == "btn-inventoryNav").ElementAt(2).onClick!();
    }
}
