namespace Core;

/// <summary>A pool of lists for short use. Release each list exactly once. Main thread only.</summary>
public static class ListPool<T>
{
    static readonly Queue<List<T>> pool = new();

    public static List<T> Get() => pool.TryDequeue(out var free) ? free : [];

    public static void Release(List<T> collection, Action<T>? onRelease = null)
    {
        if (onRelease != null)
            foreach (var item in collection)
                onRelease(item);
        collection.Clear();
        pool.Enqueue(collection);
    }
}
