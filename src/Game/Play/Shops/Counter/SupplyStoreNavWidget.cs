/*
 * Shows one tab button, whose text depends on the tab and whose click runs the given action; tabs
 * other than Weapon and Consumable get the text for selling.
 */
using Tab = Veyra.Play.Shops.SupplyStorePanel.SupplyStoreTab;

namespace Veyra.Play.Shops;

/// <summary>A tab of a shop counter.</summary>
public sealed class SupplyStoreNavWidget : UIWidget<SupplyStoreNavWidgetView>
{
    public void SetTitle(Tab tab, Action onClick)
    {
        View.navLabelPro.value = tab switch { Tab.Weapon => "#武器", Tab.Consumable => "#消耗品", _ => "#卖掉" };
        View.supplyStoreNavButton.onClick = onClick;
    }

    public void ToggleSelectedStyle(bool isSelected) => View.supplyStoreNavButton.SetClass("selected", isSelected);
}
