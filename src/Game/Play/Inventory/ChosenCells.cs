using Veyra.Protocol;

namespace Veyra.Play.Inventory;

/// <summary>A grid of items from the bag, one of which is chosen. It stays chosen as long as it is in the grid.</summary>
sealed class ChosenCells(MGridViewPro grid, Action changed)
{
    readonly Dictionary<Engine.Interface.Element, InventorySlotWidget> cells = [];
    readonly List<Item> items = [];

    /// <summary>Bag cell of the chosen item; -1 if none.</summary>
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
    /// Replaces the items in the grid. If the chosen one is gone, the first that matches is chosen, or else the first of all.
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

    /// <summary>Chooses a cell. Cells of other grids are ignored, because the event reaches all grids.</summary>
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
