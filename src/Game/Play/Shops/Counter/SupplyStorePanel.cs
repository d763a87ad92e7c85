/*
 * Combines tab buttons with pages that are made when their tab is first selected. OnShow loads the
 * shop's data, then ShowGoods hides the tabs without goods and picks the one to start with. Select
 * records the tab in selected, finds or makes its page and shows it. Events about items, money and
 * goods reach only the selected page, through RefreshPage. Pages are kept in a dictionary and
 * hidden when not in use, until OnClear clears them.
 */
namespace Veyra.Play.Shops;

/// <summary>A shop counter, with tabs for the goods it sells and for the player's items that it buys.</summary>
public sealed class SupplyStorePanel : ServedPanel<SupplyStoreView>
{
    readonly Dictionary<SupplyStoreTab, SupplyStoreNavWidget> tabs = [];
    readonly Dictionary<SupplyStoreTab, UIWidget> pages = [];
    /// <summary>
    /// Starts as None, so the first call of Select is not taken for a repeated one.
    /// </summary>
    SupplyStoreTab selected;

    public enum SupplyStoreTab { None, Weapon, Consumable, Sell }

    /// <summary>ID of the shop in the table Shop.</summary>
    public int ShopId { get; set; } = 33;

    /// <summary>Whether the panel opens with the tab for selling.</summary>
    public bool OpenSelling { get; set; }

    /// <summary>Whether this counter also buys items.</summary>
    public bool BuysFinds { get; set; } = true;

    public static async Task Open(int shop, bool isSelling, bool buysFinds)
    {
        if (await UIManager.Open<SupplyStorePanel>(showPanel: false) is not { } panel)
            return;
        (panel.ShopId, panel.OpenSelling, panel.BuysFinds) = (shop, isSelling, buysFinds);
        // The options must be set by now, because OnShow and ShowGoods read them.
        await UIManager.Show(PanelEnum.SupplyStore);
    }

    /// <summary>Shows the goods without asking the server. Used by picture tests.</summary>
    internal void ShowGoods()
    {
        // The tab for selling does not depend on the shop's goods, so it is shown without looking
        // for any.
        foreach (var (tab, widget) in tabs)
            widget.RootElement!.IsShown = tab == SupplyStoreTab.Sell || StoreManager.Shop.Data.OfTab(TabOf(tab)).Any();
        // If no tab is shown, the default pair has the key None. Select then returns, because tabs
        // has no such key.
        var first = tabs.FirstOrDefault(static tab => tab.Value.RootElement!.IsShown).Key;
        Select(OpenSelling ? SupplyStoreTab.Sell : first).Forget();
    }

    protected override async Task OnOpen()
    {
        View.sellAllButton.onClick = () => (pages.GetValueOrDefault(SupplyStoreTab.Sell) as SupplyStoreSellWidget)?.ToggleAll();
        View.sellAllGroup.IsShown = false;
        foreach (var tab in new[] { SupplyStoreTab.Weapon, SupplyStoreTab.Consumable, SupplyStoreTab.Sell })
            if (await UIManager.CreateWidget<SupplyStoreNavWidget>() is { } widget && HasView)
            {
                tabs[tab] = widget;
                widget.SetTitle(tab, () => Select(tab).Forget());
                // Stays hidden until ShowGoods knows which tabs have goods.
                widget.RootElement!.IsShown = false;
                View.navGroup.Add(widget.RootElement!);
            }
    }

    protected override async Task OnShow()
    {
        if (!Begin("#商店"))
            return;
        MuiTool.EffectTool?.ToggleScreenBlackBlurEffect(true);
        Listen(InventoryEvents.AnyItemUpdate, RefreshPage);
        Listen(InventoryEvents.UpdateCurrencyAmount, RefreshPage);
        Listen(ShopEvents.GoodsChanged, RefreshPage);
        Listen(ShopEvents.RefreshSelectAllButton, isAll => View.sellAllLabelPro.value = isAll ? "#清空待售" : "#全选");
        await StoreManager.Shop.Op.GetGlobalShopData(ShopId);
        if (!HasView)
            return;
        // Removed before ShowGoods, so that the tab cannot be selected. It is cleared here because
        // OnClear no longer finds it in tabs.
        if (!BuysFinds && tabs.Remove(SupplyStoreTab.Sell, out var unwanted))
        {
            View.navGroup.Remove(unwanted.RootElement!);
            unwanted.Clear();
        }
        ShowGoods();
    }

    protected override void OnClose()
    {
        base.OnClose();
        MuiTool.EffectTool?.ToggleScreenBlackBlurEffect(false);
    }

    protected override void OnClear()
    {
        MuiUtil.ClearWidgets(tabs);
        foreach (var page in pages.Values)
            page.Clear();
    }

    static int TabOf(SupplyStoreTab tab) => tab == SupplyStoreTab.Weapon
        ? SupplyStoreWeaponWidget.ShopWeaponTab : SupplyStoreConsumableWidget.ShopConsumableTab;

    /// <summary>
    /// Does nothing while the selected tab has no page yet.
    /// </summary>
    void RefreshPage() => (pages.GetValueOrDefault(selected) as ISupplyPage)?.Refresh();

    /// <summary>Selects a tab. If the player selects another one while its page is loading, the later one is shown.</summary>
    async Task Select(SupplyStoreTab tab)
    {
        if (tab == selected || !tabs.ContainsKey(tab))
            return;
        selected = tab;
        foreach (var (other, widget) in tabs)
            widget.ToggleSelectedStyle(other == tab);
        if (!pages.TryGetValue(tab, out var page))
        {
            page = await Make(tab);
            // Two calls for one tab can wait here together, as when the player goes from Weapon to
            // Consumable and back before the first page is made. TryAdd keeps the page that is
            // ready first, and the other one is cleared.
            if (page == null || !HasView || !pages.TryAdd(tab, page))
            {
                page?.Clear();
                return;
            }
            View.contentGroup.Add(page.RootElement!);
        }
        // Compares with selected and not with tab, because the player may have chosen another tab
        // during the wait. The new page then stays hidden until it is selected.
        foreach (var (other, widget) in pages)
            widget.RootElement!.IsShown = other == selected;
        View.sellAllGroup.IsShown = selected == SupplyStoreTab.Sell;
        RefreshPage();
    }

    static async Task<UIWidget?> Make(SupplyStoreTab tab) => tab switch
    {
        SupplyStoreTab.Weapon => await UIManager.CreateWidget<SupplyStoreWeaponWidget>(),
        SupplyStoreTab.Consumable => await UIManager.CreateWidget<SupplyStoreConsumableWidget>(),
        _ => await UIManager.CreateWidget<SupplyStoreSellWidget>(),
    };
}
