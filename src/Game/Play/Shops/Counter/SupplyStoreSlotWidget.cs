namespace Veyra.Play.Shops;

/// <summary>An item with its price, which a counter sells or buys.</summary>
public sealed class SupplyStoreSlotWidget : UIWidget<SupplyStoreSlotWidgetView>
{
    const int BestRarity = 8, Exchangeable = Config.ConfigConst.GameplayFlag.ENTITY_ITEM_TREASURE_EXCHANGE;

    int index;

    /// <summary>Called with the item's index in the grid.</summary>
    public Action<int>? Clicked { get; set; }

    /// <summary>Shows the whole content of a cell in the bag, and the price that the counter pays for it.</summary>
    public void RefreshBackpackItem(Item item, int listIndex) =>
        Show(item.CfgId, item.Amount, (long)item.GetItemPrice() * item.Amount * 100, listIndex);

    public void RefreshConsumableItem(ShopGoodData good, int listIndex)
    {
        Show(good.ItemId, good.Amount, good.Price * good.Amount, listIndex);
        View.supplyStoreSlotButton.SetClass("dear", good.Price > MoneyManager.GetMoney(Config.ConfigEnum.MoneyType.Cash));
    }

    /// <summary>Marks the item as selected for sale.</summary>
    public void ToggleSellingStyle(bool isSelling)
    {
        View.supplyStoreSlotButton.SetClass("sale", isSelling);
        ToggleSelectedStyle(isSelling);
    }

    public void ToggleSelectedStyle(bool isSelected) => View.supplyStoreSlotButton.SetClass("selected", isSelected);

    protected override Task OnCreate()
    {
        View.supplyStoreSlotButton.onClick = () => Clicked?.Invoke(index);
        return Task.CompletedTask;
    }

    protected override void OnClear() => Clicked = null;

    void Show(int item, int amount, long price, int listIndex)
    {
        index = listIndex;
        View.itemPriceLabelPro.value = Prices.Show(price);
        View.ammoCountLabelPro.value = amount > 1 ? $"×{amount}" : "";
        var quality = MuiUtil.GetItemQuality(item);
        for (var i = 1; i <= BestRarity; i++)
            View.supplyStoreSlotButton.SetClass($"rarity{i}", i == quality);
        var isExchangeable = Config.ConfigLoader.ItemBaseMap.GetValueOrDefault(item)?.itemFlags.Contains(Exchangeable) == true;
        View.redeemUseGroup.IsShown = isExchangeable;
        MuiUtil.ShowPicture(View.itemImage, MuiUtil.GetItemIcon(item)).Forget();
    }
}
