namespace Engine;

/// <summary>
/// The running behaviours that override one method, sorted by run order and then by age. A behaviour that is removed during a pass is no
/// longer called. One that is added is first called in the next pass.
/// </summary>
sealed class HookList(Behaviours.Hooks hook, Action<Behaviour> call)
{
    readonly List<(Behaviour? Behaviour, int Order)> running = [];
    readonly List<(Behaviour Behaviour, int Order)> coming = [];
    readonly Dictionary<Behaviour, int> places = [];
    bool hasGaps;

    internal Behaviours.Hooks Hook { get; } = hook;

    internal void Add(Behaviour behaviour, int order) => coming.Add((behaviour, order));

    internal void Remove(Behaviour behaviour)
    {
        if (places.Remove(behaviour, out var place))
        {
            running[place] = (null, running[place].Order);
            hasGaps = true;
            return;
        }
        for (var i = 0; i < coming.Count; i++)
            if (ReferenceEquals(coming[i].Behaviour, behaviour))
            {
                coming.RemoveAt(i);
                return;
            }
    }

    internal void Run()
    {
        if (hasGaps || coming.Count > 0)
            Arrange();
        for (var i = 0; i < running.Count; i++)
            if (running[i].Behaviour is { } behaviour)
                Behaviours.Call(behaviour, Hook, call);
    }

    void Arrange()
    {
        if (hasGaps)
            running.RemoveAll(static entry => entry.Behaviour is null);
        hasGaps = false;
        foreach (var entry in coming)
        {
            var at = running.Count;
            while (at > 0 && running[at - 1].Order > entry.Order)
                at--;
            running.Insert(at, entry);
        }
        coming.Clear();
        places.Clear();
        for (var i = 0; i < running.Count; i++)
            places[running[i].Behaviour!] = i;
    }
}
