using Engine.Interface;

namespace Veyra.Play.Shops;

/// Food on a shelf. The good that the player points at tells its name and price.
public sealed class CafePanel : ShelfPanel<CafeView>
{
    protected override int Columns => 5;

    protected override float Distance => 2.8f;

    protected override Task OnOpen()
    {
        View.curItemButton.onClick = () => Buy().Forget();
        ShowGood(null);
        return Task.CompletedTask;
    }

    protected override void ShowGood(ShopGoodData? good)
    {
        View.cafeGroup.Style.Display = good == null ? Display.None : Display.Flex;
        if (good == null)
            return;
        View.nameLabel.text = good.Name;
        View.detailLabel.text = good.ItemBase?.description ?? "";
        View.priceLabel.Written = Prices.Show(good.Price);
        View.infoLabel.Written = $"{StoreManager.Backpack.Data.GetItemAmount(good.ItemId)}";
        View.categoryLabel.text = Shop?.name ?? "";
        View.tipGroup.Style.Display = good.AllNum > 0 ? Display.None : Display.Flex;
        View.curItemButton.IsEnabled = good.AllNum > 0;
    }
}
