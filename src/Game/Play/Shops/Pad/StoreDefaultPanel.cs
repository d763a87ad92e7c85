using Engine.Interface;
using Veyra.Config;

namespace Veyra.Play.Shops;

/// A shop on the pad: goods under tabs, and a cart for those that are ordered together.
public sealed class StoreDefaultPanel : UIPanel<StoreDefaultView>
{
    readonly Cart cart = new();
    StoreGoodsListWidget goods = null!;
    StoreCartListWidget lines = null!;
    StoreDefaultDetailPanel? detail;
    ShopGoodData? chosen;
    GoodDisplay? display;
    bool isCartShown;

    /// At a thing that stands somewhere; 0 for a shop that comes to him.
    public static async Task Open(ulong thing, Shop shop)
    {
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
        if (await UIManager.Open<StoreDefaultDetailPanel>() is not { } made || !HasView)
            return;
        detail = made;
        detail.Bind((good, count) => cart.Set(good, cart.CountOf(good) + count), Order);
        display = GoodDisplay.Of(thing, shop);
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
        MuiUtil.ShowBackButton("#商店", () => GoBack());
        Refresh();
    }

    protected override void OnUpdate(float deltaTime) => display?.Update(deltaTime);

    protected override void OnClose()
    {
        display?.End();
        MuiUtil.HideBackButton();
        UIManager.Close(PanelEnum.StoreDefaultDetail).Forget();
        UIManager.Close(PanelEnum.StoreResult).Forget();
    }

    protected override void OnClear()
    {
        goods?.Clear();
        lines?.Clear();
    }

    async Task<T> Add<T>() where T : UIWidget, new()
    {
        var widget = await UIManager.CreateWidget<T>() ?? throw new FileNotFoundException(Phrase.Of("缺少界面 {0}", typeof(T).Name));
        View.storeContentGroup.Add(widget.RootElement!);
        return widget;
    }

    void Show(bool isCart)
    {
        isCartShown = isCart;
        goods.RootElement!.Style.Display = isCart ? Display.None : Display.Flex;
        lines.RootElement!.Style.Display = isCart ? Display.Flex : Display.None;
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
        View.badgeGroup.Style.Display = cart.Pieces > 0 ? Display.Flex : Display.None;
        View.badgeLabel.Written = cart.Pieces < 100 ? $"{cart.Pieces}" : "99+";
        display?.Show(isCartShown || chosen == null || cart.LeftOf(chosen) < 1 ? null : chosen);
        if (isCartShown)
            detail?.ShowCartCost(cart.Price);
        else
            detail?.ShowGoodInfo(chosen, chosen == null ? 0 : cart.LeftOf(chosen));
    }

    /// All that lies in the cart, or the good that he looks at.
    void Order(int count) => Order(isCartShown ? [.. cart.Lines.Select(static line => (line.Key, line.Value))]
        : chosen == null ? [] : [(chosen, count)]).Forget();

    static async Task Order((ShopGoodData, int)[] order)
    {
        if (order.Length > 0 && await UIManager.Open<StoreResultPanel>() is { } result)
            await result.SetOrderInfo(order);
    }
}
