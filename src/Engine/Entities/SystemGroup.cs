using System.Reflection;

namespace Engine.Entities;

/// Runs its members in their order. Switched off, it leaves their own switches alone.
public abstract class SystemGroup : GameSystem
{
    readonly List<GameSystem> members = [];
    GameSystem[]? sorted;

    public IReadOnlyList<GameSystem> Members => sorted ??= Sort();

    internal void Add(GameSystem system)
    {
        members.Add(system);
        sorted = null;
    }

    protected sealed override void OnUpdate()
    {
        sorted ??= Sort();
        // Who is added on the way has his first turn in the next update.
        var systems = sorted;
        for (var i = 0; i < systems.Length; i++)
            systems[i].Update();
    }

    protected sealed override void OnStopRunning()
    {
        foreach (var member in members)
            member.Stop();
    }

    /// First, middle, last; then by the wishes of the members, and by name where they have none, so that each run is the same.
    GameSystem[] Sort()
    {
        var left = members.OrderBy(PlaceOf).ThenBy(system => system.GetType().Name, StringComparer.Ordinal).ToList();
        var result = new List<GameSystem>(left.Count);
        while (left.Count > 0)
        {
            var next = left.Find(system => !left.Exists(other => PlaceOf(other) == PlaceOf(system) && ComesBefore(other, system)));
            if (next == null)
            {
                next = left[0];
                Log.Error($"{GetType().Name}: {next.GetType().Name} and others each want to run before the other.");
            }
            left.Remove(next);
            result.Add(next);
        }
        return [.. result];
    }

    static Place PlaceOf(GameSystem system) =>
        system.GetType().GetCustomAttributes().OfType<IPlacement>().FirstOrDefault()?.Place ?? Place.Middle;

    static bool ComesBefore(GameSystem one, GameSystem other) => one != other
        && (Wishes(one, other, isAfter: false) || Wishes(other, one, isAfter: true));

    static bool Wishes(GameSystem system, GameSystem other, bool isAfter) => system.GetType().GetCustomAttributes().OfType<IOrder>()
        .Any(order => order.IsAfter == isAfter && order.Other == other.GetType());
}
