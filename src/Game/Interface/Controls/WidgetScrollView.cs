using Engine;
using Engine.Interface;

namespace Veyra.Framework.UI;

/// A scroll view that shows one widget for each item and fills them anew when the items change.
public abstract class WidgetScrollView : ScrollView
{
    private protected readonly List<ICustomWidget> _widgets = [];
    private protected Action<ICustomWidget, int>? _refreshCallback;

    public Element content => ContentContainer;

    public ICustomWidget? GetWidget(int index) => index >= 0 && index < _widgets.Count ? _widgets[index] : null;

    public T? GetWidget<T>(int index) where T : class => GetWidget(index) as T;

    public void AddWidget(ICustomWidget widget)
    {
        _widgets.Add(widget);
        AddElement(widget.RootElement!);
    }

    public void RemoveWidget(ICustomWidget widget)
    {
        _widgets.Remove(widget);
        RemoveElement(widget.RootElement!);
    }

    public abstract void AddElement(Element element);

    public abstract void RemoveElement(Element element);

    public void RemoveLastElement() => content.RemoveAt(content.Children.Count - 1);

    public void ScrollToIndex(int index) => ScrollToIndexAsync(index).Forget();

    /// Ends those that are too many and fills the others.
    private protected void TrimAndFill(int count)
    {
        while (content.Children.Count > count)
        {
            var index = content.Children.Count - 1;
            RemoveLastElement();
            if (GetWidget(index) is not { } widget)
                continue;
            _widgets.RemoveAt(index);
            widget.Clear();
        }
        for (var i = 0; i < count && i < _widgets.Count; i++)
            _refreshCallback?.Invoke(_widgets[i], i);
    }

    private protected void EndWidgets()
    {
        foreach (var widget in _widgets)
            widget.Clear();
        _widgets.Clear();
    }

    async Task ScrollToIndexAsync(int index)
    {
        // What was just added has its place after the next layout.
        await Frame.Next();
        if (GetWidget(index)?.RootElement is { } element)
            ScrollTo(element);
    }
}
