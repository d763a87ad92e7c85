/*
 * Loads the goods of one fixed shop and shows each as a widget in a wrapping list. OnOpen prepares
 * the layout and preloads the widget, so that ShowGoods can create the packs synchronously. A
 * click on a pack opens ShopPopupConPanel, which asks before buying.
 */
using Veyra.Config;

namespace Veyra.Play.Shops;

/// <summary>Sells game money for diamonds. Available everywhere. Nothing is sold for real money.</summary>
public sealed class ShopPanel : ServedPanel<ShopView>
{
    /// <summary>ID of this shop in the table Shop.</summary>
    const int Mall = 9;

    readonly List<ShopDollarSelectionWidget> packs = [];

    protected override async Task OnOpen()
    {
        View.goodsScrollView.LayInRows();
        View.shopNavGroup.IsShown = false;
        await UIManager.PreloadWidget<ShopDollarSelectionWidget>();
    }

    protected override async Task OnShow()
    {
        // False if the visit has already begun, so showing the panel again doesn't add the packs
        // twice.
        if (!Begin("#商城"))
            return;
        MuiTool.EffectTool?.ToggleScreenBlackBlurEffect(true);
        await StoreManager.Shop.Op.GetGlobalShopData(Mall);
        // The view may be gone by the time the goods arrive.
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
        base.OnClose();
        // The question is a panel of its own and would otherwise stay open.
        UIManager.Close(PanelEnum.ShopPopupCon).Forget();
        MuiTool.EffectTool?.ToggleScreenBlackBlurEffect(false);
    }

    protected override void OnClear() => MuiUtil.ClearWidgets(packs);

    static async Task Choose(ShopGoodData good)
    {
        if (await UIManager.Open<ShopPopupConPanel>() is { } question)
            await question.Init(good);
    }
}
