/*
 * Reuses the last released object first and creates a new one when none is free, so Allocate never
 * returns null.
 */
namespace Core;

/// <summary>A pool that keeps a limited number of objects.</summary>
public sealed class OldObjectPool<T>(int capacity, int maxCount) where T : class, new()
{
    readonly List<T> items = new(capacity);

    public T Allocate()
    {
        if (items.Count == 0)
            return new T();
        var item = items[^1];
        items.RemoveAt(items.Count - 1);
        return item;
    }

    public void Release(T item)
    {
        // The limit counts free objects, not those in use: with maxCount 2, a third release in a
        // row is dropped.
        if (items.Count < maxCount)
            items.Add(item);
    }

    public void Clear() => items.Clear();
}
