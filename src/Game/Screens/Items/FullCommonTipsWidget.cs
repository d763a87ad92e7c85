/*
 * Fills a large tip with the count and picture of one item, and starts its show and hide
 * animations. SetData comes first and is awaited, so that the picture has been dealt with before
 * the animation starts.
 */
using Veyra.Framework.UI;
using Veyra.Gameplay.Config;

namespace Veyra.Gameplay.Modules.UI;

/// One thing that the player has got, large in the middle of the screen.
public sealed class FullCommonTipsWidget : UIWidget
{
    public override WidgetEnum Name => WidgetEnum.FullCommonTipsWidget;

    public override Type ViewType => typeof(FullCommonTipsWidgetView);

    public async Task SetData(int itemId, int num)
    {
        var view = (FullCommonTipsWidgetView)_baseView!;
        view.FullCommonTipsWidget.AddClass("item");
        view.tipLabelPro.value = "#Shop_Getitem";
        view.countLabelPro.value = $"{num}";
        // An id that ItemMap doesn't know passes null as the picture; heading and count are set
        // all the same.
        await MuiUtil.ShowPicture(view.itemImage, ConfigLoader.ItemMap.TryGetValue(itemId, out var item) ? item.icon : null);
    }

    public void PlayItemTipShowAnim()
    {
        TryPlay("ShowFullCommonTipsDecor");
        TryPlay("ShowFullCommonTipsItem");
        TryPlay("ShowFullCommonTipsText");
    }

    public void PlayItemTipsHideAnim() => TryPlay("HideFullCommonTips");
}
