using Veyra.Config;

namespace Veyra.Play.Inventory;

/// <summary>Shows an item that the player has received, large and in the middle of the screen.</summary>
public sealed class FullCommonTipsWidget : UIWidget<FullCommonTipsWidgetView>
{
    public async Task SetData(int itemId, int num)
    {
        View.FullCommonTipsWidget.AddClass("item");
        View.tipLabelPro.value = "#Shop_Getitem";
        View.countLabelPro.value = $"{num}";
        await MuiUtil.ShowPicture(View.itemImage, ConfigLoader.ItemMap.TryGetValue(itemId, out var item) ? item.icon : null);
    }

    public void PlayItemTipShowAnim()
    {
        TryPlay("ShowFullCommonTipsDecor");
        TryPlay("ShowFullCommonTipsItem");
        TryPlay("ShowFullCommonTipsText");
    }

    public void PlayItemTipsHideAnim() => TryPlay("HideFullCommonTips");
}
