namespace Veyra.Framework.Lib;

/// Lists for a moment's use. Who gets one releases it exactly once. Main thread only.
public static class ListPool<T>
{
    static readonly Queue<List<T>> _pool = new();

    public static List<T> Get() => _pool.TryDequeue(out var free) ? free : [];

    public static void Release(List<T> collection, Action<T>? onRelease = null)
    {
        if (onRelease != null)
            foreach (var item in collection)
                onRelease(item);
        collection.Clear();
        _pool.Enqueue(collection);
    }
}
