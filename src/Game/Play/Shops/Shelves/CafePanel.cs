/*
 * Shows the details of the good selected on the shelf, while ShelfPanel handles the selection and
 * the purchase and calls ShowGood when the details may have changed.
 */
namespace Veyra.Play.Shops;

/// <summary>Sells food from a shelf. The name and price of the selected item are shown.</summary>
public sealed class CafePanel : ShelfPanel<CafeView>
{
    protected override int Columns => 5;

    protected override Task OnOpen()
    {
        View.curItemButton.onClick = () => Buy().Forget();
        // Hides the details until a good is selected.
        ShowGood(null);
        return Task.CompletedTask;
    }

    protected override void ShowGood(ShopGoodData? good)
    {
        View.cafeGroup.IsShown = good != null;
        if (good == null)
            return;
        View.nameLabel.text = good.Name;
        View.detailLabel.text = good.ItemBase?.description ?? "";
        View.priceLabel.Written = Prices.Show(good.Price);
        View.infoLabel.Written = $"{StoreManager.Backpack.Data.GetItemAmount(good.ItemId)}";
        View.categoryLabel.text = Shop?.name ?? "";
        // A sold-out good can still be selected and read about, but its button is disabled.
        View.tipGroup.IsShown = good.AllNum <= 0;
        View.curItemButton.IsEnabled = good.AllNum > 0;
    }
}
