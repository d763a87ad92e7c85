/*
 * Fills one selectable money pack with its configured name, amount and price, and passes a click
 * on it to the caller's callback.
 */
namespace Veyra.Play.Shops;

/// <summary>A money pack with its price in diamonds.</summary>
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
