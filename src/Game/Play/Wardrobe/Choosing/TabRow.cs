using Engine.Interface;

namespace Veyra.Play.Wardrobe;

/// Tabs of which one is chosen. Of two fillings that overlap, the later one stays.
sealed class TabRow<T>(Element group) where T : UIWidget, ITab, new()
{
    readonly List<T> tabs = [];
    int fillings;

    internal T this[int index] => tabs[index];

    internal int Count => tabs.Count;

    /// False when something else is to be shown by now.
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
