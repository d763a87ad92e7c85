/*
 * Connects a grid view to its owner's list and creates a widget whenever the grid asks for an
 * element. The owner changes that list in place and then calls Refresh.
 */
using System.Collections;
using Engine.Interface;

namespace Veyra.Play.Shops;

/// <summary>Fills a grid with widgets of one type, and destroys them together with the grid.</summary>
sealed class SlotGrid<T> where T : UIWidget, new()
{
    readonly Dictionary<Element, T> slots = [];
    readonly MGridViewPro grid;

    internal SlotGrid(MGridViewPro grid, IList items, Action<T> made, Action<T, int> fill)
    {
        this.grid = grid;
        grid.itemsSource = items;
        grid.makeItem = () =>
        {
            var slot = UIManager.CreateWidgetSync<T>()!;
            made(slot);
            slots.Add(slot.RootElement!, slot);
            return slot.RootElement!;
        };
        // The grid hands back only the element, so the dictionary finds the widget whose root it
        // is.
        grid.bindItem = (element, index) => fill(slots[element], index);
    }

    internal void Refresh() => grid.RefreshItems();

    internal void Clear()
    {
        foreach (var slot in slots.Values)
            slot.Clear();
        slots.Clear();
    }
}
