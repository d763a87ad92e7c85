namespace Core;

/// <summary>A pool that reuses the last returned object first. An object that is returned twice is only stored once.</summary>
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
