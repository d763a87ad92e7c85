using Veyra.Config;

namespace Veyra.Play.Shops;

/// <summary>Shows a dealer's name, and the properties and price of one vehicle.</summary>
public sealed class CarStorePurchaseWidget : UIWidget<CarStorePurchaseWidgetView>
{
    readonly List<WeaponStoreAttributeWidget> bars = [];
    VehicleProduct? product;

    public Action? Bought { get; set; }

    public void SetVehicleInfo(VehicleShop shop, VehicleProduct product)
    {
        this.product = product;
        var car = product.Car;
        View.carCompanyNameLabelPro.value = shop.vehicleShopName;
        View.carNameBuyLabel.text = car.Name;
        View.carPriceLabel.Written = Prices.Show(product.Price);
        foreach (var (name, value) in car.Figures)
            if (UIManager.CreateWidgetSync<WeaponStoreAttributeWidget>() is { } bar)
            {
                bar.Show(name, value);
                bars.Add(bar);
                View.attributeGroup.Add(bar.RootElement!);
            }
        View.confirmTipsLabel.text = Phrase.Of("花费¥{0}立即购买{1}", Prices.Show(product.Price), car.Name);
    }

    public void ShowConfirmTip()
    {
        if (product != null)
            View.confirmTipsLabel.text = Phrase.Of("您是否确定要花¥{0}购买{1}？", Prices.Show(product.Price), product.Car.Name);
    }

    protected override async Task OnCreate()
    {
        View.confirmBoughtButton.onClick = () => Bought?.Invoke();
        await UIManager.PreloadWidget<WeaponStoreAttributeWidget>();
    }

    protected override void OnClear()
    {
        Bought = null;
        MuiUtil.ClearWidgets(bars);
    }
}
