namespace Veyra.Base.Framework;

/// <summary>The copies of one template. The free copy that was returned last is reused first.</summary>
sealed class ObjectPool(string path, Template template)
{
    readonly List<SceneObject> free = [];
    readonly List<SceneObject> active = [];

    public double LastUsedTime { get; private set; } = Time.UnscaledNow;

    public int PrewarmCount { get; set; }

    public int ActiveCount => active.Count;

    /// <summary>Adds a new, inactive copy to the free ones.</summary>
    public void Generate(Transform? parent)
    {
        free.Add(Make(parent));
        LastUsedTime = Time.UnscaledNow;
    }

    /// <summary>Returns a copy. If <paramref name="limit"/> is above 0 and that many copies are in use, the oldest one is reused.</summary>
    public SceneObject Request(Transform? parent, int limit)
    {
        LastUsedTime = Time.UnscaledNow;
        active.RemoveAll(static copy => copy.IsDestroyed);
        if (limit > 0 && free.Count == 0 && active.Count >= limit)
            Return(active[0], null);
        while (free.Count > 0 && free[^1].IsDestroyed)
        {
            MLog.Warning?.Log(LogModule.Pool + "池里对象已被销毁:" + path + " count:" + free.Count);
            free.RemoveAt(free.Count - 1);
        }
        SceneObject copy;
        if (free.Count == 0)
            copy = Make(parent);
        else
        {
            copy = free[^1];
            free.RemoveAt(free.Count - 1);
            copy.Transform.SetParent(parent, keepWorldPose: false);
        }
        active.Add(copy);
        copy.Get<ObjectPoolReceiver>()!.OnSpawned();
        copy.IsActive = true;
        return copy;
    }

    /// <summary>Returns a copy to the pool. Returning it twice has no effect.</summary>
    public void Return(SceneObject copy, Transform? root)
    {
        LastUsedTime = Time.UnscaledNow;
        active.Remove(copy);
        var receiver = copy.Get<ObjectPoolReceiver>()!;
        if (receiver.IsInPool)
            return;
        free.Add(copy);
        receiver.OnDespawned();
        copy.IsActive = false;
        if (root != null)
            copy.Transform.SetParent(root);
    }

    public void Forget(SceneObject copy)
    {
        LastUsedTime = Time.UnscaledNow;
        active.Remove(copy);
        free.Remove(copy);
    }

    /// <summary>Destroys free copies until only <paramref name="remaining"/> are left.</summary>
    public void Trim(int remaining)
    {
        while (free.Count > remaining)
        {
            free[^1].Destroy();
            free.RemoveAt(free.Count - 1);
        }
    }

    SceneObject Make(Transform? parent)
    {
        var copy = template.Instantiate(parent);
        copy.IsActive = false;
        copy.GetOrAdd<ObjectPoolReceiver>().resPath = path;
        return copy;
    }
}
