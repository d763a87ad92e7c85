/*
 * Wraps a list and reports changes on two levels: a specific event for additions, removals,
 * updates, clearing or a whole-list change, and then onModify. A listener that only needs to know
 * that something changed can therefore bind onModify alone. The indexer writes through Update, and
 * Remove works through RemoveAt, so these paths raise the same events. Create takes an instance
 * from BindReferencePool and Dispose returns it.
 */
using System.Collections;

namespace Veyra.Base.Interface;

/// <summary>A list that notifies its listeners of each change. Index -1 stands for the whole list.</summary>
public class BindList<T> : IList<T>, IBindReference
{
    readonly List<T> values = [];

    Action<int, T>? onAdd, onRemove, onUpdate, onModify;
    Action? onClear;
    Action<List<T>>? onChange;

    public int Count => values.Count;

    public bool IsReadOnly => false;

    public T this[int index] { get => values[index]; set => Update(index, value); }

    public static BindList<T> Create() => BindReferencePool.Get<BindList<T>>();

    public void BindOnAdd(Action<int, T> listener) => onAdd += listener;
    public void BindOnRemove(Action<int, T> listener) => onRemove += listener;
    public void BindOnUpdate(Action<int, T> listener) => onUpdate += listener;
    public void BindOnModify(Action<int, T> listener) => onModify += listener;
    public void BindOnClear(Action listener) => onClear += listener;
    public void BindOnChange(Action<List<T>> listener) => onChange += listener;
    public void UnbindOnAdd(Action<int, T> listener) => onAdd -= listener;
    public void UnbindOnRemove(Action<int, T> listener) => onRemove -= listener;
    public void UnbindOnUpdate(Action<int, T> listener) => onUpdate -= listener;
    public void UnbindOnModify(Action<int, T> listener) => onModify -= listener;
    public void UnbindOnClear(Action listener) => onClear -= listener;
    public void UnbindOnChange(Action<List<T>> listener) => onChange -= listener;

    public void Add(T item)
    {
        values.Add(item);
        // The item is already in the list, so Count - 1 is its index: adding to a list of three
        // reports 3.
        onAdd?.Invoke(values.Count - 1, item);
        onModify?.Invoke(values.Count - 1, item);
    }

    public void Insert(int index, T item)
    {
        values.Insert(index, item);
        // Only the new item is reported. Items from this index on have moved up by one without
        // events of their own.
        onAdd?.Invoke(index, item);
        onModify?.Invoke(index, item);
    }

    public void RemoveAt(int index)
    {
        // Read before the removal, because the listeners receive the removed item together with
        // the index it had.
        var removed = values[index];
        values.RemoveAt(index);
        onRemove?.Invoke(index, removed);
        onModify?.Invoke(index, removed);
    }

    public bool Remove(T item)
    {
        // Finds the first equal item only, so later duplicates stay in the list.
        var index = values.IndexOf(item);
        if (index < 0)
            return false;
        RemoveAt(index);
        return true;
    }

    public void Update(int index, T item)
    {
        // An index outside the list throws here, before any listener is told.
        values[index] = item;
        onUpdate?.Invoke(index, item);
        onModify?.Invoke(index, item);
    }

    public void Clear()
    {
        values.Clear();
        onClear?.Invoke();
        // There is no single item to report, so listeners must check for index -1 before they use
        // the item.
        onModify?.Invoke(-1, default!);
    }

    /// <summary>
    /// Without a comparison, the default order of T applies. The sort isn't stable: items that
    /// compare as equal may change places.
    /// </summary>
    public void Sort(Comparison<T>? comparison = null)
    {
        if (comparison == null)
            values.Sort();
        else
            values.Sort(comparison);
        TellChange();
    }

    public void CopyTo(T[] array, int arrayIndex)
    {
        values.CopyTo(array, arrayIndex);
        TellChange();
    }

    public int IndexOf(T item) => values.IndexOf(item);

    public bool Contains(T item) => values.Contains(item);

    public int FindIndex(Predicate<T> match) => values.FindIndex(match);

    public IEnumerator<T> GetEnumerator() => values.GetEnumerator();

    public void Dispose() => BindReferencePool.Release(this);

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    void IReference.Clear()
    {
        onAdd = onRemove = onUpdate = onModify = null;
        onClear = null;
        onChange = null;
        values.Clear();
    }

    void TellChange()
    {
        // Listeners get the live list, not a copy. Edits they make to it directly raise no events.
        onChange?.Invoke(values);
        onModify?.Invoke(-1, default!);
    }
}
