/*
 * Lets a list that works in rows show a grid. MakeItem builds a strip with one slot per column,
 * and BindItem turns the row index into item indices and fills the slots. The view's makeItem and
 * bindItem must be set together; with neither, each row is a plain label for one item.
 */
using Engine.Interface;

namespace Veyra.Base.Interface;

/// <summary>Creates each row of the list as a strip of slots, and fills the slots with the items of that row.</summary>
public class GridViewController(MGridViewPro gridView) : ListViewController(gridView)
{
    public MGridViewPro GridView => gridView;

    public override int Count => gridView.RowCount;

    public override Element MakeItem()
    {
        if (gridView.makeItem == null)
            return gridView.bindItem == null ? new Label()
                : throw new NotImplementedException("You must specify makeItem if bindItem is specified.");
        // The strip itself ignores the pointer, so only its slots can react.
        var row = new Element { Picking = Picking.Ignore };
        row.Style.FlexDirection = FlexDirection.Row;
        for (var i = 0; i < gridView.MaxColumnCount; i++)
            row.Add(gridView.makeItem());
        return row;
    }

    public override void BindItem(Element row, int index)
    {
        if (gridView.bindItem == null)
        {
            if (gridView.makeItem != null)
                throw new NotImplementedException("You must specify bindItem if makeItem is specified.");
            ((Label)row).Text = ItemsSource![index]?.ToString() ?? "null";
            return;
        }
        row.ClearClasses();
        row.Style.PaddingBottom = gridView.VerticalSpace;
        // With four slots, row 2 starts at item 8. If there are ten items, slots 0 and 1 show
        // items 8 and 9, and the other two are hidden.
        var start = index * row.Children.Count;
        for (var i = 0; i < row.Children.Count; i++)
        {
            var slot = row.Children[i];
            var isUsed = start + i < ItemsSource!.Count;
            slot.IsShown = isUsed;
            if (!isUsed)
                continue;
            gridView.bindItem(slot, start + i);
            // The first slot has no margin, so the space appears only between columns.
            slot.Style.MarginLeft = i == 0 ? 0 : gridView.HorizontalSpace;
        }
    }
}
