/*
 * Shows one line of the cart and writes each change of its quantity straight back to the Cart.
 */
namespace Veyra.Play.Shops;

/// <summary>A good in the cart, with buttons that change its quantity.</summary>
public sealed class StoreCartContentWidget : UIWidget<StoreCartContentWidgetView>
{
    public void SetInfo(Cart cart, ShopGoodData good)
    {
        // The buttons below capture this count. It stays current because Cart.Set sends
        // CartChanged, which makes StoreCartListWidget refresh its lines.
        var count = cart.CountOf(good);
        View.itemNameLabelPro.value = good.Name;
        View.pricePerLabel.Written = Prices.Show(good.Price);
        View.countLabel.Written = $"{count}";
        View.addButton.SetClass("disable", cart.LeftOf(good) <= 0);
        View.reduceButton.SetClass("disable", count < 2);
        View.addButton.onClick = () => cart.Set(good, count + 1);
        // Stops at 1, since 0 would remove the good.
        View.reduceButton.onClick = () => cart.Set(good, Math.Max(count - 1, 1));
        View.deleteButton.onClick = () => cart.Set(good, 0);
        MuiUtil.ShowPicture(View.itemImage, MuiUtil.GetItemIcon(good.ItemId)).Forget();
    }
}
