using Veyra.Protocol;

namespace Veyra.Play.Inventory;

/// The weapons that the player carries. The chosen one is in his hand, and choosing it again puts it away.
public sealed class InventoryWeaponWidget : UIWidget<InventoryWeaponWidgetView>
{
    /// Rows of the tables QuickActionPanel and QuickActionSlot.
    const int Wheel = 1, BareHands = 5;

    List<Item> items = [];

    static StoreBackpackData Bag => StoreManager.Backpack.Data;

    /// The cell of what he holds; -1 for none.
    static int InHand
    {
        get
        {
            var slot = Bag.WheelCurSlotId[Wheel];
            var chosen = Bag.WheelSelectedIndex[Wheel][slot];
            return (uint)chosen < (uint)Bag.WheelToItems[Wheel][slot].Count ? Bag.WheelToItems[Wheel][slot][chosen] : -1;
        }
    }

    public void Init(List<Item> items)
    {
        this.items = items;
        View.inventoryWeaponGridView.Refresh(items.Count);
    }

    protected override async Task OnCreate()
    {
        await UIManager.PreloadWidget<WeaponInventoryWidget>();
        View.inventoryWeaponGridView.RegisterWidget(static () => UIManager.CreateWidgetSync<WeaponInventoryWidget>()!, (widget, index) =>
        {
            var entry = (WeaponInventoryWidget)widget;
            entry.SetItemData(items[index]);
            entry.ToggleSelectedStyle(items[index].Index == InHand);
        });
        Listen(InventoryEvents.SelectInventoryWeaponItem, entry => Take(entry.Item!).Forget());
        Listen(InventoryEvents.WheelWeaponChanged, Refresh);
    }

    protected override void OnClear() => View.inventoryWeaponGridView.Dispose();

    void Refresh() => Init(items);

    async Task Take(Item weapon)
    {
        var slot = Array.FindIndex(Bag.WheelToItems[Wheel], cells => cells.Contains(weapon.Index));
        if (weapon.Index == InHand)
            await NetCmd.SelectCommonWheelSlot(new SelectCommonWheelSlotReq { WheelCfgId = Wheel, SlotCfgId = BareHands });
        else if (slot >= 0)
            await NetCmd.AddItemToCommonWheel(new AddItemToCommonWheelReq
            {
                WheelCfgId = Wheel, SlotCfgId = Config.ConfigLoader.QuickActionPanelMap[Wheel].slots[slot], BackpackCellIndex = weapon.Index,
            });
        if (HasView)
            Refresh();
    }
}
