using Engine.Interface;

namespace Veyra.Play.Wardrobe;

/// <summary>A row of tabs, one of which is selected. If several calls to fill it overlap, the last one applies.</summary>
sealed class TabRow<T>(Element group) where T : UIWidget, ITab, new()
{
    readonly List<T> tabs = [];
    int fillings;

    internal T this[int index] => tabs[index];

    internal int Count => tabs.Count;

    /// <summary>Creates the tabs. Returns false if a later call has replaced this one.</summary>
    internal async Task<bool> Fill(int count, Action<T, int> describe)
    {
        var filling = ++fillings;
        while (tabs.Count < count)
        {
            var made = await UIManager.CreateWidget<T>();
            if (filling != fillings || made == null)
            {
                made?.Clear();
                return false;
            }
            group.Add(made.RootElement!);
            tabs.Add(made);
        }
        while (tabs.Count > count)
        {
            group.Remove(tabs[^1].RootElement!);
            tabs[^1].Clear();
            tabs.RemoveAt(tabs.Count - 1);
        }
        for (var i = 0; i < count; i++)
            describe(tabs[i], i);
        return true;
    }

    internal void Choose(int index)
    {
        for (var i = 0; i < tabs.Count; i++)
            tabs[i].ToggleSelectStyle(i == index);
    }

    internal void Clear()
    {
        fillings++;
        MuiUtil.ClearWidgets(tabs);
    }
}
