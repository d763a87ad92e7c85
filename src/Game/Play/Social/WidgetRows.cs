/*
 * Fill matches items to widgets by position, so its callback must overwrite whatever an earlier
 * item left in a reused widget.
 */
using Engine.Interface;

namespace Veyra.Play.Social;

/// <summary>Shows a list of items with one widget for each. Widgets are reused when the list changes.</summary>
sealed class WidgetRows<T>(Element group) where T : UIWidget, new()
{
    readonly List<T> rows = [];

    internal int Fill<TItem>(IEnumerable<TItem> items, Action<T, TItem> fill)
    {
        var count = 0;
        foreach (var item in items)
        {
            if (count == rows.Count)
            {
                // Without a widget the list ends early, and the returned count covers only the
                // filled rows.
                if (UIManager.CreateWidgetSync<T>() is not { RootElement: { } root } made)
                    break;
                rows.Add(made);
                group.Add(root);
            }
            fill(rows[count++], item);
        }
        // Backwards, because RemoveAt shifts later rows. With 5 rows and 3 items, rows 4 and 3 go.
        for (var i = rows.Count - 1; i >= count; i--)
        {
            group.Remove(rows[i].RootElement!);
            rows[i].Clear();
            rows.RemoveAt(i);
        }
        group.IsShown = count > 0;
        return count;
    }

    internal void Clear() => MuiUtil.ClearWidgets(rows);
}
