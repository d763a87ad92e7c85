/*
 * Resolves a name first among the object's own values, then among the global ones, ignoring case
 * in both. Objects with own values stay referenced as keys until ForgetDestroyed runs after their
 * destruction.
 */
namespace Engine.Sound.Mixing;

/// <summary>Stores values by name, globally and for single objects. Objects without their own value use the global one.</summary>
sealed class ValueTable<T> where T : struct
{
    readonly Dictionary<string, T> all = new(StringComparer.OrdinalIgnoreCase);
    readonly Dictionary<SceneObject, Dictionary<string, T>> own = [];
    readonly List<SceneObject> gone = [];

    internal void Set(string name, T value, SceneObject? thing)
    {
        if (thing is null)
            all[name] = value;
        else if (own.TryGetValue(thing, out var values))
            values[name] = value;
        else
            own[thing] = new(StringComparer.OrdinalIgnoreCase) { [name] = value };
    }

    /// <summary>
    /// Null means that neither table has the name, which differs from a stored default such as 0.
    /// </summary>
    internal T? Get(string name, SceneObject? thing) =>
        thing is not null && own.TryGetValue(thing, out var values) && values.TryGetValue(name, out var value) ? value
        : all.TryGetValue(name, out value) ? value : null;

    internal void ForgetDestroyed()
    {
        foreach (var thing in own.Keys)
            if (thing.IsDestroyed)
                gone.Add(thing);
        foreach (var thing in gone)
            own.Remove(thing);
        // The list is reused, and would otherwise keep the destroyed objects in memory.
        gone.Clear();
    }
}
