/*
 * Mirrors a message's list of plain values and notes in isDirty whether it was changed since the
 * last ClearDirty. Refresh takes over a message's list through CloneFrom, which works with Resize
 * and Update so that equal content leaves the mirror unmarked. Create takes a list from
 * ReferencePool and Dispose gives it back, after which it must not be used.
 */
using System.Collections;

namespace Veyra.Mirrors;

/// <summary>Mirror of a list of numbers, booleans or texts.</summary>
public sealed class ListBasicData<T> : IList<T>, IReference, IClientData
{
    /// <summary>
    /// OriginList hands this out directly, so whoever edits it there has to call MarkDirty.
    /// </summary>
    readonly List<T> values = [];
    bool isDirty;
    bool isNull;
    ListEnumerator<T>? enumerator;

    public static ListBasicData<T> Create()
    {
        var list = ReferencePool.Get<ListBasicData<T>>();
        // IReference.Clear leaves isNull alone, so a reused list could still be marked as null
        // here.
        list.isNull = false;
        return list;
    }

    public int Count => values.Count;

    public bool IsReadOnly => false;

    /// <summary>The list itself, not a copy.</summary>
    public List<T> OriginList => values;

    public bool IsDirty => isDirty;

    /// <summary>Whether the list is marked as null. The values are sent in any case if the parent isn't null.</summary>
    public bool IsNull => isNull;

    public T this[int index]
    {
        get => values[index];
        set => Update(index, value);
    }

    public void MarkDirty() => isDirty = true;

    public void ClearDirty() => isDirty = false;

    public void SetNull(bool value)
    {
        isDirty |= value != isNull;
        isNull = value;
    }

    public void Add(T value)
    {
        values.Add(value);
        isDirty = true;
    }

    public void Insert(int index, T value)
    {
        values.Insert(index, value);
        isDirty = true;
    }

    public void Update(int index, T value)
    {
        // Equals treats NaN as equal to NaN, so writing it again isn't a change here; Refresh
        // covers that case. An index out of range throws before anything is changed.
        if (EqualityComparer<T>.Default.Equals(values[index], value))
            return;
        values[index] = value;
        isDirty = true;
    }

    public bool Remove(T value)
    {
        var index = IndexOf(value);
        if (index < 0)
            return false;
        RemoveAt(index);
        return true;
    }

    public void RemoveAt(int index)
    {
        values.RemoveAt(index);
        isDirty = true;
    }

    public void Clear()
    {
        values.Clear();
        isDirty = true;
    }

    /// <summary>
    /// Cuts off the end or fills up with default values, which are null for texts.
    /// </summary>
    public void Resize(int size)
    {
        if (size == values.Count)
            return;
        if (size < values.Count)
            values.RemoveRange(size, values.Count - size);
        while (values.Count < size)
            values.Add(default!);
        isDirty = true;
    }

    /// <summary>
    /// Marks only real differences: copying [1, 5] over [1, 2, 3] cuts the list to [1, 2], then
    /// replaces just the 2.
    /// </summary>
    public void CloneFrom(IList<T> source)
    {
        Resize(source.Count);
        for (var i = 0; i < source.Count; i++)
            Update(i, source[i]);
    }

    public int IndexOf(T value) => values.IndexOf(value);

    public bool Contains(T value) => values.Contains(value);

    public int FindIndex(Predicate<T> match) => values.FindIndex(match);

    public T? Find(Predicate<T> match) => values.Find(match);

    public void CopyTo(T[] array, int arrayIndex) => values.CopyTo(array, arrayIndex);

    /// <summary>Enumerates the list. There is only one enumerator, so loops over the same list must not be nested.</summary>
    public IEnumerator<T> GetEnumerator()
    {
        enumerator ??= ListEnumerator<T>.Create();
        enumerator.SetData(values, values.Count);
        return enumerator;
    }

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public void Dispose()
    {
        enumerator?.Drop();
        ReferencePool.Release(this);
    }

    /// <summary>
    /// Reachable only through IReference, so it can't be mixed up with the public Clear, which
    /// marks the list as changed.
    /// </summary>
    void IReference.Clear()
    {
        values.Clear();
        enumerator = null;
        isDirty = false;
    }

    /// <summary>Copies a message's list. Unlike <see cref="CloneFrom"/>, every NaN counts as a change.</summary>
    internal void Refresh(IList<T> source)
    {
        CloneFrom(source);
        // Other types have no NaN, so they skip the search.
        if (typeof(T) == typeof(float) || typeof(T) == typeof(double))
            isDirty |= values.Exists(static value => value is float.NaN or double.NaN);
    }
}
