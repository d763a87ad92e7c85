using Engine.Drawing;
using Engine.Input;
using Engine.Interface;
using Veyra.Config;

namespace Veyra.Play.Shops;

/// <summary>Opens the panels of shops with shelves.</summary>
public static class ShelfPanel
{
    internal static async Task Open<T>(PanelEnum name, NetObject thing, Shop shop) where T : UIPanel, IShelfPanel, new()
    {
        if (await UIManager.Open<T>(showPanel: false) is not { } panel)
            return;
        panel.Stand(thing, shop);
        await UIManager.Show(name);
    }
}

/// <summary>A panel that shows the goods on an object.</summary>
interface IShelfPanel
{
    void Stand(NetObject thing, Shop shop);
}

/// <summary>
/// Base class of shops with a shelf. The player selects a good with the mouse, a finger or the arrow keys, and buys one at a time. If not
/// all goods fit on the shelf, there are several pages.
/// </summary>
public abstract class ShelfPanel<TView> : ServedPanel<TView>, IShelfPanel where TView : UIView, new()
{
    /// <summary>Maximum distance between a click and a good, in units of the canvas.</summary>
    const float Reach = 70;

    /// <summary>Share of the screen at each side where the pointer turns the view.</summary>
    const float Edge = 0.1f;

    Shelf? shelf;
    NetObject? thing;
    int page;

    /// <summary>True once the pointer has been away from the edges of the screen. It may be at one when the panel opens.</summary>
    bool canTurn;

    protected Shop? Shop { get; private set; }

    protected ShopGoodData? Good => shelf?.Current?.Good;

    /// <summary>Number of goods in a row of the shelf.</summary>
    protected abstract int Columns { get; }

    static List<ShopGoodData> Goods => StoreManager.Shop.Data.ShopGoodList;

    void IShelfPanel.Stand(NetObject thing, Shop shop) => (this.thing, Shop, shelf) = (thing, shop, new Shelf(thing));

    /// <summary>Called when another good is selected, or the player's money or bag has changed.</summary>
    protected abstract void ShowGood(ShopGoodData? good);

    protected override async Task OnShow()
    {
        if (thing.Alive() is not { } stand || Shop == null || !Begin(Shop.name))
            return;
        canTurn = false;
        Visit!.Browse(Shop.shopType switch
        {
            ConfigEnum.ShopType.WeaponShop => CameraMode.WeaponStore,
            ConfigEnum.ShopType.CoffeeShop => CameraMode.CoffeeShop,
            ConfigEnum.ShopType.Restaurant => CameraMode.Restaurant,
            _ => CameraMode.ConvenienceStore,
        }, stand.Transform);
        MuiUtil.ShowGuideTip(new KeyGuide(KeyGuideType.Letter, "#选择", ["←", "→"]), new KeyGuide(KeyGuideType.Enter, "#购买", []),
            new KeyGuide(KeyGuideType.Letter, "#返回", [KeyCaps.Back]));
        // The arrow keys choose a good. Enter must stay with the button that buys it.
        Focus.LeavesArrows = true;
        ListenInput(InputEventId.CommonUIOnUpArrow, () => Step(-Columns));
        ListenInput(InputEventId.CommonUIOnDownArrow, () => Step(Columns));
        ListenInput(InputEventId.CommonUIOnLeftArrow, () => Step(-1));
        ListenInput(InputEventId.CommonUIOnRightArrow, () => Step(1));
        Listen(InventoryEvents.AnyItemUpdate, () => ShowGood(Good));
        Listen(InventoryEvents.UpdateCurrencyAmount, () => ShowGood(Good));
        Listen(ShopEvents.GoodsChanged, () =>
        {
            if (Good is { } good && Goods.Contains(good))
                ShowGood(good);
            else
                ShowGoods().Forget();
        });
        await StoreManager.Shop.Op.GetGlobalShopData(Shop.id, stand.NetId);
        if (HasView)
            await ShowGoods();
    }

    internal Task ShowGoods() => Turn(0);

    protected override void OnUpdate(float deltaTime)
    {
        shelf?.Update(deltaTime);
        var edge = FindEdge();
        canTurn |= edge == default;
        EventManager.SendEvent(CameraEvents.SetCameraMoveDirection, canTurn && Devices.PadInHand == null ? edge : default);
        if (PopupManager.IsAnyPopupShowing)
            return;
        // The position of a finger isn't that of the mouse.
        for (var i = 0; i < Devices.Events.Count; i++)
            if (Devices.Events[i] is { Kind: InputKind.PointerDown, Code: (int)MouseButton.Left } press)
                Point(press.Position / MuiUtil.CanvasScale);
    }

    protected override void OnClose()
    {
        base.OnClose();
        Focus.LeavesArrows = false;
        MuiUtil.ClearGuideTip();
        shelf?.Clear();
    }

    protected async Task Buy()
    {
        if (Good is not { } good || !await Payment.Agree(this, good.Name, good.Price) || !await StoreManager.Shop.Op.Buy((good, 1)))
            return;
        MuiUtil.ShowNotification("#购买成功", true);
        if (HasView)
            ShowGood(Good);
    }

    /// <summary>
    /// Returns the direction from the middle of the screen to the edge that the pointer touches; zero if it touches none.
    /// </summary>
    static Vector2 FindEdge()
    {
        var at = Devices.MousePosition / Graphics.ScreenSize;
        var way = new Vector2(Side(at.X), Side(at.Y));
        return way == default ? way : Vector2.Normalize(way);

        static int Side(float share) => share > 1 - Edge ? 1 : share < Edge ? -1 : 0;
    }

    /// <summary>Selects the good that is nearest to a click or touch.</summary>
    void Point(Vector2 at)
    {
        var (best, nearest) = (-1, Reach);
        for (var i = 0; i < shelf?.Slots.Count; i++)
            if (MuiUtil.CalcWorldPosToUiPos(shelf.Slots[i].Middle, out var seen) && Vector2.Distance(seen, at) is var way && way < nearest)
                (best, nearest) = (i, way);
        if (best >= 0)
            Choose(best);
    }

    void Choose(int index)
    {
        shelf!.Choose(index);
        ShowGood(Good);
    }

    /// <summary>Moves the selection. Beyond the last good, it continues on the next page.</summary>
    void Step(int way)
    {
        if (shelf == null || shelf.Slots.Count == 0)
            return;
        var next = shelf.Chosen + way;
        var pages = (Goods.Count + shelf.Size - 1) / shelf.Size;
        if (next >= 0 && next < shelf.Slots.Count)
            Choose(next);
        else if (pages > 1)
            Turn((page + Math.Sign(way) + pages) % pages).Forget();
    }

    async Task Turn(int next)
    {
        page = next;
        var filling = shelf!.Fill(Goods.OrderBy(static good => good.ShopGoodCfg.sortIndex).Skip(page * Math.Max(shelf.Size, 0)));
        Choose(0);
        await filling;
    }
}
