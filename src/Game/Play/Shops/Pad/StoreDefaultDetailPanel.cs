/*
 * Serves two modes of the shop: one good with a choice of quantity, or just the total of the cart.
 * Bind supplies the callbacks for the buttons, and the caller then switches between the modes with
 * ShowGoodInfo and ShowCartCost. The plus and minus buttons and the slider go through Set, which
 * limits the quantity and brings label, slider and total into line with it.
 */
using Engine.Interface;

namespace Veyra.Play.Shops;

/// <summary>Lets the player choose the quantity of the selected good, or shows the total price of the cart.</summary>
public sealed class StoreDefaultDetailPanel : UIPanel<StoreDefaultDetailView>
{
    const int MostAtOnce = 99;

    Action<ShopGoodData, int>? addToCart;
    Action<int>? purchase;
    ShopGoodData? good;
    int most, count = 1;

    public override bool GoBack() => false;

    public void Bind(Action<ShopGoodData, int> addToCart, Action<int> purchase) => (this.addToCart, this.purchase) = (addToCart, purchase);

    /// <summary>Shows a good. The panel is hidden if the whole stock is already in the cart.</summary>
    public void ShowGoodInfo(ShopGoodData? good, int left)
    {
        this.good = good;
        // With 120 pieces left, 99 can be chosen at once; with 5 left, 5.
        most = Math.Min(left, MostAtOnce);
        View.itemDetailGroup.IsShown = View.addCartButton.IsShown = true;
        RootElement!.Style.Visibility = good == null || left < 1 ? Visibility.Hidden : Visibility.Visible;
        if (good == null)
            return;
        View.itemNameLabel.text = good.Name;
        View.itemInfoLabel.text = good.ItemBase?.description ?? "";
        View.ownedLabel.Written = $"{StoreManager.Backpack.Data.GetItemAmount(good.ItemId)}";
        // With one piece there is nothing to choose, so the slider is hidden. Its range still ends
        // at 2 or more, so that its two ends differ.
        View.silderConGroup.IsShown = most > 1;
        (View.countSlider.MinValue, View.countSlider.MaxValue) = (1, Math.Max(most, 2));
        // Starts again at 1 whenever a good is shown, also when the cart has changed.
        Set(1);
    }

    /// <summary>Shows the total price of the cart in hundredths of a yuan.</summary>
    public void ShowCartCost(long cost)
    {
        good = null;
        View.itemDetailGroup.IsShown = View.addCartButton.IsShown = View.silderConGroup.IsShown = false;
        RootElement!.Style.Visibility = cost > 0 ? Visibility.Visible : Visibility.Hidden;
        View.totalDueLabel.Written = Prices.Show(cost);
    }

    protected override Task OnOpen()
    {
        View.addButton.onClick = () => Set(count + 1);
        View.minusButton.onClick = () => Set(count - 1);
        View.countSlider.IsInteger = true;
        View.countSlider.onDragging = value => Set((int)value);
        // The count only matters for a single good. StoreDefaultPanel ignores it while the cart is
        // shown.
        View.purchaseButton.onClick = () => purchase?.Invoke(count);
        View.addCartButton.onClick = () =>
        {
            if (good != null)
                addToCart?.Invoke(good, count);
        };
        return Task.CompletedTask;
    }

    void Set(int wanted)
    {
        // The upper limit is at least 1 because Math.Clamp throws if the maximum is below the
        // minimum, and most can be 0 when the whole stock is in the cart.
        count = Math.Clamp(wanted, 1, Math.Max(most, 1));
        View.countSlider.Value = count;
        View.countLabel.Written = $"{count}";
        View.minusButton.SetClass("disabled", count == 1);
        View.addButton.SetClass("disabled", count >= most);
        View.totalDueLabel.Written = Prices.Show((good?.Price ?? 0) * count);
    }
}
