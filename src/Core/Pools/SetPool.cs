namespace Core;

/// <summary>A pool of sets for short use. Release each set exactly once. Main thread only.</summary>
public static class SetPool<T>
{
    static readonly Queue<HashSet<T>> pool = new();

    public static HashSet<T> Get() => pool.TryDequeue(out var free) ? free : [];

    public static void Release(HashSet<T> collection, Action<T>? onRelease = null)
    {
        if (onRelease != null)
            foreach (var item in collection)
                onRelease(item);
        collection.Clear();
        pool.Enqueue(collection);
    }
}
