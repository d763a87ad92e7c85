namespace Core.Memory;

/// <summary>A growing list in native memory. Copies share the memory, and only one of them may free it.</summary>
public unsafe struct MemList<T> : IDisposable where T : unmanaged
{
    T* items;

    /// <summary>Creates an empty list that takes over a memory block.</summary>
    public MemList(nint ptr, int capacity)
    {
        items = (T*)ptr;
        Capacity = capacity;
    }

    public MemList(int capacity) : this(NativeMemFFI.Alloc(NativeMemFFI.SizeOf<T>(capacity)), capacity)
    {
    }

    public int Capacity { get; private set; }

    public int Count { get; private set; }

    public readonly ref T this[int index] => ref Get(index);

    public void Push(T value)
    {
        if (Count == Capacity)
            Resize((int)Math.Clamp(Capacity * 2L, 4, int.MaxValue));
        items[Count++] = value;
    }

    public T Pop() => Count > 0 ? items[--Count] : throw new InvalidOperationException("List is empty");

    public readonly ref T Get(int index)
    {
        Check(index);
        return ref items[index];
    }

    /// <summary>Changes the capacity. Throws if it is less than the number of elements.</summary>
    public void Resize(int newCapacity)
    {
        ArgumentOutOfRangeException.ThrowIfLessThan(newCapacity, Count);
        items = (T*)NativeMemFFI.Realloc((nint)items, NativeMemFFI.SizeOf<T>(newCapacity));
        Capacity = newCapacity;
    }

    public void RemoveBy(Predicate<T> predicate)
    {
        var kept = 0;
        for (var i = 0; i < Count; i++)
            if (!predicate(items[i]))
                items[kept++] = items[i];
        Count = kept;
    }

    public bool RemoveOneBy(Predicate<T> predicate)
    {
        for (var i = 0; i < Count; i++)
            if (predicate(items[i]))
            {
                RemoveAt(i);
                return true;
            }
        return false;
    }

    public void RemoveAt(int index)
    {
        Check(index);
        Count--;
        NativeMemFFI.Move((nint)(items + index), (nint)(items + index + 1), (Count - index) * sizeof(T));
    }

    /// <summary>Removes an element and moves the last one to its place.</summary>
    public void SwapRemoveAt(int index)
    {
        Check(index);
        items[index] = items[--Count];
    }

    public void Clear() => Count = 0;

    public void Dispose()
    {
        NativeMemFFI.Free((nint)items);
        this = default;
    }

    readonly void Check(int index)
    {
        if ((uint)index >= (uint)Count)
            throw new IndexOutOfRangeException();
    }
}
