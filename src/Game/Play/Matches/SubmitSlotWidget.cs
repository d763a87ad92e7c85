/*
 * Shows a piece of loot with its amount, total price and weight. A click on the slot selects it
 * and opens a tip, whose callback removes the selection; the other button passes the item to the
 * caller's submit action.
 */
using System.Globalization;

namespace Veyra.Play.Matches;

/// <summary>A piece of loot that the player can look at and put into the locker.</summary>
public sealed class SubmitSlotWidget : UIWidget<SubmitSlotWidgetView>
{
    public void SetItem(Inventory.Item item, Action<Inventory.Item> submit)
    {
        View.submitSlotButton.onClick = () =>
        {
            SetSelected(true);
            PrizeTip.Show(RootElement!, item.CfgId, () => SetSelected(false)).Forget();
        };
        View.submitButton.onClick = () => submit(item);
        // All five classes are set anew, so a slot that is filled again loses its old rarity.
        for (var i = 1; i <= 5; i++)
            View.submitSlotButton.SetClass($"rarity{i}", i == MuiUtil.GetItemQuality(item.CfgId));
        var name = item.ItemBase?.displayName ?? "";
        View.submitLabelLabelPro.value = item.Amount > 1 ? $"{Phrase.Of(name)} ×{item.Amount}" : name;
        View.itemPriceLabelPro.value = MuiUtil.GetMoneyIntString(MuiUtil.GetItemPriceFromTable(item.CfgId) * item.Amount);
        View.weightLabelPro.value = string.Create(CultureInfo.InvariantCulture, $"{ConfigPanel.WeightOf(item):0.0} kg");
        MuiUtil.ShowPicture(View.itemImage, MuiUtil.GetItemIcon(item.CfgId)).Forget();
    }

    void SetSelected(bool isSelected)
    {
        // The tip's callback may come after the view is gone.
        if (HasView)
            View.submitSlotButton.SetSelectedClass(isSelected);
    }
}
