/*
 * Shows a category's picture on a button: SetTabInfo supplies picture and click action, while
 * ToggleSelectStyle only sets the button's selected state.
 */
using Veyra.Config;

namespace Veyra.Play.Wardrobe;

/// <summary>A tab for one category of clothes.</summary>
public sealed class StoreClothingSlotNavWidget : UIWidget<StoreClothingSlotNavWidgetView>, ITab
{
    public void SetTabInfo(CreateRoleButton row, Action onClick)
    {
        View.storeSlotNavButton.onClick = onClick;
        MuiUtil.ShowPicture(View.storeSlotNavImage, row.sVG).Forget();
    }

    public void ToggleSelectStyle(bool isSelected) => View.storeSlotNavButton.selected = isSelected;
}
