/*
 * Fills a card with the dealer's name, the vehicle's name and price, and a bar for each of its
 * figures. SetVehicleInfo creates the bars synchronously, which is why OnCreate preloads their
 * widget. The button only calls Bought, which the owner sets and OnClear releases.
 */
using Veyra.Config;

namespace Veyra.Play.Shops;

/// <summary>Shows a dealer's name, and the properties and price of one vehicle.</summary>
public sealed class CarStorePurchaseWidget : UIWidget<CarStorePurchaseWidgetView>
{
    readonly List<WeaponStoreAttributeWidget> bars = [];

    public Action? Bought { get; set; }

    public void SetVehicleInfo(VehicleShop shop, VehicleProduct product)
    {
        var car = product.Car;
        View.carCompanyNameLabelPro.value = shop.vehicleShopName;
        View.carNameBuyLabel.text = car.Name;
        View.carPriceLabel.Written = Prices.Show(product.Price);
        foreach (var (name, value) in car.Figures)
            if (UIManager.CreateWidgetSync<WeaponStoreAttributeWidget>() is { } bar)
            {
                bar.Show(name, value);
                // Remembered so that OnClear can clear the bars together with the card.
                bars.Add(bar);
                View.attributeGroup.Add(bar.RootElement!);
            }
        View.confirmTipsLabel.text = Phrase.Of("花费¥{0}立即购买{1}", Prices.Show(product.Price), car.Name);
    }

    protected override async Task OnCreate()
    {
        // Reads Bought at the click, so the owner can set it after the widget has been created.
        // Without it, a click does nothing.
        View.confirmBoughtButton.onClick = () => Bought?.Invoke();
        await UIManager.PreloadWidget<WeaponStoreAttributeWidget>();
    }

    protected override void OnClear()
    {
        Bought = null;
        MuiUtil.ClearWidgets(bars);
    }
}
