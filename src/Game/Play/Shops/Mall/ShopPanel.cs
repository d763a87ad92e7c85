using Veyra.Config;

namespace Veyra.Play.Shops;

/// Money for diamonds, from everywhere. Nothing is sold for real money.
public sealed class ShopPanel : UIPanel<ShopView>
{
    /// A row of the table Shop.
    const int Mall = 9;

    readonly List<ShopDollarSelectionWidget> packs = [];
    ShopVisit? visit;

    protected override async Task OnOpen()
    {
        View.goodsScrollView.LayInRows();
        View.shopNavGroup.Style.Display = Engine.Interface.Display.None;
        await UIManager.PreloadWidget<ShopDollarSelectionWidget>();
    }

    protected override async Task OnShow()
    {
        if (visit != null || PlayerManager.Controller.Alive() is not { } player)
            return;
        visit = new ShopVisit(player, () =>
        {
            if (isOpen)
                Leave();
        });
        MuiUtil.ShowBackButton("#商城", Leave);
        UIManager.Open<CashPanel>().Forget();
        MuiTool.EffectTool?.ToggleScreenBlackBlurEffect(true);
        await StoreManager.Shop.Op.GetGlobalShopData(Mall);
        if (HasView)
            ShowGoods();
    }

    internal void ShowGoods()
    {
        foreach (var good in StoreManager.Shop.Data.ShopGoodList)
        {
            var pack = UIManager.CreateWidgetSync<ShopDollarSelectionWidget>()!;
            pack.Init(good, () => Choose(good).Forget());
            packs.Add(pack);
            View.goodsScrollView.AddElement(pack.RootElement!);
        }
    }

    protected override void OnClose()
    {
        visit?.End();
        MuiUtil.HideBackButton();
        UIManager.Close(PanelEnum.Cash).Forget();
        UIManager.Close(PanelEnum.ShopPopupCon).Forget();
        MuiTool.EffectTool?.ToggleScreenBlackBlurEffect(false);
    }

    protected override void OnClear() => MuiUtil.ClearWidgets(packs);

    void Leave() => UIManager.Close(this).Forget();

    static async Task Choose(ShopGoodData good)
    {
        if (await UIManager.Open<ShopPopupConPanel>() is { } question)
            await question.Init(good);
    }
}
