/*
 * Fills the backpack with three guns through the same update that data from the net takes, then
 * opens the inventory and switches to its third tab. The bag must be filled before the panel
 * opens, so that the panel finds the guns.
 */
using Engine.Interface;
using Veyra.Protocol;

namespace PicturesTests;

/// <summary>Three guns in the bag: one is worn out, another has a scope and a silencer.</summary>
public class WornGun : GamePicture
{
    protected override async Task Open()
    {
        Veyra.Config.ConfigBuilder.BuildCommonColor();
        await Talk.Begin();
        var bag = new BackpackProto { MaxSize = 40, IsFull = true, CurrentSize = 7.3 };
        // Each pair is a gun and the current value of its attribute 194, so the first has 0 left.
        // The cell index is the count before adding, here 0, 1 and 2; WeaponPage fetches the gun
        // at index 1, so the order matters.
        foreach (var (id, left) in new[] { (10001, 0), (20001, 900), (40001, 300) })
            bag.BackCellList.Add(new BackpackCellProto
            {
                CellIndex = bag.BackCellList.Count,
                ItemInfo = new ItemProto
                {
                    ItemType = 1, Weapon = new WeaponProto
                    {
                        WeaponId = id, WeaponType = 1, WeaponQuality = 1,
                        WeaponGunData = id == 20001 ? PartsOf(id) : null,
                        Attributes =
                        {
                            new AttributeProto { Key = 193, CurrentValue = 1500 }, new AttributeProto { Key = 194, CurrentValue = left },
                        },
                    },
                },
            });
        StoreManager.Backpack.Op.UpdateFromNetData(bag);
        await UIManager.Open<InventoryPanel>();
        // Calls the handler directly, without a pointer. With fewer than three buttons of this
        // name, or without a handler, it throws.
        UIManager.RootView.Walk().OfType<MButton>().Where(static button => button.Name == "btn-inventoryNav").ElementAt(2).onClick!();
    }

    static GunDataProto PartsOf(int gun) => new()
    {
        GunId = gun,
        AppendixList =
        {
            new GunAppendixProto { AppendixCell = 6, AppendixId = 900006 }, new GunAppendixProto { AppendixCell = 2, AppendixId = 900002 },
        },
    };
}
