/*
 * Keeps a dictionary and calls its listeners after each change made through it, so that a view can
 * follow the data. Add and the indexer's setter end in TryAdd and Update, which choose between
 * OnAdd and OnUpdate by whether the key was there. Listeners run at once, inside the call that
 * made the change. Create takes a map from BindReferencePool and Dispose gives it back, after
 * which the holder must let go of it.
 */
using System.Collections;

namespace Veyra.Framework.Lib;

/// A map that tells its listeners of each change.
public class BindHash<TKey, TValue> : IEnumerable<KeyValuePair<TKey, TValue>>, IBindReference where TKey : notnull
{
    /// <summary>
    /// Not readonly, because Change swaps the whole dictionary.
    /// </summary>
    Dictionary<TKey, TValue> _values = [];

    Action<TKey, TValue>? OnAdd, OnUpdate;
    Action<TKey>? OnRemove;
    Action? OnClear;
    Action<Dictionary<TKey, TValue>>? OnChange;

    public int Count => _values.Count;

    /// <summary>
    /// Reading a missing key throws; writing one adds it.
    /// </summary>
    public TValue this[TKey key] { get => _values[key]; set => Update(key, value); }

    public static BindHash<TKey, TValue> Create() => BindReferencePool.Get<BindHash<TKey, TValue>>();

    public void BindOnAdd(Action<TKey, TValue> listener) => OnAdd += listener;
    public void BindOnRemove(Action<TKey> listener) => OnRemove += listener;
    public void BindOnUpdate(Action<TKey, TValue> listener) => OnUpdate += listener;
    public void BindOnClear(Action listener) => OnClear += listener;
    public void BindOnChange(Action<Dictionary<TKey, TValue>> listener) => OnChange += listener;
    public void UnbindOnAdd(Action<TKey, TValue> listener) => OnAdd -= listener;
    public void UnbindOnRemove(Action<TKey> listener) => OnRemove -= listener;
    public void UnbindOnUpdate(Action<TKey, TValue> listener) => OnUpdate -= listener;
    public void UnbindOnClear(Action listener) => OnClear -= listener;
    public void UnbindOnChange(Action<Dictionary<TKey, TValue>> listener) => OnChange -= listener;

    /// A key that is there already keeps its value.
    public void Add(TKey key, TValue value) => TryAdd(key, value);

    public bool TryAdd(TKey key, TValue value)
    {
        if (!_values.TryAdd(key, value))
            return false;
        OnAdd?.Invoke(key, value);
        return true;
    }

    public void Remove(TKey key)
    {
        if (_values.Remove(key))
            OnRemove?.Invoke(key);
    }

    public void Update(TKey key, TValue value)
    {
        // On an empty map Update("a", 1) raises OnAdd and Update("a", 2) then raises OnUpdate. An
        // equal value is reported too.
        if (TryAdd(key, value))
            return;
        _values[key] = value;
        OnUpdate?.Invoke(key, value);
    }

    public void Clear()
    {
        // Listeners get one OnClear and no OnRemove for the single keys.
        _values.Clear();
        OnClear?.Invoke();
    }

    /// Takes the map itself, not a copy.
    public void Change(Dictionary<TKey, TValue> map)
    {
        _values = map;
        OnChange?.Invoke(map);
    }

    public bool ContainsKey(TKey key) => _values.ContainsKey(key);

    public bool ContainsValue(TValue value) => _values.ContainsValue(value);

    public bool TryGetValue(TKey key, out TValue? value) => _values.TryGetValue(key, out value);

    public IEnumerator<KeyValuePair<TKey, TValue>> GetEnumerator() => _values.GetEnumerator();

    public void Dispose() => BindReferencePool.Release(this);

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    void IReference.Clear()
    {
        // Unlike the public Clear this tells nobody, as the listeners go before the values do.
        OnAdd = OnUpdate = null;
        (OnRemove, OnClear, OnChange) = (null, null, null);
        _values.Clear();
    }
}
