/*
 * Shows one good in the grid with its price, remaining stock and selection, and reports a click by
 * the good's position.
 */
namespace Veyra.Play.Shops;

/// <summary>A good in the shop on the tablet.</summary>
public sealed class StoreSlotWidget : UIWidget<StoreSlotWidgetView>
{
    /// <summary>
    /// The click handler is set once and reads this field, so it reports the right position after
    /// SetInfo has given the slot another good.
    /// </summary>
    int index;

    public Action<int>? Clicked { get; set; }

    public void SetInfo(ShopGoodData good, int left, int index, bool isSelected)
    {
        this.index = index;
        View.priceLabel.Written = Prices.Show(good.Price);
        // Stock figures are left out from ShopRules.Plenty upwards.
        View.stockGroup.IsShown = good.AllNum < ShopRules.Plenty;
        View.currentLabelPro.value = $"{left}";
        View.maxLabel.Written = $"/{good.AllNum}";
        View.soldOutGroup.IsShown = left <= 0;
        View.storeSlotButton.SetClass("selected", isSelected);
        View.storeSlotButton.SetClass("soldOut", left <= 0);
        MuiUtil.ShowPicture(View.itemImage, MuiUtil.GetItemIcon(good.ItemId)).Forget();
    }

    protected override Task OnCreate()
    {
        View.storeSlotButton.onClick = () => Clicked?.Invoke(index);
        return Task.CompletedTask;
    }

    protected override void OnClear() => Clicked = null;
}
