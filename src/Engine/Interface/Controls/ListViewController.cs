/*
 * Supplies a ListView with its item count and its rows, using the delegates set on the view and
 * falling back to labels that show each item's text.
 */
using System.Collections;

namespace Engine.Interface;

/// <summary>Creates and binds the rows of a <see cref="ListView"/>. Subclasses can change how.</summary>
public class ListViewController(ListView view)
{
    protected ListView View => view;

    public IList? ItemsSource { get; set; }

    public virtual int Count => ItemsSource?.Count ?? 0;

    public virtual Element MakeItem() => view.MakeItem?.Invoke() ?? new Label();

    public virtual void BindItem(Element row, int index)
    {
        // ItemsSource is read only without a delegate; a null item then shows as "null".
        if (view.BindItem != null)
            view.BindItem(row, index);
        else if (row is TextElement text)
            text.Text = ItemsSource![index]?.ToString() ?? "null";
    }

    public virtual void UnbindItem(Element row, int index) => view.UnbindItem?.Invoke(row, index);

    public virtual void DestroyItem(Element row) => view.DestroyItem?.Invoke(row);
}
