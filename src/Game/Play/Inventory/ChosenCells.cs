using Veyra.Protocol;

namespace Veyra.Play.Inventory;

/// <summary>A grid of items from the bag with one selected. The selection stays for as long as the item is in the grid.</summary>
sealed class ChosenCells(MGridViewPro grid, Action changed)
{
    readonly Dictionary<Engine.Interface.Element, InventorySlotWidget> cells = [];
    readonly List<Item?> items = [];

    /// <summary>Bag cell of the selected item; -1 for none.</summary>
    int chosen = -1;

    internal Item? Chosen => items.Find(item => item != null && item.Index == chosen);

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
            if (items[index] is { } item)
                cells[element].SetItemData(item);
            else
                cells[element].ShowEmpty();
            cells[element].ToggleSelectedStyle(items[index] != null && items[index] == Chosen);
        };
    }

    /// <summary>
    /// Replaces the items and adds empty cells behind them. If the selected item is gone, selects the first that matches
    /// <paramref name="isFirst"/>, otherwise the first.
    /// </summary>
    internal void Show(List<Item> things, Predicate<Item> isFirst, int emptyCells = 0)
    {
        items.Clear();
        items.AddRange(things);
        if (Chosen == null)
            chosen = (things.Find(isFirst) ?? things.FirstOrDefault())?.Index ?? -1;
        for (var i = 0; i < emptyCells; i++)
            items.Add(null);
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
