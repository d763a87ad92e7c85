using Veyra.Protocol;

namespace Veyra.Play.Inventory;

/// <summary>A grid of items from the bag with one selected. The selection stays for as long as the item is in the grid.</summary>
sealed class ChosenCells(MGridViewPro grid, Action changed)
{
    readonly Dictionary<Engine.Interface.Element, InventorySlotWidget> cells = [];
    readonly List<Item> items = [];

    /// <summary>Bag cell of the selected item; -1 for none.</summary>
    int chosen = -1;

    internal Item? Chosen => items.Find(item => item.Index == chosen);

    internal async Task Begin()
    {
        await UIManager.PreloadWidget<InventorySlotWidget>();
        grid.itemsSource = items;
        grid.makeItem = () =>
        {
            var widget = UIManager.CreateWidgetSync<InventorySlotWidget>()!;
            cells.Add(widget.RootElement!, widget);
            return widget.RootElement!;
        };
        grid.bindItem = (element, index) =>
        {
            cells[element].SetItemData(items[index]);
            cells[element].ToggleSelectedStyle(items[index].Index == chosen);
        };
    }

    /// <summary>
    /// Replaces the items. If the selected one is gone, selects the first that matches <paramref name="isFirst"/>, otherwise the first.
    /// </summary>
    internal void Show(List<Item> things, Predicate<Item> isFirst)
    {
        items.Clear();
        items.AddRange(things);
        if (Chosen == null)
            chosen = (items.Find(isFirst) ?? items.FirstOrDefault())?.Index ?? -1;
        grid.RefreshItems();
        changed();
    }

    /// <summary>Selects a cell's item. Ignores the cells of other grids, whose events arrive here, too.</summary>
    internal void Choose(InventorySlotWidget cell)
    {
        if (!cells.ContainsValue(cell))
            return;
        chosen = cell.Item?.Index ?? -1;
        foreach (var other in cells.Values)
            other.ToggleSelectedStyle(other == cell);
        changed();
    }

    internal void Clear()
    {
        foreach (var cell in cells.Values)
            cell.Clear();
    }
}
