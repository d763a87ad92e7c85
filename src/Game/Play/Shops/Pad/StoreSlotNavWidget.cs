using Veyra.Config;

namespace Veyra.Play.Shops;

/// A tab of the pad's shop.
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
