/*
 * Hands out objects from numbered pools and takes them back. Spawn creates a pool on the first use
 * of its number and stamps that number into the object, and Free reads it to find the way back.
 * The pools are static, so they are shared for each T.
 */
using Core.Logging;

namespace Core;

/// <summary>Numbered pools of plain objects. Main thread only.</summary>
public sealed class GeneralPoolManager<T> : LazySingleton<GeneralPoolManager<T>> where T : class, IPoolable, new()
{
    static readonly Dictionary<int, GeneralPool<T>> objResPool = [];
    static Func<T>? customPoolCreator;

    /// <summary>Sets the function that creates the objects of all pools created from now on.</summary>
    public static void SetCustomPoolCreator(Func<T> creator) => customPoolCreator = creator;

    public static T Spawn(int poolId, object? param = null, Action<T>? cb = null)
    {
        // The pool keeps the creator that is set at this moment; a creator set later doesn't reach
        // it.
        if (!objResPool.TryGetValue(poolId, out var pool))
            objResPool[poolId] = pool = new GeneralPool<T>(customPoolCreator);
        var obj = pool.Request();
        // Set before OnSpawn, so the object already knows its pool there; the callback runs last,
        // on a prepared object.
        obj.poolID = poolId;
        obj.OnSpawn(param);
        cb?.Invoke(obj);
        return obj;
    }

    public static void Free(T? obj)
    {
        if (obj == null)
            return;
        obj.OnDespawn();
        // After Clear, an object with an unknown number is dropped, and only the number 0 is
        // reported.
        if (objResPool.TryGetValue(obj.poolID, out var pool))
            pool.Return(obj);
        else if (obj.poolID == 0)
            MLog.Error?.Log(LogModule.Pool + "GeneralPoolManager Free: obj.poolID==0");
    }

    public void Clear() => objResPool.Clear();
}
