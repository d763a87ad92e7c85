using Veyra.Config;

namespace Veyra.Play.Inventory;

/// A thing, how many of it he has, and how many are needed.
[StandIn("the inventory, which shows weight, price and ammunition too")]
public sealed class InventorySlotWidget : UIWidget<InventorySlotWidgetView>
{
    static readonly Color enough = ColorEx.FromHex("#FFFFFF"), tooFew = ColorEx.FromHex("#FF5C4D");

    public int ItemId { get; private set; }

    public void SetItemData(int id, int currentCount, int maxCount)
    {
        ItemId = id;
        View.requiredLabelPro.value = $"{currentCount}";
        View.requiredLabelPro.SetTextColor(currentCount < maxCount ? tooFew : enough);
        View.stockLabelPro.value = $"/ {maxCount}";
        MuiUtil.ShowPicture(View.itemImage, ConfigLoader.ItemMap.GetValueOrDefault(id)?.icon).Forget();
    }

    protected override Task OnCreate()
    {
        View.inventorySlotButton.onClick = () => EventManager.SendEvent(Shops.ShopEvents.SelectInventoryItem, this);
        return Task.CompletedTask;
    }
}
