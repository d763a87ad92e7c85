using System.Collections;
using Veyra.Framework.Lib;

namespace Veyra.ClientDataModule;

/// Mirrors a list of numbers, bools or texts.
public sealed class ListBasicData<T> : IList<T>, IReference, IClientData
{
    readonly List<T> _values = [];
    bool _isDirty;
    bool _isNull;
    ListEnumerator<T>? _enumerator;

    public static ListBasicData<T> Create()
    {
        var list = ReferencePool.Get<ListBasicData<T>>();
        list._isNull = false;
        return list;
    }

    public int Count => _values.Count;

    public bool IsReadOnly => false;

    /// The live list, not a copy.
    public List<T> OriginList => _values;

    public bool IsDirty => _isDirty;

    /// Tells nothing of the values: a parent mirror sets it once and converts the values all the same.
    public bool IsNull => _isNull;

    public T this[int index]
    {
        get => _values[index];
        set => Update(index, value);
    }

    public void MarkDirty() => _isDirty = true;

    public void ClearDirty() => _isDirty = false;

    public void SetNull(bool value)
    {
        _isDirty |= value != _isNull;
        _isNull = value;
    }

    public void Add(T value)
    {
        _values.Add(value);
        _isDirty = true;
    }

    public void Insert(int index, T value)
    {
        _values.Insert(index, value);
        _isDirty = true;
    }

    public void Update(int index, T value)
    {
        if (EqualityComparer<T>.Default.Equals(_values[index], value))
            return;
        _values[index] = value;
        _isDirty = true;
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
        _values.RemoveAt(index);
        _isDirty = true;
    }

    public void Clear()
    {
        _values.Clear();
        _isDirty = true;
    }

    public void Resize(int size)
    {
        if (size == _values.Count)
            return;
        if (size < _values.Count)
            _values.RemoveRange(size, _values.Count - size);
        while (_values.Count < size)
            _values.Add(default!);
        _isDirty = true;
    }

    public void CloneFrom(IList<T> source)
    {
        Resize(source.Count);
        for (var i = 0; i < source.Count; i++)
            Update(i, source[i]);
    }

    public int IndexOf(T value) => _values.IndexOf(value);

    public bool Contains(T value) => _values.Contains(value);

    public int FindIndex(Predicate<T> match) => _values.FindIndex(match);

    public T? Find(Predicate<T> match) => _values.Find(match);

    public void CopyTo(T[] array, int arrayIndex) => _values.CopyTo(array, arrayIndex);

    /// A list has one enumerator, so loops over the same list must not nest.
    public IEnumerator<T> GetEnumerator()
    {
        _enumerator ??= ListEnumerator<T>.Create();
        _enumerator.SetData(_values, _values.Count);
        return _enumerator;
    }

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public void Dispose()
    {
        _enumerator?.Drop();
        ReferencePool.Release(this);
    }

    void IReference.Clear()
    {
        _values.Clear();
        _enumerator = null;
        _isDirty = false;
    }

    /// As a mirror takes over a message's list: like CloneFrom, but a NaN counts as a change even over a NaN.
    internal void Refresh(IList<T> source)
    {
        CloneFrom(source);
        if (typeof(T) == typeof(float) || typeof(T) == typeof(double))
            _isDirty |= _values.Exists(static value => value is float.NaN or double.NaN);
    }
}
