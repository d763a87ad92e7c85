/*
 * Shows a shop's goods by tab in a grid and reports the selected one through a callback. Init
 * creates a button for each tab found in the configuration and selects the first. SelectTab calls
 * Renew, which fetches the goods of the tab, and Renew calls SelectGood, which redraws the grid
 * and reports the good.
 */
using Veyra.Config;

namespace Veyra.Play.Shops;

/// <summary>The goods of one tab, with their prices and the remaining stock.</summary>
public sealed class StoreGoodsListWidget : UIWidget<StoreGoodsListWidgetView>
{
    readonly List<StoreSlotNavWidget> tabs = [];
    readonly List<ShopGoodData> goods = [];
    SlotGrid<StoreSlotWidget> grid = null!;
    Action<ShopGoodData>? select;
    Cart cart = new();
    int chosen, tab;

    public async Task Init(List<int> tabIds, Cart cart, Action<ShopGoodData> select)
    {
        (this.cart, this.select) = (cart, select);
        foreach (var tab in tabIds)
            if (ConfigLoader.ShopTabMap.TryGetValue(tab, out var row) && await UIManager.CreateWidget<StoreSlotNavWidget>() is { } widget
                && HasView)
            {
                widget.Init(row, SelectTab);
                tabs.Add(widget);
                View.navGroup.Add(widget.RootElement!);
            }
        // The stock shown in the slots is what the cart leaves over.
        Listen(ShopEvents.CartChanged, () => grid.Refresh());
        if (tabs.Count > 0)
            SelectTab(tabs[0].Tab);
    }

    /// <summary>Shows the goods and their stock after they were loaded again.</summary>
    internal void Renew()
    {
        // Refilled in place, because the grid was given this very list.
        goods.Clear();
        goods.AddRange(StoreManager.Shop.Data.OfTab(tab));
        // Keeps the position, not the good. If position 7 was chosen and 5 goods remain, it
        // becomes 4; with none left, 0.
        SelectGood(Math.Clamp(chosen, 0, Math.Max(goods.Count - 1, 0)));
    }

    protected override async Task OnCreate()
    {
        await UIManager.PreloadWidget<StoreSlotWidget>();
        grid = new(View.storeSlotGridView, goods, slot => slot.Clicked = SelectGood,
            (slot, index) => slot.SetInfo(goods[index], cart.LeftOf(goods[index]), index, index == chosen));
    }

    protected override void OnClear()
    {
        MuiUtil.ClearWidgets(tabs);
        grid?.Clear();
    }

    void SelectTab(int tab)
    {
        foreach (var widget in tabs)
            widget.SetSelected(widget.Tab == tab);
        (this.tab, chosen) = (tab, 0);
        Renew();
    }

    void SelectGood(int index)
    {
        chosen = index;
        grid.Refresh();
        // In an empty tab the index 0 equals the count, so nothing is reported.
        if (index < goods.Count)
            select?.Invoke(goods[index]);
    }
}
