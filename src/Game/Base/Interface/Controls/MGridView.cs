using Engine.Interface;

namespace Veyra.Base.Interface;

/// <summary>Shows one widget per item in rows and columns, as many columns as fit.</summary>
public class MGridView : WidgetScrollView
{
    Func<ICustomWidget>? makeItem;

    /// <summary>Number of columns; 0 before the first layout.</summary>
    int colCount;

    public MGridView() => On<GeometryChangedEvent>(_ => FitColumns());

    public float horizontalSpace { get; set; }

    public float verticalSpace { get; set; }

    public float itemWidth { get; set; }

    public float itemHeight { get; set; }

    public void RegisterWidget(Func<ICustomWidget> makeItem, Action<ICustomWidget, int> refreshCallback)
    {
        content.Clear();
        widgets.Clear();
        this.makeItem = makeItem;
        this.refreshCallback = refreshCallback;
    }

    /// <summary>Creates or removes widgets until there are <paramref name="count"/>, then refreshes each of them.</summary>
    public void Refresh(int count)
    {
        count = Math.Max(count, 0);
        while (content.Children.Count < count && makeItem != null)
            AddWidget(makeItem());
        TrimAndFill(count);
    }

    public override void AddElement(Element element) => InsertElementAt(content.Children.Count, element);

    public void InsertElementAt(int index, Element element)
    {
        content.Insert(index, element);
        SetMargins(index);
    }

    public override void RemoveElement(Element element)
    {
        var index = content.IndexOf(element);
        content.Remove(element);
        SetMargins(index);
    }

    public void RemoveElementAt(int index)
    {
        if (content.Children.Count > 0)
            RemoveElement(content.Children[index]);
    }

    public void Dispose()
    {
        EndWidgets();
        content.Clear();
    }

    protected override void ReadAttributes(Attributes from)
    {
        base.ReadAttributes(from);
        horizontalSpace = from.Number("horizontal-space");
        verticalSpace = from.Number("vertical-space");
        itemWidth = from.Number("item-width");
        itemHeight = from.Number("item-height");
    }

    void FitColumns()
    {
        // While the page is still being built, the grid may have no width yet.
        if (Resolved.Width < itemWidth)
            return;
        var pitch = horizontalSpace + itemWidth;
        var width = Resolved.Width - Resolved.PaddingLeft - Resolved.PaddingRight;
        // A column still fits if less than a twentieth of its width is missing.
        var fitting = pitch > 0 ? Math.Max((int)((width + horizontalSpace) / pitch + 0.05f), 1) : 1;
        if (fitting == colCount)
            return;
        colCount = fitting;
        content.Style.FlexDirection = FlexDirection.Row;
        content.Style.FlexWrap = FlexWrap.Wrap;
        content.Style.AlignItems = Align.FlexStart;
        if (pitch > 0)
            content.Style.Width = colCount * pitch - horizontalSpace;
        SetMargins(0);
    }

    void SetMargins(int from)
    {
        for (var i = from; i < content.Children.Count && colCount > 0; i++)
        {
            var style = content.Children[i].Style;
            style.MarginLeft = i % colCount == 0 ? 0 : horizontalSpace;
            style.MarginTop = i < colCount ? 0 : verticalSpace;
        }
    }
}
