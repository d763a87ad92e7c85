/*
 * Wraps a list and reports each change at two levels: first to the event for that kind of change,
 * then to OnModify, which serves listeners that just need to know that something changed. Changes
 * to one item carry its index, while Clear and Sort report -1 to OnModify. The list has changed by
 * the time a listener runs. As with the other bindable types, Create and Dispose go through
 * BindReferencePool, and a disposed list must not be used.
 */
using System.Collections;

namespace Veyra.Framework.Lib;

/// A list that tells its listeners of each change. Index -1 stands for the whole list.
public class BindList<T> : IList<T>, IBindReference
{
    readonly List<T> _values = [];

    Action<int, T>? OnAdd, OnRemove, OnUpdate, OnModify;
    Action? OnClear;
    Action<List<T>>? OnChange;

    public int Count => _values.Count;

    public bool IsReadOnly => false;

    public T this[int index] { get => _values[index]; set => Update(index, value); }

    public static BindList<T> Create() => BindReferencePool.Get<BindList<T>>();

    public void BindOnAdd(Action<int, T> listener) => OnAdd += listener;
    public void BindOnRemove(Action<int, T> listener) => OnRemove += listener;
    public void BindOnUpdate(Action<int, T> listener) => OnUpdate += listener;
    public void BindOnModify(Action<int, T> listener) => OnModify += listener;
    public void BindOnClear(Action listener) => OnClear += listener;
    public void BindOnChange(Action<List<T>> listener) => OnChange += listener;
    public void UnbindOnAdd(Action<int, T> listener) => OnAdd -= listener;
    public void UnbindOnRemove(Action<int, T> listener) => OnRemove -= listener;
    public void UnbindOnUpdate(Action<int, T> listener) => OnUpdate -= listener;
    public void UnbindOnModify(Action<int, T> listener) => OnModify -= listener;
    public void UnbindOnClear(Action listener) => OnClear -= listener;
    public void UnbindOnChange(Action<List<T>> listener) => OnChange -= listener;

    public void Add(T item)
    {
        _values.Add(item);
        OnAdd?.Invoke(_values.Count - 1, item);
        OnModify?.Invoke(_values.Count - 1, item);
    }

    public void Insert(int index, T item)
    {
        // Takes 0 up to Count; any other index throws here, before a listener hears of it.
        _values.Insert(index, item);
        OnAdd?.Invoke(index, item);
        OnModify?.Invoke(index, item);
    }

    public void RemoveAt(int index)
    {
        // Read first, because the listeners get the item after it has left. With [a, b, c],
        // RemoveAt(1) reports (1, b) while the list is already [a, c], so index 1 now holds c.
        var removed = _values[index];
        _values.RemoveAt(index);
        OnRemove?.Invoke(index, removed);
        OnModify?.Invoke(index, removed);
    }

    public bool Remove(T item)
    {
        // Takes out the first equal item; without a match no event is raised.
        var index = _values.IndexOf(item);
        if (index < 0)
            return false;
        RemoveAt(index);
        return true;
    }

    public void Update(int index, T item)
    {
        // An equal item is reported as well, since nothing is compared.
        _values[index] = item;
        OnUpdate?.Invoke(index, item);
        OnModify?.Invoke(index, item);
    }

    public void Clear()
    {
        _values.Clear();
        OnClear?.Invoke();
        // There is no item to pass, so an OnModify listener must check for -1 before it uses the
        // second argument.
        OnModify?.Invoke(-1, default!);
    }

    public void Sort(Comparison<T>? comparison = null)
    {
        // Without a comparison the items must be comparable themselves, or Sort throws. Equal
        // items may change places.
        if (comparison == null)
            _values.Sort();
        else
            _values.Sort(comparison);
        TellChange();
    }

    public void CopyTo(T[] array, int arrayIndex)
    {
        _values.CopyTo(array, arrayIndex);
        TellChange();
    }

    public int IndexOf(T item) => _values.IndexOf(item);

    public bool Contains(T item) => _values.Contains(item);

    public int FindIndex(Predicate<T> match) => _values.FindIndex(match);

    public IEnumerator<T> GetEnumerator() => _values.GetEnumerator();

    public void Dispose() => BindReferencePool.Release(this);

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    void IReference.Clear()
    {
        OnAdd = OnRemove = OnUpdate = OnModify = null;
        (OnClear, OnChange) = (null, null);
        _values.Clear();
    }

    void TellChange()
    {
        // Hands out the live list, not a copy: a listener that edits it directly raises no events.
        OnChange?.Invoke(_values);
        OnModify?.Invoke(-1, default!);
    }
}
