/*
 * Looks everything up by the item's id, so the texts describe a kind of item and not a particular
 * stack with its own attributes.
 */
using System.Globalization;
using Veyra.Config;

namespace Veyra.Play.Inventory;

/// <summary>Shows an item's name, description, price, weight and rarity.</summary>
public sealed class ItemTipWidget : UIWidget<ItemTipWidgetView>
{
    public void SetItemData(int itemId)
    {
        // An unknown id leaves the widget as it was, with the texts of the item before.
        if (!ConfigLoader.ItemMap.TryGetValue(itemId, out var item))
            return;
        View.itemLabelPro.value = item.name;
        // The other table's text serves only if the first is null; an empty description is kept
        // and hides the label.
        var detail = ConfigLoader.ItemBaseMap.GetValueOrDefault(itemId)?.description ?? item.desc;
        View.detailLabelPro.value = detail ?? "";
        View.detailLabelPro.IsShown = !string.IsNullOrEmpty(detail);
        View.priceLabelPro.value = $"¥{MuiUtil.GetMoneyIntString(MuiUtil.GetItemPriceFromTable(itemId))}";
        View.weightLabelPro.value = string.Create(CultureInfo.InvariantCulture, $"{MuiUtil.GetItemWeight(itemId):0.0} kg");
        var quality = MuiUtil.GetItemQuality(itemId);
        View.rarityLabelPro.value = MuiUtil.GetQualityText((ConfigEnum.ItemQuality)quality);
        View.rarityLabelPro.SetTextColor(MuiUtil.GetQualityColor(quality));
        MuiUtil.ShowPicture(View.itemListImage, item.icon).Forget();
    }
}
