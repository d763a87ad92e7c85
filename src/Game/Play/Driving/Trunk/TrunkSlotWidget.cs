using Veyra.Play.Inventory;

namespace Veyra.Play.Driving.Trunk;

/// A thing in the bag or in the trunk. Pressed, it goes over.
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
