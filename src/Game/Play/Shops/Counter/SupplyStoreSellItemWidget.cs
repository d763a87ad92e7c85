/*
 * Shows several cells with one type of item as a single line with their total amount and price,
 * and cancels them all with one button. The array must not be empty, because name and picture come
 * from its first cell.
 */
namespace Veyra.Play.Shops;

/// <summary>A type of item that the player has selected for sale.</summary>
public sealed class SupplyStoreSellItemWidget : UIWidget<SupplyStoreSellItemWidgetView>
{
    public void RefreshItemInfo(Item[] cells, Action<IEnumerable<int>> cancel)
    {
        var first = cells[0];
        View.itemNameLabelPro.value = first.ItemBase?.displayName ?? "";
        View.quantityLabelPro.value = $"×{cells.Sum(static cell => cell.Amount)}";
        View.priceLabelPro.value = Prices.Show(cells.Sum(static cell => (long)cell.GetItemPrice() * cell.Amount * 100));
        MuiUtil.ShowPicture(View.itemListImage, MuiUtil.GetItemIcon(first.CfgId)).Forget();
        var places = cells.Select(static cell => cell.Index).ToArray();
        View.cancelSellButton.onClick = () => cancel(places);
    }
}
