/*
 * OnCreate makes a fixed set of bars once, and Show fills them again for the weapon that is
 * selected; the purchase itself is left to the owner through Bought.
 */
namespace Veyra.Play.Shops;

/// <summary>Shows the properties and the price of the selected weapon.</summary>
public sealed class WeaponStorePurchaseWidget : UIWidget<WeaponStorePurchaseWidgetView>
{
    readonly List<WeaponStoreAttributeWidget> figures = [];

    public Action? Bought { get; set; }

    public void Show(ShopGoodData good)
    {
        View.weaponsTitleLabel.text = "#武器";
        View.weaponLabel.text = good.Name;
        View.weaponDetailLabel.text = good.ItemBase?.description ?? "";
        View.priceLabel.Written = Prices.Show(good.Price);
        var isOwned = StoreManager.Backpack.Data.GetItemAmount(good.ItemId) > 0;
        View.tipGroup.IsShown = isOwned;
        View.curWeaponButton.IsEnabled = !isOwned;
        // Of leaves out figures that are 0, so there can be fewer than bars. With two figures and
        // three bars, the third bar is hidden and keeps its old content.
        var shown = WeaponFigures.Of(good.ItemId).ToArray();
        for (var i = 0; i < figures.Count; i++)
        {
            figures[i].RootElement!.IsShown = i < shown.Length;
            if (i < shown.Length)
                figures[i].Show(shown[i].Name, shown[i].Value);
        }
    }

    protected override async Task OnCreate()
    {
        View.curWeaponButton.onClick = () => Bought?.Invoke();
        for (var i = 0; i < WeaponFigures.Count; i++)
            if (await UIManager.CreateWidget<WeaponStoreAttributeWidget>() is { } figure && HasView)
            {
                figures.Add(figure);
                View.attributeGroup.Add(figure.RootElement!);
            }
    }

    protected override void OnClear()
    {
        // Drops the callback, so that the widget no longer holds on to its owner.
        Bought = null;
        MuiUtil.ClearWidgets(figures);
    }
}
