/*
 * Copies one tab of the shop's data into goods, shows it in a grid and describes the good at
 * position chosen. Refresh renews the list and both displays, Choose moves the selection, and Buy
 * orders one unit of it. OnCreate must have made the grid before Refresh or Choose runs.
 */
using System.Globalization;
using Engine.Interface;

namespace Veyra.Play.Shops;

/// <summary>Shows the consumables of a counter and the details of the selected one. They are bought one at a time.</summary>
public sealed class SupplyStoreConsumableWidget : UIWidget<SupplyStoreConsumableWidgetView>, ISupplyPage
{
    public const int ShopConsumableTab = 3108;

    readonly List<ShopGoodData> goods = [];
    SlotGrid<SupplyStoreSlotWidget> grid = null!;
    int chosen;

    /// <summary>
    /// Null for an empty list, where chosen is 0 and so not below the count.
    /// </summary>
    ShopGoodData? Chosen => chosen < goods.Count ? goods[chosen] : null;

    public void Refresh()
    {
        goods.Clear();
        goods.AddRange(StoreManager.Shop.Data.OfTab(ShopConsumableTab));
        // Keeps the selection inside a list that has become shorter: with 3 goods left, 5 becomes
        // 2. Max holds the upper limit at 0 for an empty list, since Clamp throws if the maximum
        // is below the minimum.
        chosen = Math.Clamp(chosen, 0, Math.Max(goods.Count - 1, 0));
        grid.Refresh();
        ShowDetail();
    }

    protected override async Task OnCreate()
    {
        await UIManager.PreloadWidget<SupplyStoreSlotWidget>();
        grid = new(View.consumableGridView, goods, slot => slot.Clicked = Choose, (slot, index) =>
        {
            slot.RefreshConsumableItem(goods[index], index);
            slot.ToggleSelectedStyle(index == chosen);
        });
        View.pruchaseButton.onClick = () => Buy().Forget();
    }

    /// <summary>
    /// The grid is still null if the widget is cleared while OnCreate is preloading.
    /// </summary>
    protected override void OnClear() => grid?.Clear();

    void Choose(int index)
    {
        chosen = index;
        grid.Refresh();
        ShowDetail();
    }

    void ShowDetail()
    {
        View.infoGroup.Style.Visibility = View.pruchaseButton.Style.Visibility = Chosen == null ? Visibility.Hidden : Visibility.Visible;
        if (Chosen is not { } good)
            return;
        View.itemLabelPro.value = good.Name;
        View.detailLabelPro.value = good.ItemBase?.description ?? "";
        View.priceLabelPro.value = Prices.Show(good.Price);
        View.quantityLabelPro.value = $"{StoreManager.Backpack.Data.GetItemAmount(good.ItemId)}";
        View.weightLabelPro.value = string.Create(CultureInfo.InvariantCulture, $"{MuiUtil.GetItemWeight(good.ItemId):0.0#} kg");
        View.rarityGroup.Style.BackgroundColor = MuiUtil.GetQualityColor(MuiUtil.GetItemQuality(good.ItemId));
        View.pruchaseButton.IsEnabled = !StoreManager.Shop.Op.IsBusy && good.AllNum > 0;
        MuiUtil.ShowPicture(View.consumableImage, MuiUtil.GetItemIcon(good.ItemId)).Forget();
    }

    async Task Buy()
    {
        if (Chosen is not { } good)
            return;
        var buying = StoreManager.Shop.Op.Buy((good, 1));
        // Draws the details while the purchase is running, so the button follows IsBusy. They are
        // drawn again after the answer.
        ShowDetail();
        if (await buying)
            MuiUtil.ShowNotification("#购买成功", true);
        if (HasView)
            ShowDetail();
    }
}
