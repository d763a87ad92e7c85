namespace Core;

/// <summary>
/// Lists the components with a certain update method, in the order in which they were enabled. The list may change during a run: removed
/// components are no longer called, and new ones are called from the next run on.
/// </summary>
sealed class TickList<T> where T : class
{
    readonly List<T?> members = [];
    int walks;
    bool hasGaps;

    public void Add(IComp comp)
    {
        if (comp is T member)
            members.Add(member);
    }

    public void Remove(IComp comp)
    {
        var at = comp is T member ? members.IndexOf(member) : -1;
        if (at < 0)
            return;
        members[at] = null;
        hasGaps = true;
    }

    public void Clear()
    {
        for (var i = 0; i < members.Count; i++)
            members[i] = null;
        hasGaps = true;
    }

    public void Run(float deltaTime, Action<T, float> call)
    {
        if (hasGaps && walks == 0)
        {
            members.RemoveAll(static member => member == null);
            hasGaps = false;
        }
        walks++;
        try
        {
            for (int i = 0, count = members.Count; i < count; i++)
                if (members[i] is { } member)
                    call(member, deltaTime);
        }
        finally
        {
            walks--;
        }
    }
}
