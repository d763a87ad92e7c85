using Engine.Interface;

namespace Veyra.Base.Interface;

/// A scrolling list of widgets with even space between them. It makes as many as there are items and fills them anew.
public class MScrollView : WidgetScrollView
{
    Type? widgetType;
    int refreshes;

    /// Creates a widget of a class.
    public static Func<Type, Task<ICustomWidget?>>? CreateWidgetFunc { get; set; }

    public List<ICustomWidget> Widgets => widgets;

    public int Count => widgets.Count;

    public float Space { get => content.Style.Gap ?? 0; set => content.Style.Gap = value; }

    /// From now on the list shows widgets of this class.
    public void RegisterWidget<T>(Action<T, int> refreshCallback) where T : ICustomWidget
    {
        widgetType = typeof(T);
        widgets.Clear();
        content.Clear();
        this.refreshCallback = (widget, index) => refreshCallback((T)widget, index);
    }

    /// Makes or ends widgets until there are so many, then fills each.
    public void Refresh<T>(int count) => RefreshAsync(Math.Max(count, 0)).Forget();

    public void InsertWidgetAt(int index, ICustomWidget widget)
    {
        widgets.Insert(index, widget);
        InsertElementAt(index, widget.RootElement!);
    }

    public void RemoveWidgetAt(int index)
    {
        widgets.RemoveAt(index);
        RemoveElementAt(index);
    }

    public void RemoveLastWidget()
    {
        widgets.RemoveAt(Count - 1);
        RemoveLastElement();
    }

    public void ClearWidgets()
    {
        content.Clear();
        EndWidgets();
    }

    public override void AddElement(Element element) => content.Add(element);

    public void InsertElementAt(int index, Element element) => content.Insert(index, element);

    public override void RemoveElement(Element element) => content.Remove(element);

    public void RemoveElementAt(int index) => content.RemoveAt(index);

    public void TryRemoveElement(Element element) => content.TryRemove(element);

    public bool Contains(Element element) => content.Holds(element);

    public bool IsScrolledToLastIndex()
    {
        if (Count == 0)
            return true;
        var end = content.Box.Size - Viewport.Box.Size - Vector2.One;
        return (Mode == ScrollMode.Vertical || Offset.X >= end.X) && (Mode == ScrollMode.Horizontal || Offset.Y >= end.Y);
    }

    public bool IsScrolledToLastIndexByVisibility()
    {
        if (Count == 0)
            return true;
        if (widgets[^1].RootElement is not { } last)
            return false;
        var view = Viewport.WorldBox;
        var item = last.WorldBox;
        return (Mode == ScrollMode.Vertical || view.X <= item.Right && item.X <= view.Right)
            && (Mode == ScrollMode.Horizontal || view.Y <= item.Bottom && item.Y <= view.Bottom);
    }

    /// The row within the view, from the top; -1 when none of it is seen.
    public int GetItemPositionInViewport(Element? element)
    {
        if (element == null || !Viewport.WorldBox.Overlaps(element.WorldBox))
            return -1;
        return (int)MathF.Floor((element.WorldBox.Y - Viewport.WorldBox.Y) / element.Resolved.Height);
    }

    public bool IsElementFullyVisible(Element? element)
    {
        if (element == null)
            return false;
        var view = Viewport.WorldBox;
        var item = element.WorldBox;
        return view.Contains(item.Position) && view.Contains(item.Position + item.Size);
    }

    /// 0 at the upper edge of the view, 1 at the lower one; -1 without an element.
    public float GetElementCenterNormalizedPosition(Element? element) =>
        element == null ? -1 : (element.WorldBox.Center.Y - Viewport.WorldBox.Y) / Viewport.WorldBox.Height;

    public void Dispose()
    {
        refreshes++;
        EndWidgets();
        refreshCallback = null;
        Pointers.Release(0, this);
    }

    protected override void ReadAttributes(Attributes from)
    {
        base.ReadAttributes(from);
        Space = from.Number("space");
    }

    async Task RefreshAsync(int count)
    {
        // Widgets take time to come. A newer call then knows better how many there must be.
        var call = ++refreshes;
        while (content.Children.Count < count && CreateWidgetFunc != null && widgetType != null)
        {
            var widget = await CreateWidgetFunc(widgetType);
            if (call != refreshes)
            {
                widget?.Clear();
                return;
            }
            if (widget?.RootElement == null)
                break;
            AddWidget(widget);
        }
        TrimAndFill(count);
    }
}
