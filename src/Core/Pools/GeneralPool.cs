namespace Core;

/// Hands out what came back last. An object given back twice lies there once.
public sealed class GeneralPool<T>(Func<T>? creator = null) where T : class, new()
{
    readonly List<T> free = [];

    public bool FreeListEmpty => free.Count == 0;

    public int ActiveCount { get; private set; }

    public T Request()
    {
        ActiveCount++;
        if (FreeListEmpty)
            return creator?.Invoke() ?? new T();
        var obj = free[^1];
        free.RemoveAt(free.Count - 1);
        return obj;
    }

    public void Return(T obj)
    {
        ActiveCount--;
        if (!free.Contains(obj))
            free.Add(obj);
    }
}
