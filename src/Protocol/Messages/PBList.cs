using System.Collections;
using System.Runtime.InteropServices;

namespace Veyra.Protocol;

/// <summary>
/// A repeated field of a message. Cleared elements are kept as spares, so that reading the next message of the same type allocates nothing.
/// </summary>
public sealed class PBList<T> : IList<T> where T : new()
{
    readonly List<T> data = [];
    int validCount;
    ListEnumerator<T>? enumerator;

    public int Count => validCount;

    /// <summary>Number of elements including spares.</summary>
    public int RealCount => data.Count;

    public List<T> RawData => data;

    public bool IsReadOnly => false;

    internal ReadOnlySpan<T> Valid => CollectionsMarshal.AsSpan(data)[..validCount];

    public T this[int index]
    {
        get => data[Checked(index)];
        set => data[Checked(index)] = value;
    }

    /// <summary>Adds and returns an element. It can be a spare with old content, so clear it or copy over it.</summary>
    public T ApplyOneData()
    {
        if (validCount == data.Count)
            data.Add(new T());
        return data[validCount++] ??= new T();
    }

    public T ApplyOneData(T value)
    {
        if (validCount == data.Count)
            data.Add(value);
        else
            data[validCount] = value;
        validCount++;
        return value;
    }

    public void Add(T value) => ApplyOneData(value);

    public void AddValidCount(int count) => validCount = (int)Math.Min((long)validCount + count, data.Count);

    public void Clear() => validCount = 0;

    public void Insert(int index, T item)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(index);
        ArgumentOutOfRangeException.ThrowIfGreaterThan(index, validCount);
        if (validCount < data.Count)
            data.RemoveAt(validCount);
        data.Insert(index, item);
        validCount++;
    }

    public void RemoveAt(int index)
    {
        data.RemoveAt(Checked(index));
        validCount--;
    }

    public bool Remove(T item)
    {
        var index = IndexOf(item);
        if (index < 0)
            return false;
        RemoveAt(index);
        return true;
    }

    public int IndexOf(T item) => data.IndexOf(item, 0, validCount);

    public bool Contains(T item) => IndexOf(item) >= 0;

    public int FindIndex(Predicate<T> match) => data.FindIndex(0, validCount, match);

    public T? Find(Predicate<T> match)
    {
        var index = FindIndex(match);
        return index < 0 ? default : data[index];
    }

    public bool Exists(Predicate<T> match) => FindIndex(match) >= 0;

    public void Sort(Comparison<T> comparison) => CollectionsMarshal.AsSpan(data)[..validCount].Sort(comparison);

    public void CopyTo(T[] array, int arrayIndex)
    {
        ArgumentNullException.ThrowIfNull(array);
        ArgumentOutOfRangeException.ThrowIfNegative(arrayIndex);
        ArgumentOutOfRangeException.ThrowIfGreaterThan(validCount, array.Length - arrayIndex, nameof(array));
        Valid.CopyTo(array.AsSpan(arrayIndex));
    }

    /// <summary>Enumerates the list. There is only one enumerator, so loops over the same list must not be nested.</summary>
    public IEnumerator<T> GetEnumerator()
    {
        // The enumerator isn't taken from its pool, because that may only be used on the main thread.
        enumerator ??= new ListEnumerator<T>();
        enumerator.SetData(data, validCount);
        return enumerator;
    }

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public static implicit operator List<T>(PBList<T> list) => [.. list.Valid];

    public static implicit operator PBList<T>?(List<T>? list)
    {
        if (list == null)
            return null;
        var copy = new PBList<T>();
        foreach (var value in list)
            copy.Add(value);
        return copy;
    }

    int Checked(int index)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(index);
        ArgumentOutOfRangeException.ThrowIfGreaterThanOrEqual(index, validCount);
        return index;
    }
}
