using Engine.Interface;

namespace Veyra.Base.Interface;

/// <summary>A scrolling list of widgets with equal spaces. It creates one widget per item.</summary>
public class MScrollView : WidgetScrollView
{
    Type? widgetType;
    int refreshes;

    /// <summary>Creates a widget of the given class.</summary>
    public static Func<Type, Task<ICustomWidget?>>? CreateWidgetFunc { get; set; }

    public List<ICustomWidget> Widgets => widgets;

    public int Count => widgets.Count;

    public float Space { get => content.Style.Gap ?? 0; set => content.Style.Gap = value; }

    /// <summary>
    /// Sets the class of the widgets in the list, and the callback that refreshes a widget. Removes all existing widgets.
    /// </summary>
    public void RegisterWidget<T>(Action<T, int> refreshCallback) where T : ICustomWidget
    {
        widgetType = typeof(T);
        widgets.Clear();
        content.Clear();
        this.refreshCallback = (widget, index) => refreshCallback((T)widget, index);
    }

    /// <summary>Creates or removes widgets until there are <paramref name="count"/>, then refreshes each of them.</summary>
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

    /// <summary>Returns the row of the viewport in which the element is, counted from the top, or -1 if it isn't visible.</summary>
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

    /// <summary>
    /// Returns the position of the element's centre in the viewport: 0 at the top, 1 at the bottom. Returns -1 without an element.
    /// </summary>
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
        // Creating widgets takes time. If the list is refreshed again in the meantime, the newer call takes over.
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
