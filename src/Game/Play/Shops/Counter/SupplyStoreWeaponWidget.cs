namespace Veyra.Play.Shops;

/// <summary>Shows the weapons of a counter. Each is bought in a panel of its own.</summary>
public sealed class SupplyStoreWeaponWidget : UIWidget<SupplyStoreWeaponWidgetView>, ISupplyPage
{
    public const int ShopWeaponTab = 3104;

    readonly List<ShopGoodData> goods = [];
    SlotGrid<WeaponAmmoPurchaseWidget> grid = null!;

    public void Refresh()
    {
        goods.Clear();
        goods.AddRange(StoreManager.Shop.Data.OfTab(ShopWeaponTab));
        grid.Refresh();
    }

    protected override async Task OnCreate()
    {
        await UIManager.PreloadWidget<WeaponAmmoPurchaseWidget>();
        grid = new(View.supplyStoreWeaponGridView, goods, static _ => { }, (slot, index) => slot.RefreshWeaponInfo(goods[index]));
    }

    protected override void OnClear() => grid?.Clear();
}
