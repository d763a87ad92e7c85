namespace Veyra.Play.Shops;

/// A pack of money, and its price in diamonds.
public sealed class ShopDollarSelectionWidget : UIWidget<ShopDollarSelectionWidgetView>
{
    public void Init(ShopGoodData good, Action onSelect)
    {
        View.nameLabelPro.value = good.ShopGoodCfg.name;
        View.currencyCountLabel.Written = $"{good.Amount:N0}";
        View.priceLabelPro.value = $"{good.Price}";
        View.storeItemButton.onClick = onSelect;
    }
}
