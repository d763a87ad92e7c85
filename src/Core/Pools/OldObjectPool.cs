namespace Veyra.Framework.Lib;

/// Keeps so many objects and lets go of the rest.
public sealed class OldObjectPool<T>(int capacity, int maxCount) where T : class, new()
{
    readonly List<T> _items = new(capacity);

    public T Allocate()
    {
        if (_items.Count == 0)
            return new T();
        var item = _items[^1];
        _items.RemoveAt(_items.Count - 1);
        return item;
    }

    public void Release(T item)
    {
        if (_items.Count < maxCount)
            _items.Add(item);
    }

    public void Clear() => _items.Clear();
}
