/*
 * Shows one shop tab as a picture button that passes the tab's ID to the callback from Init;
 * StoreGoodsListWidget compares Tab to decide which button is marked.
 */
using Veyra.Config;

namespace Veyra.Play.Shops;

/// <summary>A tab of the shop on the tablet.</summary>
public sealed class StoreSlotNavWidget : UIWidget<StoreSlotNavWidgetView>
{
    public int Tab { get; private set; }

    public void Init(ShopTab row, Action<int> onClick)
    {
        Tab = row.id;
        View.storeSlotNavButton.onClick = () => onClick(Tab);
        MuiUtil.ShowPicture(View.storeSlotNavImage, row.icon).Forget();
    }

    public void SetSelected(bool isSelected) => View.storeSlotNavButton.SetSelectedClass(isSelected);
}
