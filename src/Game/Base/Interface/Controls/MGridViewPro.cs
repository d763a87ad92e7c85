/*
 * Lays out items as a list whose rows hold several slots, with a GridViewController supplied to
 * the base list. The number of columns follows from the content width, the slot width and the
 * horizontal space. FitColumns runs when the content's geometry changes and renews the rows only
 * if that number differs from the stored one.
 */
using System.Collections;
using Engine.Interface;

namespace Veyra.Base.Interface;

/// <summary>Shows any number of items in rows and columns. Only the rows near the visible part are created.</summary>
public class MGridViewPro : ListView
{
    /// <summary>
    /// The column count at the last refresh by FitColumns; 0 means that no width was known yet.
    /// </summary>
    int columns;

    public MGridViewPro()
    {
        ScrollView.ContentContainer.On<GeometryChangedEvent>(_ => FitColumns());
    }

    public Func<Element>? makeItem { get; set { field = value; Rebuild(); } }

    public Action<Element, int>? bindItem { get; set { field = value; RefreshItems(); } }

    public IList? itemsSource { get => ItemsSource; set => ItemsSource = value; }

    public Action<Element, int>? unbindItem { get => UnbindItem; set => UnbindItem = value; }

    public Action<Element>? destroyItem { get => DestroyItem; set => DestroyItem = value; }

    public float SlotWidth { get; private set; }

    public float SlotHeight { get; private set; }

    public float HorizontalSpace { get; private set; }

    public float VerticalSpace { get; private set; }

    public float ViewWidth => Resolved.Width;

    public float ViewHeight => Resolved.Height;

    /// <summary>Number of slots that fit into a row at the current width, or 0 before the first layout.</summary>
    public int MaxColumnCount => SlotWidth > 0 && ScrollView.ContentContainer.Box.Width is > 0 and var width
        ? (int)((width + HorizontalSpace) / (SlotWidth + HorizontalSpace)) : 0;

    /// <summary>
    /// Rounds up, so that a partly filled last row counts: 10 items in 4 columns give 13 / 4 = 3.
    /// The check for 0 columns also prevents a division by zero.
    /// </summary>
    public int RowCount => itemsSource == null || MaxColumnCount == 0 ? 0 : (itemsSource.Count + MaxColumnCount - 1) / MaxColumnCount;

    public void RefreshGrid() => Rebuild();

    public void RefreshItemsNextFrame() => RefreshLater().Forget();

    public void SetItemWidth(float width) => SlotWidth = width;

    public void SetSpaceX(float space) => HorizontalSpace = space;

    public void SetItemHeight(float height)
    {
        SlotHeight = height;
        // The row height includes the space, so both this setter and SetSpaceY must recompute it.
        RowHeight = VerticalSpace + height;
    }

    public void SetSpaceY(float space)
    {
        VerticalSpace = space;
        RowHeight = SlotHeight + space;
    }

    public void Dispose() { }

    protected override ListViewController MakeController() => new GridViewController(this);

    protected override void ReadAttributes(Attributes from)
    {
        base.ReadAttributes(from);
        HorizontalSpace = from.Number("horizontal-space");
        VerticalSpace = from.Number("vertical-space");
        SlotWidth = from.Number("slot-width");
        // Comes after VerticalSpace is read, because it adds that space to the row height.
        SetItemHeight(from.Number("slot-height"));
    }

    void FitColumns()
    {
        // With slots 100 wide and a space of 10, widths from 430 to 539 all give 4 columns, so
        // resizing within that range rebuilds nothing.
        if (columns == MaxColumnCount)
            return;
        var hadRows = columns > 0;
        columns = MaxColumnCount;
        if (hadRows)
            Rebuild();
        else
            RefreshItems();
    }

    async Task RefreshLater()
    {
        await Frame.Next();
        RefreshItems();
    }
}
