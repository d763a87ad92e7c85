using System.Collections;
using System.Runtime.InteropServices;
using Veyra.Framework.Lib;

namespace Veyra.ClientDataModule;

/// Mirrors a list of messages. Elements beyond the count stay as spares and come back as they were left.
public sealed class ListClientData<T> : IList<T>, IReference, IClientData where T : class, IClientData, IReference, new()
{
    readonly List<T> _values = [];
    bool _isDirty;
    bool _isNull;
    ListEnumerator<T>? _enumerator;
    int _validCount;
    Func<T>? _factory;

    public static ListClientData<T> Create(Func<T> factory)
    {
        var list = ReferencePool.Get<ListClientData<T>>();
        list._factory = factory;
        return list;
    }

    public int Count => _validCount;

    /// Spares included.
    public int Capacity => _values.Count;

    public bool HasFreeSlot => _validCount < _values.Count;

    public bool IsReadOnly => false;

    public bool IsDirty => _isDirty || Exists(static element => element.IsDirty);

    public bool IsNull => _isNull && !Exists(static element => !element.IsNull);

    public T this[int index]
    {
        get => _values[Checked(index)];
        set => Update(index, value);
    }

    public void MarkDirty() => _isDirty = true;

    public void ClearDirty()
    {
        _isDirty = false;
        foreach (var element in Valid)
            element.ClearDirty();
    }

    public void SetNull(bool value)
    {
        _isDirty |= value != _isNull;
        _isNull = value;
        if (!value)
            return;
        foreach (var element in Valid)
            element.SetNull(true);
    }

    public void Resize(int newSize)
    {
        while (_values.Count < newSize)
            _values.Add(Make());
        _isDirty |= newSize != _validCount;
        _validCount = newSize;
    }

    public void ExpandSize(int size) => Resize(_validCount + size);

    /// Adds an element and gives it: a spare as it was left, or a new one.
    public T Produce()
    {
        var element = HasFreeSlot ? _values[_validCount] : Make();
        Add(element);
        return element;
    }

    public void Add(T value)
    {
        if (HasFreeSlot)
            _values[_validCount] = value;
        else
            _values.Add(value);
        _validCount++;
        Changed();
    }

    public void Insert(int index, T value)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(index);
        ArgumentOutOfRangeException.ThrowIfGreaterThan(index, _validCount);
        if (HasFreeSlot)
            _values.RemoveAt(_validCount);
        _values.Insert(index, value);
        _validCount++;
        Changed();
    }

    public void Update(int index, T value)
    {
        _values[Checked(index)] = value;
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

    /// The removed element becomes the first spare.
    public void RemoveAt(int index)
    {
        var removed = _values[Checked(index)];
        _values.RemoveAt(index);
        _validCount--;
        _values.Insert(_validCount, removed);
        Changed();
    }

    public void Clear()
    {
        _validCount = 0;
        _isDirty = true;
    }

    public int IndexOf(T value) => _values.IndexOf(value, 0, _validCount);

    public bool Contains(T value) => IndexOf(value) >= 0;

    public int FindIndex(Predicate<T> match) => _values.FindIndex(0, _validCount, match);

    public T? Find(Predicate<T> match)
    {
        var index = FindIndex(match);
        return index < 0 ? null : _values[index];
    }

    public bool Exists(Predicate<T> match) => FindIndex(match) >= 0;

    public void Sort(Comparison<T> comparison) => Valid.Sort(comparison);

    public void CopyTo(T[] array, int arrayIndex) => _values.CopyTo(0, array, arrayIndex, _validCount);

    /// A list has one enumerator, so loops over the same list must not nest.
    public IEnumerator<T> GetEnumerator()
    {
        _enumerator ??= ListEnumerator<T>.Create();
        _enumerator.SetData(_values, _validCount);
        return _enumerator;
    }

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    /// Gives back every element too, spares included.
    public void Dispose()
    {
        _enumerator?.Drop();
        foreach (var element in _values)
            element.Dispose();
        ReferencePool.Release(this);
    }

    void IReference.Clear()
    {
        _values.Clear();
        _enumerator = null;
        _isDirty = false;
        _validCount = 0;
    }

    Span<T> Valid => CollectionsMarshal.AsSpan(_values)[.._validCount];

    T Make() => _factory?.Invoke() ?? ReferencePool.Get<T>();

    void Changed()
    {
        _isDirty = true;
        _isNull = false;
    }

    int Checked(int index)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(index);
        ArgumentOutOfRangeException.ThrowIfGreaterThanOrEqual(index, _validCount);
        return index;
    }
}
