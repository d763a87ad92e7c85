/*
 * Fills the popup for one money pack with its configured name and description, its grouped amount
 * and its price, and leaves both buttons to the caller's callbacks.
 */
namespace Veyra.Play.Shops;

/// <summary>Shows the details of a money pack.</summary>
public sealed class ShopDollarPopupWidget : UIWidget<ShopDollarPopupWidgetView>
{
    public void Init(ShopGoodData good, Action onClose, Action onBuy)
    {
        View.bundleTitleLabel.text = good.ShopGoodCfg.name;
        View.bundleDescriptionLabel.text = good.ShopGoodCfg.desc;
        View.currencyAmountLabel.Written = $"{good.Amount:N0}";
        View.priceLabelPro.value = $"{good.Price}";
        View.cancelButton.onClick = onClose;
        View.purchaseButton.onClick = onBuy;
    }
}
