/*
 * Connects a grid of items with a pane of details and buttons. Show hands the items to
 * ChosenCells, which keeps or picks the selection and calls ShowItemInfo; a click on a cell
 * arrives as an event and ends in the same method. The buttons read the selection when they are
 * pressed, so they act on the current item. OnCreate must come before Show, as it creates the
 * cells.
 */
using System.Globalization;
using Engine.Interface;
using Veyra.Config;

namespace Veyra.Play.Inventory;

/// <summary>The bag's page for everything but weapons: the items of a tab, and the details and actions of the selected one.</summary>
public sealed class InventoryConsumableWidget : UIWidget<InventoryConsumableWidgetView>
{
    /// <summary>Row of the table ItemAction for taking an item into the hand.</summary>
    const int Hold = 7;

    /// <summary>Row of the table ItemAction for showing an item to others.</summary>
    const int Display = 9;

    static readonly Color room = ColorEx.FromHex("#FFFFFF"), full = ColorEx.FromHex("#FF5C4D");

    readonly List<LootTagWidget> tags = [];
    ChosenCells cells = null!;
    (Item?, int? Kind, int? Amount, int? Price, bool IsBroken) shown = (null, 0, 0, 0, false);

    static StoreBackpackOperation Bag => StoreManager.Backpack.Op;

    /// <summary>
    /// With 12 items in a bag of 40 cells, passing all 12 adds 28 empty cells; passing fewer adds
    /// none.
    /// </summary>
    public void Show(List<Item> things, string ifEmpty)
    {
        View.emptyLabel.text = ifEmpty;
        var bag = StoreManager.Backpack.Data;
        View.curLabelPro.value = $"{bag.Items.Count}";
        // The number changes colour once no cell is free, for example at 40 of 40.
        View.curLabelPro.SetTextColor(bag.Items.Count < bag.MaxSlotCount ? room : full);
        View.maxLabelPro.value = $"/ {bag.MaxSlotCount}";
        // The tab of all items also shows the free cells of the bag.
        cells.Show(things, static _ => true, things.Count == bag.Items.Count ? Math.Max(bag.MaxSlotCount - things.Count, 0) : 0);
    }

    protected override async Task OnCreate()
    {
        cells = new ChosenCells(View.consumableGridViewPro, ShowItemInfo);
        await cells.Begin();
        View.displayButton.onClick = UseOrDisplay;
        View.dropButton.onClick = () =>
        {
            if (cells.Chosen is { } item)
                Bag.DropItem(item.Index, 1, null);
        };
        View.holdButton.onClick = () =>
        {
            if (cells.Chosen is not { } item)
                return;
            Bag.TakeInHand(item);
            UIManager.Close(PanelEnum.Inventory).Forget();
        };
        Listen(ShopEvents.SelectInventoryItem, cells.Choose);
    }

    protected override void OnClear()
    {
        MuiUtil.ClearWidgets(tags);
        cells.Clear();
    }

    void ShowItemInfo()
    {
        var item = cells.Chosen;
        var isBroken = StoreBackpackData.IsBroken(item);
        // Skips the work, including loading the picture and tags, if nothing visible has changed.
        // Amount, price and condition are compared because they can change while the item stays
        // selected. The field starts with zeros instead of nulls, so the first call gets through
        // even without an item.
        if (shown == (item, item?.CfgId, item?.Amount, item?.GetItemPrice(), isBroken))
            return;
        shown = (item, item?.CfgId, item?.Amount, item?.GetItemPrice(), isBroken);
        View.emptyGroup.IsShown = item == null;
        View.detailGroup.IsShown = item != null;
        if (item == null)
            return;
        var row = item.ItemBase;
        View.itemLabelPro.value = row?.displayName ?? item.Cfg?.name ?? "";
        View.detailLabelPro.value = row?.description ?? "";
        // Items with carats show those; others show the weight of the whole stack, so three pieces
        // of 0.4 give 1.2 kg.
        View.weightLabelPro.value = TreasureTags.Carats(item) is { } carats ? $"{carats} {Phrase.Of("克拉")}"
            : string.Create(CultureInfo.InvariantCulture, $"{MuiUtil.GetItemWeight(item.CfgId) * item.Amount:0.0} kg");
        View.priceLabelPro.value = MuiUtil.GetMoneyIntString(item.GetItemPrice());
        View.priceGroup.IsShown = SupplyStoreSellWidget.IsSold(item);
        TreasureTags.Show(item, View.tagGroup, tags).Forget();
        View.rarityGroup.Style.BackgroundColor = MuiUtil.GetQualityColor(MuiUtil.GetItemQuality(item.CfgId));
        MuiUtil.ShowPicture(View.consumableImage, MuiUtil.GetItemIcon(item.CfgId)).Forget();
        var isEaten = IsEaten(item);
        // The button has two uses, and its label follows the same test as UseOrDisplay.
        View.displayLabelPro.value = isEaten ? UseWords.Of(item.CfgId) : "#展示";
        // The condition matters only for weapons whose row doesn't allow holding: an allowed item
        // keeps the button even when broken.
        var canHold = Allows(item, Hold) || item is ItemWeapon && !isBroken;
        View.holdButton.IsShown = canHold;
        View.displayButton.IsShown = isEaten || Allows(item, Display);
        View.dropButton.IsShown = Allows(item, ItemActions.Drop);
    }

    /// <summary>
    /// An item without a row allows nothing.
    /// </summary>
    static bool Allows(Item item, int action) => item.ItemBase?.actionArray.Contains(action) == true;

    static bool IsEaten(Item item) => Allows(item, ItemActions.Use) || Allows(item, ItemActions.Drink);

    /// <summary>Uses the item, which keeps the bag open, or closes the bag so that the player is seen showing the item.</summary>
    void UseOrDisplay()
    {
        if (cells.Chosen is not { } item)
            return;
        if (IsEaten(item))
        {
            Bag.UseItem(item.Index, null);
            return;
        }
        // Showing an item starts only from walking or crouching; a missing player also ends in the
        // notice.
        if (PlayerManager.Controller.Alive() is not { FsmComp.CurrentState: MoveState or CrouchState } player)
        {
            MuiUtil.ShowNotification("#当前状态不可用", true);
            return;
        }
        UIManager.Close(PanelEnum.Inventory).Forget();
        // Stored before the change of state, so that the id is already there when the new state
        // begins.
        player.GlobalDataComp.SetShowItemStateId(item.CfgId);
        player.FsmComp.ChangeState<ShowItemState>();
    }
}
