using Veyra.Config;

namespace Veyra.Play.Inventory;

/// <summary>Shows an item: from the bag with its amount, or as part of a price with the amounts owned and required.</summary>
public sealed class InventorySlotWidget : UIWidget<InventorySlotWidgetView>
{
    const int BestRarity = 8;

    static readonly Color enough = ColorEx.FromHex("#FFFFFF"), tooFew = ColorEx.FromHex("#FF5C4D");

    /// <summary>
    /// The item and state that the slot shows. A full bag is filled again after each change; slots that look the same aren't redrawn.
    /// </summary>
    (Item, int Kind, int Amount, bool IsSealed) shown;

    public int ItemId { get; private set; }

    /// <summary>The item from the bag; null if the slot shows part of a price.</summary>
    public Item? Item { get; private set; }

    public void SetItemData(int id, int currentCount, int maxCount)
    {
        ItemId = id;
        Item = null;
        shown = default;
        View.inventorySlotButton.SetClass("choice", true);
        View.requiredLabelPro.value = $"{currentCount}";
        View.requiredLabelPro.SetTextColor(currentCount < maxCount ? tooFew : enough);
        View.stockLabelPro.value = $"/ {maxCount}";
        MuiUtil.ShowPicture(View.itemImage, ConfigLoader.ItemMap.GetValueOrDefault(id)?.icon).Forget();
    }

    public void SetItemData(Item item)
    {
        ItemId = item.CfgId;
        Item = item;
        if (shown == (item, item.CfgId, item.Amount, TreasureTags.IsSealed(item)))
            return;
        shown = (item, item.CfgId, item.Amount, TreasureTags.IsSealed(item));
        SetEmpty(false);
        View.ammoCountLabelPro.value = item.Amount > 1 ? $"{item.Amount}" : "";
        View.lockedGroup.IsShown = shown.IsSealed;
        RefreshRarity(MuiUtil.GetItemQuality(item.CfgId));
        MuiUtil.ShowPicture(View.itemImage, MuiUtil.GetItemIcon(item.CfgId)).Forget();
    }

    /// <summary>Shows a free cell, which can't be selected.</summary>
    public void ShowEmpty()
    {
        (ItemId, Item, shown) = (0, null, default);
        SetEmpty(true);
        View.lockedGroup.IsShown = false;
    }

    public void ToggleSelectedStyle(bool isSelected) => View.inventorySlotButton.SetClass("selected", isSelected);

    public void RefreshRarity(int quality)
    {
        for (var i = 1; i <= BestRarity; i++)
            View.inventorySlotButton.SetClass($"rarity{i}", i == quality);
    }

    void SetEmpty(bool isEmpty)
    {
        var cell = View.inventorySlotButton;
        cell.SetClass("slot", true);
        cell.SetClass("empty", isEmpty);
        cell.IsStop = !isEmpty;
        cell.Picking = isEmpty ? Engine.Interface.Picking.Ignore : Engine.Interface.Picking.Position;
    }

    protected override Task OnCreate()
    {
        View.inventorySlotButton.onClick = () => EventManager.SendEvent(ShopEvents.SelectInventoryItem, this);
        return Task.CompletedTask;
    }
}
