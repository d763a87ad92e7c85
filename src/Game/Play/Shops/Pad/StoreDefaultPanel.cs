/*
 * Loads a shop's goods and lets the player browse them in tabs, collect them in a cart and order
 * them. Open loads the data before the tablet appears, then Init opens the detail panel, creates
 * the model display and fills the tabs. Both list widgets share this panel's cart, whose changes
 * arrive as CartChanged and lead to Refresh. Refresh derives the badge, the model and the detail
 * panel from the cart, the chosen good and the visible list. Orders go on to StoreResultPanel.
 */
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Shops;

/// <summary>A shop on the tablet, with goods in tabs and a cart.</summary>
public sealed class StoreDefaultPanel : UIPanel<StoreDefaultView>
{
    readonly Cart cart = new();
    StoreGoodsListWidget goods = null!;
    StoreCartListWidget lines = null!;
    /// <summary>
    /// Null until Init has opened it. Refresh already runs before that, in OnOpen.
    /// </summary>
    StoreDefaultDetailPanel? detail;
    ShopGoodData? chosen;
    /// <summary>
    /// Null if the shop has no place for a model, and again after EndDisplay.
    /// </summary>
    GoodDisplay? display;
    bool isCartShown;

    /// <summary>Whether this panel shows the player's money. In the city, the HUD does.</summary>
    bool showsMoney;

    /// <summary>Opens a shop. <paramref name="thing"/> is the ID of the object where the player shops, or 0 if there is none.</summary>
    public static async Task Open(ulong thing, Shop shop)
    {
        // Must finish first, because a shop without goods doesn't open the tablet at all.
        await StoreManager.Shop.Op.GetGlobalShopData(shop.id, thing);
        if (StoreManager.Shop.Data.ShopGoodList.Count > 0 && await MuiPadTool.TryOpenPad<StoreDefaultPanel>() is { } panel)
            await panel.Init(shop, NetObjectManager.Objects.GetValueOrDefault(thing));
    }

    public override bool GoBack()
    {
        MuiPadTool.TryClosePad().Forget();
        return true;
    }

    internal async Task Init(Shop shop, NetObject? thing)
    {
        View.titleLabel.Text = shop.name;
        MuiUtil.ShowPicture(View.storeLogoImage, ConfigLoader.ShopTabMap.GetValueOrDefault(shop.tabs.FirstOrDefault())?.icon).Forget();
        if (await UIManager.Open<StoreDefaultDetailPanel>() is not { } made || !HasView)
            return;
        detail = made;
        // Cart.Set expects the new total, so the chosen count is added to what is already there: 3
        // in the cart and 2 chosen give 5. Cart.Set also cuts the sum to the stock.
        detail.Bind((good, count) => cart.Set(good, cart.CountOf(good) + count), Order);
        display = GoodDisplay.Of(thing, shop);
        // Selects the first good along the way, which calls Refresh. The detail panel and the
        // display are set before, so that they can show it right away.
        await goods.Init(shop.tabs, cart, Select);
        Show(isCart: false);
    }

    protected override async Task OnOpen()
    {
        View.listButton.onClick = () => Show(isCart: false);
        View.cartButton.onClick = () => Show(isCart: true);
        goods = await Add<StoreGoodsListWidget>();
        lines = await Add<StoreCartListWidget>();
        lines.Bind(cart);
        Listen(ShopEvents.CartChanged, Refresh);
        Listen(ShopEvents.GoodsChanged, () =>
        {
            // The quantities are cut to the new stock before the list is drawn, as the remaining
            // stock it shows depends on them.
            cart.Renew(StoreManager.Shop.Data.ShopGoodList);
            goods.Renew();
        });
        Listen(PlayerEvents.PlayerDespawn, Interrupt);
        Listen(ConnectionEvents.ConnectionRecovered_Temporary, Interrupt);
        Listen(ConnectionEvents.ConnectionRecovered_LongTime, Interrupt);
        Listen(PlayerEvents.PlayerStateChanged, state =>
        {
            if (ShopVisit.IsStruck(state))
                Interrupt();
        });
        Listen(SceneCmd.TeleportToPointNtf, _ => Interrupt());
        MuiUtil.ShowBackButton("#商店", () => GoBack());
        // Kept for OnClose, so that this panel closes the money display only if it opened it.
        showsMoney = !UIManager.IsOpen(PanelEnum.HudDefault);
        if (showsMoney)
            UIManager.Open<CashPanel>().Forget();
        Refresh();
    }

    protected override void OnUpdate(float deltaTime) => display?.Update(deltaTime);

    protected override void OnClose()
    {
        EndDisplay();
        MuiUtil.HideBackButton();
        if (showsMoney)
            UIManager.Close(PanelEnum.Cash).Forget();
        UIManager.Close(PanelEnum.StoreDefaultDetail).Forget();
        UIManager.Close(PanelEnum.StoreResult).Forget();
    }

    protected override void OnClear()
    {
        // The widgets are null if the panel is cleared before OnOpen has created them.
        goods?.Clear();
        lines?.Clear();
    }

    /// <summary>Ends the view of the goods at once and puts the tablet away.</summary>
    void Interrupt()
    {
        // GoBack closes the tablet without waiting, so the camera and the player are restored
        // first rather than left to OnClose, which then finds no display.
        EndDisplay();
        GoBack();
    }

    void EndDisplay()
    {
        display?.End();
        // Makes a second call do nothing. Otherwise End would change the camera settings again.
        display = null;
    }

    async Task<T> Add<T>() where T : UIWidget, new()
    {
        // Fails here rather than leaving goods or lines null for the methods that use them
        // unchecked.
        var widget = await UIManager.CreateWidget<T>() ?? throw new FileNotFoundException(Phrase.Of("缺少界面 {0}", typeof(T).Name));
        View.storeContentGroup.Add(widget.RootElement!);
        return widget;
    }

    void Show(bool isCart)
    {
        isCartShown = isCart;
        goods.RootElement!.IsShown = !isCart;
        lines.RootElement!.IsShown = isCart;
        View.listButton.SetSelectedClass(!isCart);
        View.cartButton.SetSelectedClass(isCart);
        Refresh();
    }

    void Select(ShopGoodData good)
    {
        chosen = good;
        Refresh();
    }

    void Refresh()
    {
        View.badgeGroup.IsShown = cart.Pieces > 0;
        // 99 pieces show as 99, 100 as 99+.
        View.badgeLabel.Written = cart.Pieces < 100 ? $"{cart.Pieces}" : "99+";
        // No model appears beside the cart, nor for a good whose whole stock is in it. The detail
        // panel hides in that second case too.
        display?.Show(isCartShown || chosen == null || cart.LeftOf(chosen) < 1 ? null : chosen);
        if (isCartShown)
            detail?.ShowCartCost(cart.Price);
        else
            detail?.ShowGoodInfo(chosen, chosen == null ? 0 : cart.LeftOf(chosen));
    }

    /// <summary>Orders the content of the cart, or the selected good.</summary>
    void Order(int count) => Order(isCartShown ? [.. cart.Lines.Select(static line => (line.Key, line.Value))]
        : chosen == null ? [] : [(chosen, count)]).Forget();

    static async Task Order((ShopGoodData, int)[] order)
    {
        // An empty cart, or no chosen good, gives an empty order, and no result panel opens.
        if (order.Length > 0 && await UIManager.Open<StoreResultPanel>() is { } result)
            await result.SetOrderInfo(order);
    }
}
