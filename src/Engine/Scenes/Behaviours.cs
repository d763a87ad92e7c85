/*
 * Components enter through Add when they start running and leave through Remove when they stop.
 * Describe finds out by reflection which methods a type overrides, and only the matching HookLists
 * get the behaviour. FixedUpdate, Update and LateUpdate each go through Run, which first calls the
 * pending Start methods and then the list's own method.
 */
using System.Reflection;

namespace Engine;

/// <summary>Calls the methods of all running behaviours. For each method there is a list of the behaviours that override it.</summary>
static class Behaviours
{
    [Flags]
    internal enum Hooks { None = 0, Start = 1, FixedUpdate = 2, Update = 4, LateUpdate = 8 }

    /// <summary>
    /// Reflection is slow, so its result is kept for each type.
    /// </summary>
    static readonly Dictionary<Type, (Hooks Hooks, int Order)> types = [];
    static readonly List<Behaviour> starting = [];
    static readonly HookList fixedUpdates = new(Hooks.FixedUpdate, Behaviour.CallFixedUpdate);
    static readonly HookList updates = new(Hooks.Update, Behaviour.CallUpdate);
    static readonly HookList lateUpdates = new(Hooks.LateUpdate, Behaviour.CallLateUpdate);
    static readonly HookList[] lists = [fixedUpdates, updates, lateUpdates];

    internal static void Add(Behaviour behaviour)
    {
        var (hooks, order) = Describe(behaviour.GetType());
        // HasStarted prevents a second Start when a behaviour is disabled and enabled again.
        if (hooks.HasFlag(Hooks.Start) && !behaviour.HasStarted)
        {
            behaviour.HasStarted = true;
            starting.Add(behaviour);
        }
        foreach (var list in lists)
            if (hooks.HasFlag(list.Hook))
                list.Add(behaviour, order);
    }

    internal static void Remove(Behaviour behaviour)
    {
        // An entry in "starting" stays there; Run checks whether it still runs.
        var (hooks, _) = Describe(behaviour.GetType());
        foreach (var list in lists)
            if (hooks.HasFlag(list.Hook))
                list.Remove(behaviour);
    }

    internal static void FixedUpdate() => Run(fixedUpdates);

    internal static void Update() => Run(updates);

    internal static void LateUpdate() => Run(lateUpdates);

    static void Run(HookList list)
    {
        // Start may add behaviours to this list, so the loop uses an index and reads Count anew. A
        // behaviour stopped before its Start gets HasStarted reset, so that the next Add schedules
        // it again.
        for (var i = 0; i < starting.Count; i++)
            if (starting[i].IsRunning)
                Call(starting[i], Hooks.Start, Behaviour.CallStart);
            else
                starting[i].HasStarted = false;
        starting.Clear();
        list.Run();
    }

    /// <summary>Calls a method and logs an exception. Only the first exception of each method and behaviour is logged.</summary>
    internal static void Call(Behaviour behaviour, Hooks hook, Action<Behaviour> call)
    {
        try
        {
            call(behaviour);
        }
        catch (Exception exception)
        {
            // Only the logging stops; the failing method is still called in later passes.
            if (behaviour.Failed.HasFlag(hook))
                return;
            behaviour.Failed |= hook;
            Log.Exception(exception,
                $"{behaviour.GetType().Name}.{hook} of '{behaviour.Object.Name}' (further errors there aren't logged)");
        }
    }

    static (Hooks, int) Describe(Type type)
    {
        if (types.TryGetValue(type, out var known))
            return known;
        var hooks = Hooks.None;
        // The names in Hooks serve as method names here, so both must be renamed together.
        foreach (var hook in (ReadOnlySpan<Hooks>)[Hooks.Start, Hooks.FixedUpdate, Hooks.Update, Hooks.LateUpdate])
            if (Overrides(type, hook.ToString()))
                hooks |= hook;
        // Types without the attribute get order 0.
        return types[type] = (hooks, type.GetCustomAttribute<RunOrderAttribute>()?.Order ?? 0);
    }

    /// <summary>
    /// The empty parameter list selects the overload without parameters, so a method such as
    /// Update(int) doesn't count.
    /// </summary>
    static bool Overrides(Type type, string hook) =>
        type.GetMethod(hook, BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic, [])?.DeclaringType != typeof(Behaviour);
}
