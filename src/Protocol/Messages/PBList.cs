using System.Collections;
using System.Runtime.InteropServices;
using Veyra.Framework.Lib;

namespace Veyra.NetModule;

/// A repeated field. Clearing keeps the elements as spares, so that reading the same kind of message again makes no new ones.
public sealed class PBList<T> : IList<T> where T : new()
{
    readonly List<T> _data = [];
    int _validCount;
    ListEnumerator<T>? _enumerator;

    public int Count => _validCount;

    /// Spares included.
    public int RealCount => _data.Count;

    public List<T> RawData => _data;

    public bool IsReadOnly => false;

    internal ReadOnlySpan<T> Valid => CollectionsMarshal.AsSpan(_data)[.._validCount];

    public T this[int index]
    {
        get => _data[Checked(index)];
        set => _data[Checked(index)] = value;
    }

    /// The next element as it was left by earlier use: clear it, or copy over it.
    public T ApplyOneData()
    {
        if (_validCount == _data.Count)
            _data.Add(new T());
        return _data[_validCount++] ??= new T();
    }

    public T ApplyOneData(T value)
    {
        if (_validCount == _data.Count)
            _data.Add(value);
        else
            _data[_validCount] = value;
        _validCount++;
        return value;
    }

    public void Add(T value) => ApplyOneData(value);

    public void AddValidCount(int count) => _validCount = (int)Math.Min((long)_validCount + count, _data.Count);

    public void Clear() => _validCount = 0;

    public void Insert(int index, T item)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(index);
        ArgumentOutOfRangeException.ThrowIfGreaterThan(index, _validCount);
        if (_validCount < _data.Count)
            _data.RemoveAt(_validCount);
        _data.Insert(index, item);
        _validCount++;
    }

    public void RemoveAt(int index)
    {
        _data.RemoveAt(Checked(index));
        _validCount--;
    }

    public bool Remove(T item)
    {
        var index = IndexOf(item);
        if (index < 0)
            return false;
        RemoveAt(index);
        return true;
    }

    public int IndexOf(T item) => _data.IndexOf(item, 0, _validCount);

    public bool Contains(T item) => IndexOf(item) >= 0;

    public int FindIndex(Predicate<T> match) => _data.FindIndex(0, _validCount, match);

    public T? Find(Predicate<T> match)
    {
        var index = FindIndex(match);
        return index < 0 ? default : _data[index];
    }

    public bool Exists(Predicate<T> match) => FindIndex(match) >= 0;

    public void Sort(Comparison<T> comparison) => CollectionsMarshal.AsSpan(_data)[.._validCount].Sort(comparison);

    public void CopyTo(T[] array, int arrayIndex)
    {
        ArgumentNullException.ThrowIfNull(array);
        ArgumentOutOfRangeException.ThrowIfNegative(arrayIndex);
        ArgumentOutOfRangeException.ThrowIfGreaterThan(_validCount, array.Length - arrayIndex, nameof(array));
        Valid.CopyTo(array.AsSpan(arrayIndex));
    }

    /// A list has one enumerator, so loops over the same list must not nest.
    public IEnumerator<T> GetEnumerator()
    {
        // Not from its pool, which belongs to the main thread.
        _enumerator ??= new ListEnumerator<T>();
        _enumerator.SetData(_data, _validCount);
        return _enumerator;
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
        ArgumentOutOfRangeException.ThrowIfGreaterThanOrEqual(index, _validCount);
        return index;
    }
}
