namespace Veyra.Play.Matches;

/// A thing that comes along, or stays.
public sealed class ConfigItemSlotWidget : UIWidget<ConfigItemSlotWidgetView>
{
    int shown = -1;

    public void SetItem(Inventory.Item item, bool isTaken, Action<int> choose)
    {
        var cell = item.Index;
        View.configItemSlotButton.onClick = () => choose(cell);
        View.configItemSlotButton.SetClass("selected", isTaken);
        View.configItemSlotButton.SetClass("broken", StoreBackpackData.IsBroken(item));
        View.itemPriceLabelPro.value = item.Amount > 1 ? $"{item.Amount}" : "";
        if (shown == item.CfgId)
            return;
        shown = item.CfgId;
        View.rarityGroup.Style.BackgroundColor = MuiUtil.GetQualityColor(MuiUtil.GetItemQuality(item.CfgId));
        MuiUtil.ShowPicture(View.itemImage, item.Cfg?.icon).Forget();
    }
}
