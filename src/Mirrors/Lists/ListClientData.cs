/*
 * Mirrors a message's list of messages, with the elements in use at the front of values and the
 * spares behind them. validCount is the border: indexing, searching, sorting and looping stop
 * there, while Dispose reaches the spares too. The dirty and null states combine the list's own
 * flags with those of the elements in use. Create takes a list from ReferencePool and sets the
 * factory for new elements; after Dispose the list must not be used.
 */
using System.Collections;
using System.Runtime.InteropServices;

namespace Veyra.Mirrors;

/// <summary>Mirror of a list of messages. Removed elements are kept as spares and reused without being reset.</summary>
public sealed class ListClientData<T> : IList<T>, IReference, IClientData where T : class, IClientData, IReference, new()
{
    readonly List<T> values = [];
    bool isDirty;
    bool isNull;
    ListEnumerator<T>? enumerator;
    int validCount;
    Func<T>? factory;

    public static ListClientData<T> Create(Func<T> factory)
    {
        var list = ReferencePool.Get<ListClientData<T>>();
        list.factory = factory;
        return list;
    }

    public int Count => validCount;

    /// <summary>Number of elements including spares.</summary>
    public int Capacity => values.Count;

    public bool HasFreeSlot => validCount < values.Count;

    public bool IsReadOnly => false;

    /// <summary>
    /// A change inside an element counts as well. Exists searches values directly, so this doesn't
    /// disturb a running loop over the list.
    /// </summary>
    public bool IsDirty => isDirty || Exists(static element => element.IsDirty);

    /// <summary>
    /// An element that isn't null overrides the flag, so a list marked as null stops being null
    /// once one of its elements is filled.
    /// </summary>
    public bool IsNull => isNull && !Exists(static element => !element.IsNull);

    public T this[int index]
    {
        get => values[Checked(index)];
        set => Update(index, value);
    }

    public void MarkDirty() => isDirty = true;

    public void ClearDirty()
    {
        isDirty = false;
        // IsDirty asks the elements too, so resetting the list's own flag wouldn't be enough.
        foreach (var element in Valid)
            element.ClearDirty();
    }

    public void SetNull(bool value)
    {
        isDirty |= value != isNull;
        isNull = value;
        if (!value)
            return;
        foreach (var element in Valid)
            element.SetNull(true);
    }

    /// <summary>
    /// Uses spares, with their old content, before it creates elements. With 3 in use and 5 stored,
    /// Resize(4) creates nothing and Resize(6) creates one.
    /// </summary>
    public void Resize(int newSize)
    {
        while (values.Count < newSize)
            values.Add(Make());
        isDirty |= newSize != validCount;
        validCount = newSize;
    }

    public void ExpandSize(int size) => Resize(validCount + size);

    /// <summary>Adds and returns an element. It can be a spare that wasn't reset.</summary>
    public T Produce()
    {
        var element = HasFreeSlot ? values[validCount] : Make();
        // A spare is written back to its own slot, so only the count and the flags change.
        Add(element);
        return element;
    }

    public void Add(T value)
    {
        if (HasFreeSlot)
            values[validCount] = value;
        else
            values.Add(value);
        validCount++;
        Changed();
    }

    public void Insert(int index, T value)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(index);
        ArgumentOutOfRangeException.ThrowIfGreaterThan(index, validCount);
        if (HasFreeSlot)
            values.RemoveAt(validCount);
        values.Insert(index, value);
        validCount++;
        Changed();
    }

    public void Update(int index, T value)
    {
        values[Checked(index)] = value;
        Changed();
    }

    public bool Remove(T value)
    {
        var index = IndexOf(value);
        if (index < 0)
            return false;
        RemoveAt(index);
        return true;
    }

    /// <summary>Removes an element, which becomes the first spare.</summary>
    public void RemoveAt(int index)
    {
        var removed = values[Checked(index)];
        values.RemoveAt(index);
        // Lowered first, so that the removed element lands just behind the last one in use: [a, b,
        // c | s] without a is [b, c, s], then [b, c | a, s].
        validCount--;
        values.Insert(validCount, removed);
        Changed();
    }

    public void Clear()
    {
        validCount = 0;
        isDirty = true;
    }

    public int IndexOf(T value) => values.IndexOf(value, 0, validCount);

    public bool Contains(T value) => IndexOf(value) >= 0;

    public int FindIndex(Predicate<T> match) => values.FindIndex(0, validCount, match);

    public T? Find(Predicate<T> match)
    {
        var index = FindIndex(match);
        return index < 0 ? null : values[index];
    }

    public bool Exists(Predicate<T> match) => FindIndex(match) >= 0;

    public void Sort(Comparison<T> comparison) => Valid.Sort(comparison);

    public void CopyTo(T[] array, int arrayIndex) => values.CopyTo(0, array, arrayIndex, validCount);

    /// <summary>Enumerates the list. There is only one enumerator, so loops over the same list must not be nested.</summary>
    public IEnumerator<T> GetEnumerator()
    {
        enumerator ??= ListEnumerator<T>.Create();
        enumerator.SetData(values, validCount);
        return enumerator;
    }

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    /// <summary>Returns the list and all elements, including spares, to their pools.</summary>
    public void Dispose()
    {
        enumerator?.Drop();
        // IReference.Clear only forgets the elements, so they are disposed here first.
        foreach (var element in values)
            element.Dispose();
        ReferencePool.Release(this);
    }

    void IReference.Clear()
    {
        values.Clear();
        enumerator = null;
        isDirty = false;
        validCount = 0;
    }

    /// <summary>
    /// Points into the storage of values, so nothing may be added to or removed from values while
    /// the span is in use.
    /// </summary>
    Span<T> Valid => CollectionsMarshal.AsSpan(values)[..validCount];

    /// <summary>
    /// Falls back to the pool if there is no factory or if it returns null.
    /// </summary>
    T Make() => factory?.Invoke() ?? ReferencePool.Get<T>();

    /// <summary>
    /// Also lifts the null mark, unlike Clear and Resize, which leave isNull as it is.
    /// </summary>
    void Changed()
    {
        isDirty = true;
        isNull = false;
    }

    int Checked(int index)
    {
        // values itself would accept the index of a spare, so the check is against validCount.
        ArgumentOutOfRangeException.ThrowIfNegative(index);
        ArgumentOutOfRangeException.ThrowIfGreaterThanOrEqual(index, validCount);
        return index;
    }
}
