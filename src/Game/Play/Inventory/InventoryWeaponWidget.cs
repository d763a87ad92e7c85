/*
 * Keeps its own list of weapons, from which the grid fills its cells by index. Init replaces the
 * list and refreshes the grid; a press on a cell comes back through Chosen to Choose, which moves
 * the highlight and opens the details.
 */
namespace Veyra.Play.Inventory;

/// <summary>The bag's page of weapons. Pressing a weapon opens a page with its details.</summary>
public sealed class InventoryWeaponWidget : UIWidget<InventoryWeaponWidgetView>
{
    readonly List<Item> items = [];
    WeaponInventoryWidget? chosen;

    public void Init(List<Item> weapons)
    {
        items.Clear();
        // Copied, so that later changes to the caller's list don't shift the indices that the grid
        // uses.
        items.AddRange(weapons);
        View.inventoryWeaponGridView.Refresh(items.Count);
        View.emptyLabel.IsShown = items.Count == 0;
    }

    protected override async Task OnCreate()
    {
        // The grid creates its cells synchronously, so their widget must be loaded beforehand.
        await UIManager.PreloadWidget<WeaponInventoryWidget>();
        View.inventoryWeaponGridView.RegisterWidget(() =>
        {
            var weapon = UIManager.CreateWidgetSync<WeaponInventoryWidget>()!;
            weapon.Chosen = Choose;
            return weapon;
        }, (widget, index) => ((WeaponInventoryWidget)widget).SetItemData(items[index]));
    }

    protected override void OnClear() => View.inventoryWeaponGridView.Dispose();

    void Choose(WeaponInventoryWidget weapon)
    {
        chosen?.ToggleSelectedStyle(false);
        chosen = weapon;
        chosen.ToggleSelectedStyle(true);
        if (weapon.Item is { } item)
            SupplyWeaponStorePanel.Open(item.CfgId, good: null, item as ItemWeapon).Forget();
    }
}
