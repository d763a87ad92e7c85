/*
 * Wraps a dictionary and tells separate sets of listeners about additions, updates, removals,
 * clearing and replacement. A write through the indexer goes to Update, which tries TryAdd first,
 * so it raises either the add or the update event, not both. Events follow the change, so
 * listeners already see the new content. Instances come from BindReferencePool through Create and
 * go back through Dispose.
 */
using System.Collections;

namespace Veyra.Base.Interface;

/// <summary>A dictionary that notifies its listeners of each change.</summary>
public class BindHash<TKey, TValue> : IEnumerable<KeyValuePair<TKey, TValue>>, IBindReference where TKey : notnull
{
    /// <summary>
    /// Not readonly, because Change puts the caller's dictionary in its place.
    /// </summary>
    Dictionary<TKey, TValue> values = [];

    Action<TKey, TValue>? onAdd, onUpdate;
    Action<TKey>? onRemove;
    Action? onClear;
    Action<Dictionary<TKey, TValue>>? onChange;

    public int Count => values.Count;

    /// <summary>
    /// Reading a missing key throws KeyNotFoundException, whereas writing one adds it.
    /// </summary>
    public TValue this[TKey key] { get => values[key]; set => Update(key, value); }

    public static BindHash<TKey, TValue> Create() => BindReferencePool.Get<BindHash<TKey, TValue>>();

    public void BindOnAdd(Action<TKey, TValue> listener) => onAdd += listener;
    public void BindOnRemove(Action<TKey> listener) => onRemove += listener;
    public void BindOnUpdate(Action<TKey, TValue> listener) => onUpdate += listener;
    public void BindOnClear(Action listener) => onClear += listener;
    public void BindOnChange(Action<Dictionary<TKey, TValue>> listener) => onChange += listener;
    public void UnbindOnAdd(Action<TKey, TValue> listener) => onAdd -= listener;
    public void UnbindOnRemove(Action<TKey> listener) => onRemove -= listener;
    public void UnbindOnUpdate(Action<TKey, TValue> listener) => onUpdate -= listener;
    public void UnbindOnClear(Action listener) => onClear -= listener;
    public void UnbindOnChange(Action<Dictionary<TKey, TValue>> listener) => onChange -= listener;

    /// <summary>Adds an entry. If the key already exists, its value isn't changed.</summary>
    public void Add(TKey key, TValue value) => TryAdd(key, value);

    public bool TryAdd(TKey key, TValue value)
    {
        if (!values.TryAdd(key, value))
            return false;
        onAdd?.Invoke(key, value);
        return true;
    }

    public void Remove(TKey key)
    {
        if (values.Remove(key))
            onRemove?.Invoke(key);
    }

    public void Update(TKey key, TValue value)
    {
        if (TryAdd(key, value))
            return;
        // Reached only if the key already exists. The update is raised even if the new value
        // equals the old one.
        values[key] = value;
        onUpdate?.Invoke(key, value);
    }

    /// <summary>
    /// Raises one clear event instead of a removal for each key, and keeps the listeners.
    /// </summary>
    public void Clear()
    {
        values.Clear();
        onClear?.Invoke();
    }

    /// <summary>Replaces the content. The dictionary itself is used, not a copy of it.</summary>
    public void Change(Dictionary<TKey, TValue> map)
    {
        // From here on, additions and removals made through this object also edit the caller's
        // dictionary. Only onChange is raised, with no event per entry.
        values = map;
        onChange?.Invoke(map);
    }

    public bool ContainsKey(TKey key) => values.ContainsKey(key);

    public bool ContainsValue(TValue value) => values.ContainsValue(value);

    public bool TryGetValue(TKey key, out TValue? value) => values.TryGetValue(key, out value);

    public IEnumerator<KeyValuePair<TKey, TValue>> GetEnumerator() => values.GetEnumerator();

    public void Dispose() => BindReferencePool.Release(this);

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    void IReference.Clear()
    {
        // Drops the listeners, so that the next user of the pooled object doesn't inherit them.
        onAdd = onUpdate = null;
        onRemove = null;
        onClear = null;
        onChange = null;
        values.Clear();
    }
}
