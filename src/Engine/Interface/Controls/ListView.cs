using System.Collections;

namespace Engine.Interface;

/// <summary>A scrollable list of any length that only creates the rows near the visible part. All rows have the same height.</summary>
public class ListView : Element
{
    /// <summary>Number of rows that are kept above and below the visible ones.</summary>
    const int Margin = 1;

    readonly List<(int Index, Element Row)> shown = [];
    readonly Stack<Element> spare = [];
    ListViewController? controller;

    public ListView()
    {
        ScrollView = new ScrollView();
        ScrollView.Style.FlexGrow = 1;
        Add(ScrollView);
        ScrollView.Scrolled += ShowRows;
    }

    public ScrollView ScrollView { get; }

    public override Element Content => ScrollView.ContentContainer;

    public Func<Element>? MakeItem { get; set { field = value; Rebuild(); } }

    public Action<Element, int>? BindItem { get; set { field = value; RefreshItems(); } }

    public Action<Element, int>? UnbindItem { get; set; }

    public Action<Element>? DestroyItem { get; set; }

    public IList? ItemsSource
    {
        get => Controller.ItemsSource;
        set
        {
            Controller.ItemsSource = value;
            RefreshItems();
        }
    }

    public float RowHeight
    {
        get;
        set
        {
            field = value;
            RefreshItems();
        }
    } = 40;

    public ListViewController Controller => controller ??= MakeController();

    /// <summary>Space between two rows.</summary>
    protected virtual float RowSpace => 0;

    protected virtual ListViewController MakeController() => new(this);

    /// <summary>Destroys all rows and creates new ones.</summary>
    public void Rebuild()
    {
        TakeBack(all: true);
        while (spare.TryPop(out var row))
        {
            row.Parent?.Remove(row);
            Controller.DestroyItem(row);
        }
        RefreshItems();
    }

    /// <summary>Binds all visible rows again. Each element keeps its row, so that the focus stays where it is.</summary>
    public void RefreshItems()
    {
        var count = Controller.Count;
        ScrollView.ContentContainer.Style.Height = count == 0 ? 0 : count * (RowHeight + RowSpace) - RowSpace;
        var (first, last) = Range();
        TakeBack(all: false, first, last);
        foreach (var (index, row) in shown.ToArray())
        {
            Controller.UnbindItem(row, index);
            Place(row, index);
            Controller.BindItem(row, index);
        }
        ShowRows();
    }

    /// <summary>Scrolls as far as needed to show the row. Does nothing before the first layout.</summary>
    public void ScrollToItem(int index)
    {
        var top = index * (RowHeight + RowSpace);
        var seen = ScrollView.Viewport.Box.Height;
        if (float.IsNaN(seen))
            return;
        var offset = ScrollView.Offset;
        ScrollView.Offset = offset with { Y = MathF.Min(MathF.Max(offset.Y, top + RowHeight - seen), top) };
    }

    protected internal override void ReadAttributes(Attributes from)
    {
        base.ReadAttributes(from);
        RowHeight = from.Number("row-height", RowHeight);
        ScrollView.ScrollerVisibility = from.Choice("scroller", ScrollView.ScrollerVisibility);
        ScrollView.WheelStep = from.Number("wheel-step", ScrollView.WheelStep);
    }

    (int First, int Last) Range()
    {
        var height = ScrollView.Viewport.Box.Height;
        var pitch = RowHeight + RowSpace;
        if (float.IsNaN(height) || pitch <= 0)
            return (0, -1);
        var top = ScrollView.Offset.Y;
        return (Math.Max((int)(top / pitch) - Margin, 0), Math.Min((int)((top + height) / pitch) + Margin, Controller.Count - 1));
    }

    void ShowRows()
    {
        var (first, last) = Range();
        TakeBack(all: false, first, last);
        for (var index = first; index <= last; index++)
        {
            if (HasRow(index))
                continue;
            var row = spare.TryPop(out var free) ? free : Make();
            row.Style.Display = null;
            Place(row, index);
            shown.Add((index, row));
            Controller.BindItem(row, index);
        }
        foreach (var row in spare)
            row.IsShown = false;
    }

    /// <summary>Moves a row to its place. Rows after the first have a top margin as high as the space, so they start earlier.</summary>
    void Place(Element row, int index) => row.Style.Top = index * (RowHeight + RowSpace) - (index == 0 ? 0 : RowSpace);

    Element Make()
    {
        var row = Controller.MakeItem();
        row.Style.Position = Position.Absolute;
        row.Style.Left = row.Style.Right = 0;
        row.Style.Height = RowHeight;
        ScrollView.ContentContainer.Add(row);
        return row;
    }

    void TakeBack(bool all, int first = 0, int last = 0)
    {
        for (var i = shown.Count - 1; i >= 0; i--)
        {
            var (index, row) = shown[i];
            if (!all && index >= first && index <= last)
                continue;
            shown.RemoveAt(i);
            Controller.UnbindItem(row, index);
            spare.Push(row);
        }
    }

    bool HasRow(int index)
    {
        foreach (var (known, _) in shown)
            if (known == index)
                return true;
        return false;
    }
}
