namespace Core;

/// <summary>A simple pool for each class. Return each object exactly once.</summary>
public interface IObjPool<T> where T : class, new()
{
    private static readonly List<T> objs = [];

    static T Alloc()
    {
        if (objs.Count == 0)
            return new T();
        var obj = objs[^1];
        objs.RemoveAt(objs.Count - 1);
        return obj;
    }

    static void Recycle(T obj) => objs.Add(obj);
}
