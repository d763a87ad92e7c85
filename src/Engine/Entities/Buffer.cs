namespace Engine.Entities;

/// <summary>
/// A component that holds a list. Each instance of a template gets its own list. Always access it by reference, for example <c>ref var path
/// = ref rows.Write&lt;Buffer&lt;PathPoint&gt;&gt;()[i]</c>, because a copy of the struct shares the items but not the count.
/// </summary>
public struct Buffer<T> : IComponent, IRemap where T : struct
{
    T[]? items;

    public int Count { get; private set; }

    public readonly ref T this[int index] => ref Span[index];

    public readonly Span<T> Span => items.AsSpan(0, Count);

    public void Add(in T item)
    {
        if (items == null || Count == items.Length)
            Array.Resize(ref items, Math.Max(4, Count * 2));
        items[Count++] = item;
    }

    /// <summary>Removes an item and keeps the order of the others.</summary>
    public void RemoveAt(int index)
    {
        Span[(index + 1)..].CopyTo(Span[index..]);
        Count--;
    }

    public void Clear() => Count = 0;

    internal void CopyFrom(in Buffer<T> other)
    {
        if (items == null || items.Length < other.Count)
            items = new T[other.Count];
        Count = other.Count;
        other.Span.CopyTo(items);
    }

    public readonly void Remap(EntityMap map)
    {
        if (Remapping<T>.Call is not { } remap)
            return;
        foreach (ref var item in Span)
            remap(ref item, map);
    }
}
