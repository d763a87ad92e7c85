using System.Globalization;
using Veyra.Config;

namespace Veyra.Play.Inventory;

/// <summary>A cell of the bag: an item with the value of the whole stack and the weight of one, or nothing.</summary>
public sealed class PocketSlotWidget : UIWidget<PocketSlotWidgetView>
{
    Action<PocketSlotWidget>? onClick;

    public Item? Item { get; set; }

    public void SetItem(Item? item, Action<PocketSlotWidget>? onClick)
    {
        (Item, this.onClick) = (item, onClick);
        // An item that the tables lack has neither a price nor a weight.
        var known = item != null && ConfigLoader.ItemBaseAttributeMap.ContainsKey(item.CfgId) ? item : null;
        View.itemPriceLabelPro.value = MuiUtil.GetMoneySimplifiedString((known?.GetItemPrice() ?? 0) * (known?.Amount ?? 0));
        View.weightLabelPro.value = string.Create(CultureInfo.InvariantCulture, $"{known?.GetItemWeight() ?? 0} kg");
        View.rarityGroup.Style.BackgroundColor = MuiUtil.GetQualityColor(known?.GetItemQuality() ?? 0);
        MuiUtil.ShowPicture(View.itemImage, item == null ? null : MuiUtil.GetItemIcon(item.CfgId)).Forget();
    }

    public void SetEmpty(bool isEmpty)
    {
        View.pocketSlotButton.SetClass("empty", isEmpty);
        View.weightLabelPro.IsShown = !isEmpty;
    }

    public void SetDisabled(bool isDisabled) => View.pocketSlotButton.SetClass("disable", isDisabled);

    public void SetSelected(bool isSelected) => View.pocketSlotButton.SetClass("selected", isSelected);

    protected override Task OnCreate()
    {
        View.pocketSlotButton.onClick = () => onClick?.Invoke(this);
        return Task.CompletedTask;
    }
}
