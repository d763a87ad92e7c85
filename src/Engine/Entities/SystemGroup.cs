using System.Reflection;

namespace Engine.Entities;

/// <summary>Runs its member systems in order. Disabling the group doesn't change whether its members are enabled.</summary>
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
        // A system that is added during the loop first runs in the next update.
        var systems = sorted;
        for (var i = 0; i < systems.Length; i++)
            systems[i].Update();
    }

    protected sealed override void OnStopRunning()
    {
        foreach (var member in members)
            member.Stop();
    }

    /// <summary>
    /// Sorts the members by place, then by their Before and After attributes, then by name, so that the order is always the same.
    /// </summary>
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
                Log.Error($"{GetType().Name}: {next.GetType().Name} and others each have to run before the other.");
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
