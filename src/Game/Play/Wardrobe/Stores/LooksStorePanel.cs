using System.Numerics;
using Engine.Interface;
using Veyra.Config;
using Veyra.Protocol;
using PartType = Veyra.Config.ConfigEnum.AvatarPartType;

namespace Veyra.Play.Wardrobe;

/// <summary>
/// Base class of shops for clothes and hairstyles. The player tries on the goods, which isn't visible to others before the purchase.
/// </summary>
public abstract class LooksStorePanel<TView> : UIPanel<TView> where TView : UIView, new()
{
    const float ClickPause = 1;

    readonly List<Ware> wares = [], offered = [];
    readonly Dictionary<Element, OutfitStoreSlotWidget> shown = [];
    StoreElements elements = null!;
    TabRow<ClothingNavWidget> tabs = null!;
    TabRow<ClothingViceNavWidget> slots = null!;
    StoreRedeemWidget redeem = null!;
    ItemTipWidget tip = null!;
    Fitting? fitting;
    LoadedParts? loaded;
    Ware? chosen;
    Vector2 lastPoint;
    int dragging = -1;
    bool isSending;

    /// <summary>The place where the player is served. If null, the player stays at the current position.</summary>
    public StorePlace? Place { get; set; }

    /// <summary>Type of the rows in the table CreateRoleButton that are used as tabs.</summary>
    protected abstract int TabType { get; }

    protected abstract string Title { get; }

    /// <summary>The slot whose tab is selected at the beginning.</summary>
    protected virtual PartType FirstSlot => default;

    /// <summary>Whether the first good of a slot is tried on automatically if the player wears none of them.</summary>
    protected abstract bool SuggestsFirst { get; }

    protected abstract StoreElements FindElements();

    protected abstract Task<IEnumerable<Ware>> Fetch(int gender);

    /// <summary>Returns whether the player must still hand over items to get the good.</summary>
    protected abstract bool IsLocked(Ware ware);

    /// <summary>Returns the text of the purchase button.</summary>
    protected abstract string Offer(Ware ware);

    protected abstract void Redeem(StoreRedeemWidget box, Ware ware, Action take);

    /// <summary>Closes the details of a required item or, if none are shown, the shop.</summary>
    public override bool GoBack()
    {
        if (!elements.ItemInfo.IsShown)
            return base.GoBack();
        ShowTip(null);
        return true;
    }

    protected override async Task OnOpen()
    {
        elements = FindElements();
        tabs = new TabRow<ClothingNavWidget>(elements.Tabs);
        slots = new TabRow<ClothingViceNavWidget>(elements.Slots);
        elements.Confirm.SetClickInterval(ClickPause);
        elements.Confirm.onClick = () => Confirm().Forget();
        elements.Close.onClick = () => ShowTip(null);
        elements.Camera.On<PointerDownEvent>(BeginTurn);
        elements.Camera.On<PointerMoveEvent>(Turn);
        elements.Camera.On<PointerUpEvent>(EndTurn);
        elements.Redeem.Picking = elements.ItemInfo.Picking = Picking.Ignore;
        redeem = await Add<StoreRedeemWidget>(elements.Redeem);
        tip = await Add<ItemTipWidget>(elements.ItemInfo);
        await UIManager.PreloadWidget<OutfitStoreSlotWidget>();
        elements.Grid.itemsSource = offered;
        elements.Grid.makeItem = MakeSlot;
        elements.Grid.bindItem = (slot, index) =>
            shown[slot].SetItemData(offered[index], offered[index] == chosen, IsLocked(offered[index]));
        ShowTip(null);
        Refresh();
    }

    protected override async Task OnShow()
    {
        if (PlayerManager.Controller.Alive() is not { Data.BaseInfo: { } info } player)
        {
            UIManager.Close(this).Forget();
            return;
        }
        fitting ??= new Fitting(player, Place, () =>
        {
            if (isOpen)
                UIManager.Close(this).Forget();
        });
        UIManager.Open<CashPanel>().Forget();
        MuiUtil.ShowBackButton(Title, () => UIManager.Close(this).Forget());
        Listen<Dictionary<int, AvatarPartData>>(info, DataSignalType.AvatarPartListUpdate, _ => Refresh());
        Listen(WardrobeEvents.OwnClothingChanged, Refresh);
        Listen(WardrobeEvents.SalonStoreUnlocked, Refresh);
        Listen(InventoryEvents.UpdateCurrencyAmount, Refresh);
        Listen(InventoryEvents.AnyItemUpdate, Refresh);
        Listen(ShopEvents.SelectInventoryItem, ShowTip);
        var all = await Fetch((int)info.Gender);
        if (HasView)
            await ShowWares(all);
    }

    protected override void OnClose()
    {
        fitting?.End();
        loaded?.Release();
        MuiUtil.HideBackButton();
        UIManager.Close(PanelEnum.Cash).Forget();
    }

    protected override void OnClear()
    {
        tabs?.Clear();
        slots?.Clear();
        redeem?.Clear();
        tip?.Clear();
        foreach (var slot in shown.Values)
            slot.Clear();
    }

    static async Task<T> Add<T>(Element group) where T : UIWidget, new()
    {
        var widget = await UIManager.CreateWidget<T>() ?? throw new FileNotFoundException(Phrase.Of("缺少界面 {0}", typeof(T).Name));
        group.Add(widget.RootElement!);
        return widget;
    }

    Element MakeSlot()
    {
        var widget = UIManager.CreateWidgetSync<OutfitStoreSlotWidget>()!;
        widget.Clicked = ware => TryOn(ware).Forget();
        shown.Add(widget.RootElement!, widget);
        return widget.RootElement!;
    }

    /// <summary>Shows the goods in tabs. Tabs without any goods are left out.</summary>
    internal async Task ShowWares(IEnumerable<Ware> all)
    {
        wares.Clear();
        wares.AddRange(all);
        loaded?.Release();
        loaded = new LoadedParts(wares.Select(static ware => ware.Part!));
        var rows = ConfigLoader.CreateRoleButtonMap.Values.Where(row => row.type == TabType && SlotsOf(row).Length > 0).ToArray();
        if (await tabs.Fill(rows.Length, (tab, i) => tab.SetTabInfo(i, rows[i], i => SelectTab(i, rows[i]).Forget())) && rows.Length > 0)
        {
            var first = Math.Max(Array.FindIndex(rows, row => row.scrollViewElem.Contains((int)FirstSlot)), 0);
            await SelectTab(first, rows[first]);
        }
    }

    CreateRoleSubButton[] SlotsOf(CreateRoleButton tab) =>
        [.. tab.scrollViewElem.Select(ConfigLoader.CreateRoleSubButtonMap.GetValueOrDefault).OfType<CreateRoleSubButton>()
            .Where(row => wares.Exists(ware => (int)ware.Slot == row.avatarPart))];

    async Task SelectTab(int index, CreateRoleButton row)
    {
        tabs.Choose(index);
        var rows = SlotsOf(row);
        if (!await slots.Fill(rows.Length, (slot, i) => slot.SetSubTabInfo(i, rows[i], i => SelectSlot(i).Forget())))
            return;
        // The slots are hidden if there is only one.
        elements.Slots.IsShown = rows.Length > 1;
        await SelectSlot(0);
    }

    /// <summary>Selects a slot. Restores the player's clothes and lists the goods, beginning with the one that is worn.</summary>
    async Task SelectSlot(int index)
    {
        slots.Choose(index);
        var slot = slots[index].AvatarPart;
        offered.Clear();
        if (BodyParts.PartTypeCfg[slot].canBeTakeOff)
            offered.Add(new Ware(slot));
        offered.AddRange(wares.Where(ware => ware.Slot == slot).OrderByDescending(static ware => ware.IsWorn));
        PlayerManager.Controller.Alive()?.DressAgain();
        var worn = offered.FindIndex(static ware => ware.IsWorn);
        chosen = null;
        elements.Grid.RefreshItems();
        elements.Grid.ScrollToItem(0);
        if (worn >= 0 || SuggestsFirst)
            await TryOn(offered[Math.Max(worn, 0)]);
        else
            Refresh();
    }

    async Task TryOn(Ware ware)
    {
        chosen = ware;
        ShowTip(null);
        Refresh();
        if (fitting?.Body is not { } body)
            return;
        if (ware.Part == null)
            body.DetachPart(ware.Slot);
        else
            await body.ChangePart(ware.Part.id);
        fitting?.Admire(ware.Slot);
    }

    /// <summary>
    /// Buys or puts on the selected good. Only one request is possible at a time. If it is refused, the player's own clothes are restored.
    /// </summary>
    async Task Confirm()
    {
        if (isSending || chosen is not { IsWorn: false } ware)
            return;
        if (!ware.IsOwned && !ware.IsAffordable)
        {
            MuiUtil.Refuse("#银行账户余额不足，无法购买");
            return;
        }
        isSending = true;
        Refresh();
        var isTaken = await Take(ware);
        isSending = false;
        if (!HasView)
            return;
        if (!isTaken)
            PlayerManager.Controller.Alive()?.DressAgain();
        Refresh();
    }

    /// <summary>Sends the request. Returns false if it was refused; the player has then seen the reason.</summary>
    static async Task<bool> Take(Ware ware)
    {
        if (ware.Part == null)
            return (await NetCmd.UnwearClothing(new UnwearClothingReq { Part = (int)ware.Slot })).IsOk();
        if (ware.IsOwned)
            return (await NetCmd.WearClothing(new WearClothingReq { ItemId = ware.ItemId })).IsOk();
        if (!await StoreManager.Shop.Op.Buy((ware.Good!, 1)))
            return false;
        MuiUtil.ShowNotification("#购买成功", true);
        return true;
    }

    void Refresh()
    {
        elements.Grid.RefreshItems();
        var isLocked = chosen != null && IsLocked(chosen);
        elements.Redeem.IsShown = isLocked;
        elements.Confirm.IsShown = chosen != null && !isLocked;
        if (chosen == null)
            return;
        elements.Confirm.IsEnabled = !isSending && !chosen.IsWorn;
        elements.ConfirmLabel.value = Offer(chosen);
        if (isLocked)
            Redeem(redeem, chosen, () => Confirm().Forget());
    }

    /// <summary>Shows the details of an item that is part of the price, or hides them if it is null.</summary>
    void ShowTip(InventorySlotWidget? thing)
    {
        elements.Close.IsShown = elements.ItemInfo.IsShown = thing != null;
        if (thing != null)
            tip.SetItemData(thing.ItemId);
    }

    void BeginTurn(PointerDownEvent e)
    {
        if (dragging >= 0)
            return;
        dragging = e.PointerId;
        lastPoint = e.Position;
        Pointers.Capture(e.PointerId, elements.Camera);
    }

    void Turn(PointerMoveEvent e)
    {
        if (e.PointerId != dragging)
            return;
        fitting?.Turn(e.Position - lastPoint);
        lastPoint = e.Position;
    }

    void EndTurn(PointerUpEvent e)
    {
        if (e.PointerId != dragging)
            return;
        dragging = -1;
        Pointers.Release(e.PointerId, elements.Camera);
    }
}
