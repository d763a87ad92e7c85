/*
 * Keeps a list of widgets beside the elements in the scroll content, and derived classes decide
 * how elements are added and removed. The index of a widget must equal that of its root element,
 * because trimming and refreshing rely on it.
 */
using Engine.Interface;

namespace Veyra.Base.Interface;

/// <summary>Base class of scroll views that show one widget per item.</summary>
public abstract class WidgetScrollView : ScrollView
{
    private protected readonly List<ICustomWidget> widgets = [];
    private protected Action<ICustomWidget, int>? refreshCallback;

    public Element content => ContentContainer;

    public ICustomWidget? GetWidget(int index) => index >= 0 && index < widgets.Count ? widgets[index] : null;

    public T? GetWidget<T>(int index) where T : class => GetWidget(index) as T;

    public void AddWidget(ICustomWidget widget)
    {
        widgets.Add(widget);
        AddElement(widget.RootElement!);
    }

    public void RemoveWidget(ICustomWidget widget)
    {
        widgets.Remove(widget);
        RemoveElement(widget.RootElement!);
    }

    public abstract void AddElement(Element element);

    public abstract void RemoveElement(Element element);

    /// <summary>
    /// Needs at least one child, and leaves the widget list alone.
    /// </summary>
    public void RemoveLastElement() => content.RemoveAt(content.Children.Count - 1);

    public void ScrollToIndex(int index) => ScrollToIndexAsync(index).Forget();

    /// <summary>Removes surplus widgets and refreshes the others.</summary>
    private protected void TrimAndFill(int count)
    {
        // Removes from the end, so the remaining indices stay valid: with 5 children and a count
        // of 3, indices 4 and 3 go. An element without a widget is just removed.
        while (content.Children.Count > count)
        {
            var index = content.Children.Count - 1;
            RemoveLastElement();
            if (GetWidget(index) is not { } widget)
                continue;
            widgets.RemoveAt(index);
            widget.Clear();
        }
        for (var i = 0; i < count && i < widgets.Count; i++)
            refreshCallback?.Invoke(widgets[i], i);
    }

    /// <summary>
    /// Leaves the elements in the content, so callers that reuse the view must clear that too.
    /// </summary>
    private protected void EndWidgets()
    {
        foreach (var widget in widgets)
            widget.Clear();
        widgets.Clear();
    }

    async Task ScrollToIndexAsync(int index)
    {
        // A new widget has its position only after the next layout.
        await Frame.Next();
        // The index is looked up after the wait, so nothing happens if the widget has gone by
        // then.
        if (GetWidget(index)?.RootElement is { } element)
            ScrollTo(element);
    }
}
