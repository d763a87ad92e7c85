using Veyra.Play.Inventory;

namespace Veyra.Play.Driving.Trunk;

/// <summary>An item in the bag or in the trunk. A click moves it to the other one.</summary>
public sealed class TrunkSlotWidget : UIWidget<TrunkSlotWidgetView>
{
    internal void Show(Item item, Action moved)
    {
        View.nameLabel.text = item.ItemBase?.displayName ?? "";
        View.amountLabel.text = item.Amount > 1 ? $"{item.Amount}" : "";
        View.moveButton.onClick = moved;
        MuiUtil.ShowPicture(View.itemImage, MuiUtil.GetItemIcon(item.CfgId)).Forget();
    }
}
