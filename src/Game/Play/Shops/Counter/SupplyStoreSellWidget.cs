/*
 * Lets the player pick cells of the bag and sells them in one request. Refresh filters and sorts
 * the bag into offered, the list behind the grid, while picked holds the cell numbers of the
 * selection. Each change of the selection ends in ShowPicked, which groups the picked items into
 * lines, adds up the total and reports whether all are selected. Picked cells that the filters
 * hide stay picked, and Sell includes them.
 */
using Veyra.Config;
using Veyra.Protocol;
using Item = Veyra.Play.Inventory.Item;

namespace Veyra.Play.Shops;

/// <summary>Shows the items that the counter buys from the player. The player selects cells of the bag and sells them together.</summary>
public sealed class SupplyStoreSellWidget : UIWidget<SupplyStoreSellWidgetView>, ISupplyPage
{
    /// <summary>
    /// Stands for no restriction, both as a kind and as a quality.
    /// </summary>
    const int All = -1;

    /// <summary>Types of items that a counter buys, with their names.</summary>
    static readonly (int Flag, string Name)[] kinds =
    [
        (All, "#全部"), (ConfigConst.GameplayFlag.ENTITY_ITEM_TREASURE, "#宝物"),
        (ConfigConst.GameplayFlag.ENTITY_ITEM_EQUIP_CONSUMABLE, "#消耗品"),
        (ConfigConst.GameplayFlag.ENTITY_ITEM_EQUIP_WEAPON_AMMO, "#子弹"),
    ];

    readonly List<BtnNavWidget> tabs = [];
    readonly List<Item> offered = [];
    readonly HashSet<int> picked = [];
    SlotGrid<SupplyStoreSlotWidget> grid = null!;
    SupplyStoreSellFilterWidget? filter;
    IGrouping<int, Item>[] lines = [];
    int kind = All, quality = All;
    bool isSending;

    /// <summary>Whether all items that match the current filters are selected.</summary>
    public bool IsAllSelected => offered.Count > 0 && offered.TrueForAll(item => picked.Contains(item.Index));

    static IReadOnlyDictionary<int, Item> Bag => StoreManager.Backpack.Data.Items;

    public void Refresh()
    {
        // Cells that are now empty must go before ShowPicked runs, because it looks up each picked
        // cell in Bag and would throw.
        picked.RemoveWhere(static cell => !Bag.ContainsKey(cell));
        offered.Clear();
        offered.AddRange(Bag.Values.Where(item => IsSold(item, kind) && (quality == All || MuiUtil.GetItemQuality(item.CfgId) == quality))
            .OrderByDescending(static item => item.GetItemPrice() * item.Amount)
            .ThenByDescending(static item => MuiUtil.GetItemQuality(item.CfgId))
            .ThenBy(static item => item.CfgId));
        grid.Refresh();
        ShowPicked();
    }

    public void ToggleAll()
    {
        // Clearing also drops picks that the filters hide, while selecting all adds the offered
        // cells to the earlier picks.
        if (IsAllSelected)
            picked.Clear();
        else
            picked.UnionWith(offered.Select(static item => item.Index));
        grid.Refresh();
        ShowPicked();
    }

    protected override async Task OnCreate()
    {
        await UIManager.PreloadWidget<SupplyStoreSlotWidget>();
        grid = new(View.sellGridView, offered, slot => slot.Clicked = Pick, (slot, index) =>
        {
            slot.RefreshBackpackItem(offered[index], index);
            slot.ToggleSellingStyle(picked.Contains(offered[index].Index));
        });
        // The callback reads lines when the list is drawn, so ShowPicked assigns lines before it
        // refreshes the view.
        View.saleItemsScrollView.RegisterWidget<SupplyStoreSellItemWidget>((line, index) =>
            line.RefreshItemInfo([.. lines[index]], Unpick));
        View.sellButton.onClick = () => Sell().Forget();
        foreach (var (flag, name) in kinds)
            if (await UIManager.CreateWidget<BtnNavWidget>() is { } tab && HasView)
            {
                tab.Init(flag, name, ChooseKind);
                tab.SetSelected(flag == kind);
                tabs.Add(tab);
                View.titleGroup.Add(tab.RootElement!);
            }
        if (await UIManager.CreateWidget<SupplyStoreSellFilterWidget>() is not { } made || !HasView)
            return;
        filter = made;
        filter.Init(chosen =>
        {
            quality = chosen;
            Refresh();
        });
        View.titleGroup.Add(filter.RootElement!);
    }

    protected override void OnClear()
    {
        MuiUtil.ClearWidgets(tabs);
        filter?.Clear();
        grid?.Clear();
    }

    /// <summary>Returns whether counters buy this item.</summary>
    internal static bool IsSold(Item item) => IsSold(item, All);

    /// <summary>
    /// Weapons and items without a positive price or flags are refused for every kind. For All, one
    /// flag from kinds is enough.
    /// </summary>
    static bool IsSold(Item item, int kind) => item is not ItemWeapon && item.GetItemPrice() > 0 && item.ItemBase?.itemFlags is { } flags
        && (kind == All ? kinds.Any(one => flags.Contains(one.Flag)) : flags.Contains(kind));

    void ChooseKind(int flag)
    {
        kind = flag;
        foreach (var tab in tabs)
            tab.SetSelected(tab.Index == flag);
        Refresh();
    }

    void Pick(int index)
    {
        // A position in the grid changes with filters and sorting, so the selection keeps the cell
        // number of the bag instead.
        var cell = offered[index].Index;
        // Remove returns false if the cell was not picked, so a click switches the state.
        if (!picked.Remove(cell))
            picked.Add(cell);
        grid.Refresh();
        ShowPicked();
    }

    void Unpick(IEnumerable<int> cells)
    {
        picked.ExceptWith(cells);
        grid.Refresh();
        ShowPicked();
    }

    /// <summary>Lists the selected items, with one line for each type.</summary>
    void ShowPicked()
    {
        lines = [.. picked.Select(static cell => Bag[cell]).GroupBy(static item => item.CfgId)];
        View.emptyListHintLabelPro.IsShown = lines.Length == 0;
        // Counts in hundredths, as Prices.Show expects: cells of 5 and 2 items at price 30 give
        // 15000 + 6000 = 21000. The cast to long comes before the multiplication, so that large
        // amounts do not overflow an int.
        var total = lines.Sum(static line => line.Sum(static item => (long)item.GetItemPrice() * item.Amount * 100));
        View.totalAmountLabelPro.value = Prices.Show(total);
        View.saleItemsScrollView.Refresh<SupplyStoreSellItemWidget>(lines.Length);
        View.sellButton.IsEnabled = lines.Length > 0 && !isSending;
        EventManager.SendEvent(ShopEvents.RefreshSelectAllButton, IsAllSelected);
    }

    /// <summary>Sells the selected items. They stay selected until the server has removed them from the bag.</summary>
    async Task Sell()
    {
        if (isSending || picked.Count == 0)
            return;
        isSending = true;
        // Disabled at once. If the selection changes during the wait, ShowPicked keeps the button
        // disabled because of isSending.
        View.sellButton.IsEnabled = false;
        var request = new SellItemPatchReq();
        // Each cell is sold with its whole amount, and a cell that is no longer in the bag is left
        // out.
        foreach (var cell in picked)
            if (Bag.TryGetValue(cell, out var item))
                request.SellItemList.Add(new SellItemInfo { CellIndex = cell, ItemNum = item.Amount });
        var answer = await NetCmd.SellItemPatch(request);
        // Reset before Refresh, so that ShowPicked can enable the button again. After a refusal
        // the selection is kept for another try.
        isSending = false;
        if (answer.IsOk())
        {
            AudioManager.PlayPurchaseSound();
            MuiUtil.ShowNotification("#SellItemsSuccess", true);
            picked.Clear();
        }
        if (HasView)
            Refresh();
    }
}
