using System.Globalization;
using Veyra.Config;

namespace Veyra.Play.Inventory;

/// Says what a thing is.
public sealed class ItemTipWidget : UIWidget<ItemTipWidgetView>
{
    public void SetItemData(int itemId)
    {
        if (!ConfigLoader.ItemMap.TryGetValue(itemId, out var item))
            return;
        View.itemLabelPro.value = item.name;
        View.detailLabelPro.value = !string.IsNullOrEmpty(item.desc) ? item.desc
            : string.Create(CultureInfo.InvariantCulture, $"¥{MuiUtil.GetMoneyIntString(MuiUtil.GetItemPriceFromTable(itemId))}   {MuiUtil.GetItemWeight(itemId):0.0} kg");
        MuiUtil.ShowPicture(View.itemListImage, item.icon).Forget();
    }
}
