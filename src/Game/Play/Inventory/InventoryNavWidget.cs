/*
 * Hands the tab's id back to the callback on a press; the highlight changes only when the owner
 * calls ToggleSelectedStyle, as InventoryPanel does for its tabs.
 */
namespace Veyra.Play.Inventory;

/// <summary>A tab of the bag.</summary>
public sealed class InventoryNavWidget : UIWidget<InventoryNavWidgetView>
{
    public int Id { get; private set; }

    public void InitTab(int id, string title, Action<int> onClick)
    {
        Id = id;
        View.navLabelPro.value = title;
        View.inventoryNavButton.onClick = () => onClick(id);
    }

    public void ToggleSelectedStyle(bool isSelected) => View.inventoryNavButton.SetClass("selected", isSelected);
}
