/*
 * Shows one good of an order with its quantity and the cost of the whole line, unit price times
 * quantity.
 */
namespace Veyra.Play.Shops;

/// <summary>A line of an order.</summary>
public sealed class StoreResultWidget : UIWidget<StoreResultWidgetView>
{
    public void SetInfo(ShopGoodData good, int count)
    {
        View.goodsLabel.text = good.Name;
        View.countLabel.Written = $"×{count}";
        View.goodsCostLabel.Written = Prices.Show(good.Price * count);
    }
}
