/*
 * Keeps at most one chosen good per slot, previews it on the character model and offers the sum
 * for payment. OnOpen must have created the tabs before SetShopInfo fills them. Toggle and Reset
 * change the selection and the model, then Refresh updates the grid and the price in the detail
 * panel. Purchase hands the selection to the bill, and KeepBought moves goods into the worn outfit
 * once they are owned.
 */
using Veyra.Config;
using PartType = Veyra.Config.ConfigEnum.AvatarPartType;

namespace Veyra.Play.Wardrobe;

/// <summary>Lets the player combine an outfit from a shop's clothes, one for each slot, and pay for all of them together.</summary>
public sealed class StoreClothingPanel : UIPanel<StoreClothingView>
{
    const int ClothingTabs = 2;

    readonly Dictionary<PartType, Ware> chosen = [];
    Ware[] wares = [], offered = [];
    TabRow<StoreClothingSlotNavWidget> tabs = null!;
    StoreClothingDetailPanel? detail;
    BodyPartsMap model = null!;
    Dictionary<PartType, int> worn = [];

    long Total => chosen.Values.Sum(static ware => ware.Price);

    /// <summary>Sets the goods and the character that tries them on.</summary>
    public async Task SetShopInfo(BodyPartsMap model, IEnumerable<Ware> goods)
    {
        (this.model, worn, wares) = (model, new(model.sourcePartList), [.. goods]);
        // Rows for which this shop has no goods get no tab, so a selected tab has at least one
        // ware to list.
        var rows = ConfigLoader.CreateRoleButtonMap.Values.Where(row => row.type == ClothingTabs && WaresOf(row).Length > 0).ToArray();
        if (await tabs.Fill(rows.Length, (tab, i) => tab.SetTabInfo(rows[i], () => SelectTab(i, rows[i]))) && rows.Length > 0)
            SelectTab(0, rows[0]);
    }

    public override bool GoBack()
    {
        UIManager.Close(PanelEnum.StoreClothingDetail).Forget();
        return base.GoBack();
    }

    protected override async Task OnOpen()
    {
        tabs = new TabRow<StoreClothingSlotNavWidget>(View.navGroup);
        await UIManager.PreloadWidget(WidgetEnum.StoreClothingSlotWidget);
        // The callback reads the offered array when a slot is refreshed, so this one registration
        // also serves later tab changes.
        View.storeSlotGridView.RegisterWidget(static () => UIManager.CreateWidgetSync<StoreClothingSlotWidget>()!,
            (slot, index) => ((StoreClothingSlotWidget)slot).RefreshPartInfo(offered[index], IsChosen(offered[index]), Toggle));
        Listen(WardrobeEvents.OwnClothingChanged, KeepBought);
        detail = await UIManager.Open<StoreClothingDetailPanel>();
        detail?.Init(() => Purchase().Forget(), Reset);
    }

    protected override void OnClose() => View.storeSlotGridView.Dispose();

    protected override void OnClear() => tabs?.Clear();

    Ware[] WaresOf(CreateRoleButton tab) => Array.FindAll(wares, ware => tab.scrollViewElem.Contains((int)ware.Slot));

    bool IsChosen(Ware ware) => chosen.GetValueOrDefault(ware.Slot) == ware;

    void SelectTab(int index, CreateRoleButton row)
    {
        tabs.Choose(index);
        offered = WaresOf(row);
        Refresh();
    }

    /// <summary>Selects a good, or deselects it and restores the previous clothes in its slot.</summary>
    void Toggle(Ware ware)
    {
        if (ware.IsOwned)
            return;
        if (!IsChosen(ware))
        {
            // A second good for the same slot replaces the first, so the total counts only the
            // later one: 800, not 1250 + 800.
            chosen[ware.Slot] = ware;
            model.ChangePart(ware.Part!.id).Forget();
        }
        else
        {
            chosen.Remove(ware.Slot);
            // If the worn outfit has part 12 in this slot, part 12 returns; without an entry the
            // slot is emptied.
            if (worn.TryGetValue(ware.Slot, out var own))
                model.ChangePart(own).Forget();
            else
                model.DetachPart(ware.Slot);
        }
        Refresh();
    }

    void Reset()
    {
        chosen.Clear();
        model.ApplyPartList([.. worn.Select(static part => (part.Key, part.Value))]).Forget();
        Refresh();
    }

    /// <summary>Keeps the clothes that were bought when the selection is reset.</summary>
    void KeepBought()
    {
        // Copied to an array first, because the loop removes entries from the dictionary that is
        // being filtered.
        foreach (var ware in chosen.Values.Where(static ware => ware.IsOwned).ToArray())
        {
            // From here on, deselecting or resetting falls back to the bought part.
            worn[ware.Slot] = ware.Part!.id;
            chosen.Remove(ware.Slot);
        }
        Refresh();
    }

    void Refresh()
    {
        View.storeSlotGridView.Refresh(offered.Length);
        detail?.ShowCurrentCost(Total);
    }

    async Task Purchase()
    {
        // The selection isn't cleared here: goods stay chosen until KeepBought finds them owned,
        // so unticked or refused ones remain.
        if (chosen.Count > 0 && await UIManager.Open<StoreClothingResultPanel>() is { } receipt)
            receipt.SetPartList(chosen.Values);
    }
}
