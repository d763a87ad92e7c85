namespace Veyra.Framework.Lib;

/// A pool for each class that has this. Who takes an object gives it back once.
public interface IObjPool<T> where T : class, new()
{
    private static readonly List<T> _objs = [];

    static T Alloc()
    {
        if (_objs.Count == 0)
            return new T();
        var obj = _objs[^1];
        _objs.RemoveAt(_objs.Count - 1);
        return obj;
    }

    static void Recycle(T obj) => _objs.Add(obj);
}
