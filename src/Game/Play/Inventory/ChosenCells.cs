using Veyra.Protocol;

namespace Veyra.Play.Inventory;

/// Things of the bag in a grid, one of which is chosen. It stays chosen as long as it is there.
sealed class ChosenCells(MGridViewPro grid, Action changed)
{
    readonly Dictionary<Engine.Interface.Element, InventorySlotWidget> cells = [];
    readonly List<Item> items = [];

    /// The cell of the bag whose thing is chosen; -1 for none.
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

    /// In place of what was shown.
    internal void Show(List<Item> things, Predicate<Item> isFirst)
    {
        items.Clear();
        items.AddRange(things);
        if (Chosen == null)
            chosen = (items.Find(isFirst) ?? items.FirstOrDefault())?.Index ?? -1;
        grid.RefreshItems();
        changed();
    }

    /// Cells of other grids are told of, too.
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
