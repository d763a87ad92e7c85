using System.Globalization;
using Engine.Interface;
using Veyra.Protocol;

namespace Veyra.Play.Inventory;

/// The player's finds, and all that is known of the chosen one. Appraising one takes three seconds.
public sealed class UnlockLootItemWidget : UIWidget<UnlockLootItemWidgetView>
{
    const float UnlockTime = 3;

    readonly Dictionary<Element, InventorySlotWidget> cells = [];
    readonly List<Item> items = [];
    readonly List<LootTagWidget> tags = [];

    /// The cell of the bag whose find is chosen; -1 for none.
    int chosen = -1;

    /// Of the one on the scales: seconds, and whether the server has been asked.
    float unlockTime;
    bool isUnlocking, isAsked;

    Item? Chosen => items.Find(item => item.Index == chosen);

    public void Show(List<Item> finds, string ifEmpty)
    {
        items.Clear();
        items.AddRange(finds);
        View.emptyLabel.text = ifEmpty;
        View.curLabelPro.value = $"{StoreManager.Backpack.Data.Items.Count}";
        View.maxLabelPro.value = $"/ {StoreManager.Backpack.Data.MaxSlotCount}";
        if (Chosen == null)
            chosen = (items.Find(TreasureTags.IsSealed) ?? items.FirstOrDefault())?.Index ?? -1;
        View.consumableGridViewPro.RefreshItems();
        ShowItemInfo();
    }

    /// The answer lies in the bag: with it the find is another one.
    protected override void OnUpdate(float deltaTime)
    {
        if (!isUnlocking || isAsked)
            return;
        unlockTime += deltaTime;
        View.remainingTimeLabelPro.value = Math.Max(UnlockTime - unlockTime, 0).ToString("F1", CultureInfo.InvariantCulture);
        View.unlockProgressBar.SetValue(Math.Min(unlockTime / UnlockTime, 1));
        if (unlockTime >= UnlockTime)
            Unlock().Forget();
    }

    protected override async Task OnCreate()
    {
        await UIManager.PreloadWidget<InventorySlotWidget>();
        View.consumableGridViewPro.itemsSource = items;
        View.consumableGridViewPro.makeItem = () =>
        {
            var widget = UIManager.CreateWidgetSync<InventorySlotWidget>()!;
            cells.Add(widget.RootElement!, widget);
            return widget.RootElement!;
        };
        View.consumableGridViewPro.bindItem = (element, index) =>
        {
            cells[element].SetItemData(items[index]);
            cells[element].ToggleSelectedStyle(items[index].Index == chosen);
        };
        View.unlockLabelPro.value = "#鉴定";
        View.unlockButton.onClick = () =>
        {
            if (isUnlocking)
                return;
            (isUnlocking, unlockTime) = (true, 0);
            AudioManager.Play2DAudio("Item_Clink");
            ShowItemInfo();
        };
        Listen(ShopEvents.SelectInventoryItem, cell =>
        {
            if (isUnlocking || !cells.ContainsValue(cell))
                return;
            chosen = cell.Item?.Index ?? -1;
            foreach (var other in cells.Values)
                other.ToggleSelectedStyle(other == cell);
            ShowItemInfo();
        });
    }

    protected override void OnClear()
    {
        MuiUtil.ClearWidgets(tags);
        foreach (var cell in cells.Values)
            cell.Clear();
    }

    async Task Unlock()
    {
        isAsked = true;
        await NetCmd.IdentifyTreasure(new IdentifyTreasureReq { CellIndex = chosen });
        isAsked = isUnlocking = false;
        if (HasView)
            ShowItemInfo();
    }

    void ShowItemInfo()
    {
        var item = Chosen;
        View.emptyGroup.Style.Display = item == null ? Display.Flex : Display.None;
        View.detailGroup.Style.Display = item == null ? Display.None : Display.Flex;
        if (item == null)
            return;
        var isSealed = TreasureTags.IsSealed(item);
        View.unlockButton.Style.Display = isSealed ? Display.Flex : Display.None;
        View.unlockButton.SetClass("disable", isUnlocking);
        View.escapeProgressGroup.Style.Display = isUnlocking ? Display.Flex : Display.None;
        View.itemLabelPro.value = item.ItemBase?.displayName ?? "";
        View.detailLabelPro.value = isSealed ? item.ItemBase?.description ?? "" : "";
        View.weightLabelLabelPro.value = "#重量";
        View.weightLabelPro.value = MuiUtil.GetItemWeight(item.CfgId).ToString("0.0", CultureInfo.InvariantCulture);
        View.priceLabelPro.value = isSealed ? "?" : MuiUtil.GetMoneyIntString(item.GetItemPrice());
        View.rarityGroup.Style.BackgroundColor = MuiUtil.GetQualityColor(MuiUtil.GetItemQuality(item.CfgId));
        MuiUtil.ShowPicture(View.consumableImage, MuiUtil.GetItemIcon(item.CfgId)).Forget();
        if (TreasureTags.Carats(item) is { } carats)
            (View.weightLabelLabelPro.value, View.weightLabelPro.value) = ("#克拉", carats);
        TreasureTags.Show(item, View.tagGroup, tags).Forget();
    }
}
