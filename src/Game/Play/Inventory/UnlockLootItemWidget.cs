/*
 * Choosing a cell draws its details through ShowItemInfo, and the button starts a countdown that
 * OnUpdate advances each frame. When the time is up, Unlock sends one request and waits, then ends
 * the appraisal and redraws. Two flags guard this path: isUnlocking blocks a new start or choice,
 * and isAsked stops the countdown while the answer is pending.
 */
using System.Globalization;
using Veyra.Protocol;

namespace Veyra.Play.Inventory;

/// <summary>Shows the player's found items and the details of the selected one, which can be appraised. That takes three seconds.</summary>
public sealed class UnlockLootItemWidget : UIWidget<UnlockLootItemWidgetView>
{
    const float UnlockTime = 3;

    /// <summary>
    /// Filled by TreasureTags.Show, which clears the old tags first, and released in OnClear.
    /// </summary>
    readonly List<LootTagWidget> tags = [];
    /// <summary>
    /// Set in OnCreate, so Show can't be called before that has run.
    /// </summary>
    ChosenCells cells = null!;

    /// <summary>Seconds since the appraisal began.</summary>
    float unlockTime;
    /// <summary>True while an item is being appraised.</summary>
    bool isUnlocking;

    /// <summary>True once the server has been asked for the result.</summary>
    bool isAsked;

    /// <summary>
    /// The count covers all filled cells of the bag, not just the finds.
    /// </summary>
    public void Show(List<Item> finds, string ifEmpty)
    {
        View.emptyLabel.text = ifEmpty;
        View.curLabelPro.value = $"{StoreManager.Backpack.Data.Items.Count}";
        View.maxLabelPro.value = $"/ {StoreManager.Backpack.Data.MaxSlotCount}";
        cells.Show(finds, TreasureTags.IsSealed);
    }

    /// <summary>Asks the server once the time is up. The result comes with the bag's next update.</summary>
    protected override void OnUpdate(float deltaTime)
    {
        if (!isUnlocking || isAsked)
            return;
        unlockTime += deltaTime;
        // After 1.2 seconds the label reads 1.8 and the bar stands at 0.4. The limits keep a long
        // last frame from going below 0 or above 1.
        View.remainingTimeLabelPro.value = Math.Max(UnlockTime - unlockTime, 0).ToString("F1", CultureInfo.InvariantCulture);
        View.unlockProgressBar.SetValue(Math.Min(unlockTime / UnlockTime, 1));
        if (unlockTime >= UnlockTime)
            Unlock().Forget();
    }

    protected override async Task OnCreate()
    {
        cells = new ChosenCells(View.consumableGridViewPro, ShowItemInfo);
        await cells.Begin();
        View.unlockLabelPro.value = "#鉴定";
        View.unlockButton.onClick = () =>
        {
            if (isUnlocking)
                return;
            (isUnlocking, unlockTime) = (true, 0);
            AudioManager.Play2DAudio("Item_Clink");
            ShowItemInfo();
        };
        // The choice is locked during the countdown, so that a click can't swap the item being
        // appraised.
        Listen(ShopEvents.SelectInventoryItem, cell =>
        {
            if (!isUnlocking)
                cells.Choose(cell);
        });
    }

    protected override void OnClear()
    {
        MuiUtil.ClearWidgets(tags);
        cells.Clear();
    }

    async Task Unlock()
    {
        // Set before the first await, so the next frame can't send a second request.
        isAsked = true;
        if (cells.Chosen is { } find)
            await NetCmd.IdentifyTreasure(new IdentifyTreasureReq { CellIndex = find.Index });
        // The answer isn't examined: both flags are reset even if the server refused, and the
        // player can start again.
        isAsked = isUnlocking = false;
        // The view may have gone while the request was pending.
        if (HasView)
            ShowItemInfo();
    }

    void ShowItemInfo()
    {
        var item = cells.Chosen;
        View.emptyGroup.IsShown = item == null;
        View.detailGroup.IsShown = item != null;
        if (item == null)
            return;
        // A sealed item shows its description and "?" for the price; an appraised one shows its
        // price and no description.
        var isSealed = TreasureTags.IsSealed(item);
        View.unlockButton.IsShown = isSealed;
        View.unlockButton.SetClass("disable", isUnlocking);
        View.escapeProgressGroup.IsShown = isUnlocking;
        View.itemLabelPro.value = item.ItemBase?.displayName ?? "";
        View.detailLabelPro.value = isSealed ? item.ItemBase?.description ?? "" : "";
        View.weightLabelLabelPro.value = "#重量";
        View.weightLabelPro.value = MuiUtil.GetItemWeight(item.CfgId).ToString("0.0", CultureInfo.InvariantCulture);
        View.priceLabelPro.value = isSealed ? "?" : MuiUtil.GetMoneyIntString(item.GetItemPrice());
        View.rarityGroup.Style.BackgroundColor = MuiUtil.GetQualityColor(MuiUtil.GetItemQuality(item.CfgId));
        MuiUtil.ShowPicture(View.consumableImage, MuiUtil.GetItemIcon(item.CfgId)).Forget();
        // Replaces the weight set above, so it has to come after it.
        if (TreasureTags.Carats(item) is { } carats)
            (View.weightLabelLabelPro.value, View.weightLabelPro.value) = ("#克拉", carats);
        TreasureTags.Show(item, View.tagGroup, tags).Forget();
    }
}
