using PicturesTests.Walking;
using Veyra.Config;
using Veyra.Protocol;

namespace PicturesTests;

/// What somebody has found, with a watch chosen; and his weapons, of which one is in his hand and one is broken.
public class Bag : GamePicture
{
    const int Wheel = 1, MostDurability = 193, Durability = 194;

    protected override async Task Open()
    {
        ConfigBuilder.BuildCommonColor();
        await Talk.Begin();
        var bag = new BackpackProto { MaxSize = 40, IsFull = true, CurrentSize = 7.3 };
        foreach (var (item, count) in new[] { (202, 2), (201, 6), (203, 1), (205, 3), (207, 4), (209, 1), (210, 1), (211, 1), (212, 2), (2302, 3) })
            Put(new ItemProto { Item = new NormalItemProto { PropId = item, Quantity = count } });
        foreach (var (weapon, durability) in new[] { (10001, 100), (20001, 0), (60001, 100) })
            Put(new ItemProto
            {
                ItemType = 1, Weapon = new WeaponProto
                {
                    WeaponId = weapon, Attributes =
                    {
                        new AttributeProto { Key = MostDurability, CurrentValue = 100 }, new AttributeProto { Key = Durability, CurrentValue = durability },
                    },
                },
            });
        StoreManager.Backpack.Op.UpdateFromNetData(bag);
        StoreManager.Backpack.Data.WheelCurSlotId[Wheel] = Array.FindIndex(StoreManager.Backpack.Data.WheelToItems[Wheel],
            static cells => cells.Contains(10));
        StoreManager.Backpack.Data.WheelSelectedIndex[Wheel][StoreManager.Backpack.Data.WheelCurSlotId[Wheel]] = 0;
        await UIManager.Open<InventoryPanel>();

        void Put(ItemProto thing) => bag.BackCellList.Add(new BackpackCellProto { CellIndex = bag.BackCellList.Count, ItemInfo = thing });
    }

    protected override Picture Take()
    {
        var things = base.Take();
        UIManager.RootView.Walk().OfType<MButton>().Where(static button => button.Name == "btn-inventoryNav").ElementAt(2).onClick!();
        Stage.Pass(1);
        return Sheet.Of([things, Graphics.Read()], 2);
    }
}
