namespace Veyra.Stage.Streaming;

/// <summary>
/// Shows templates at their positions in the world. Hidden objects are reused for other positions with the same template.
/// </summary>
public static class PrefabRender
{
    const int MaxRecycledInstancesPerPrefab = 50, MaxDestroyPerFrame = 5;

    static readonly Dictionary<long, PrefabData> usingPrefabs = [];
    static readonly List<PrefabData> waitingFreePrefabs = [];
    static readonly Dictionary<string, Queue<SceneObject>> recycledInstancePool = [];
    static readonly Queue<SceneObject> destroyQueue = new();
    static Transform? parent;
    static int totalInstantiations, totalRecycled;

    sealed class PrefabData(PrefabInstance record)
    {
        internal readonly PrefabInstance Record = record;

        /// <summary>Number of levels of detail that show the template.</summary>
        internal int Users;

        internal SceneObject? gameObject;
        internal float freeTime;
        internal bool IsGone;
    }

    /// <summary>
    /// Shows a template. Several levels of detail may register the same one: it is created once, and removed shortly after the last of them
    /// has unregistered it.
    /// </summary>
    public static void Register(PrefabInstance record)
    {
        if (record.prefabGUID.Length == 0)
            return;
        if (!usingPrefabs.TryGetValue(record.instanceId, out var data))
        {
            data = usingPrefabs[record.instanceId] = new PrefabData(record);
            Show(data).Forget();
        }
        if (data.Users++ == 0)
            waitingFreePrefabs.Remove(data);
    }

    public static void UnRegister(PrefabInstance record)
    {
        if (!usingPrefabs.TryGetValue(record.instanceId, out var data) || --data.Users > 0)
            return;
        data.freeTime = 0;
        waitingFreePrefabs.Add(data);
    }

    public static void Update()
    {
        for (var i = waitingFreePrefabs.Count - 1; i >= 0; i--)
        {
            var data = waitingFreePrefabs[i];
            data.freeTime += Time.Delta;
            if (data.freeTime <= StreamingSceneManager.poolFreeTime)
                continue;
            usingPrefabs.Remove(data.Record.instanceId);
            waitingFreePrefabs.RemoveAt(i);
            Free(data);
        }
        for (var i = 0; i < MaxDestroyPerFrame && destroyQueue.TryDequeue(out var surplus); i++)
            LoaderManager.ReleaseAsset(surplus);
    }

    public static void Clear()
    {
        waitingFreePrefabs.Clear();
        foreach (var data in usingPrefabs.Values)
            Free(data);
        usingPrefabs.Clear();
        while (destroyQueue.TryDequeue(out var surplus))
            LoaderManager.ReleaseAsset(surplus);
    }

    public static void GetPerformanceStats(out int totalInstantiations, out int totalRecycled, out int usingPrefabsCount,
        out int waitingFreeCount, out int recycledPoolCount)
    {
        totalInstantiations = PrefabRender.totalInstantiations;
        totalRecycled = PrefabRender.totalRecycled;
        usingPrefabsCount = usingPrefabs.Count - waitingFreePrefabs.Count;
        waitingFreeCount = waitingFreePrefabs.Count;
        recycledPoolCount = recycledInstancePool.Values.Sum(static queue => queue.Count);
    }

    /// <summary>Destroys surplus hidden objects, beginning with the oldest ones of each template.</summary>
    public static void CleanupExcessRecycledInstances(int mostPerPrefab)
    {
        foreach (var queue in recycledInstancePool.Values)
            while (queue.Count > mostPerPrefab)
                destroyQueue.Enqueue(queue.Dequeue());
    }

    public static void OptimizeMemory() => CleanupExcessRecycledInstances(25);

    static async Task Show(PrefabData data)
    {
        if (parent.Alive() == null)
            parent = new SceneObject("[PrefabRender]").Transform;
        if (recycledInstancePool.TryGetValue(data.Record.prefabGUID, out var queue) && queue.TryDequeue(out var instance))
            totalRecycled++;
        else
        {
            instance = await LoaderManager.InstantiateAsync(data.Record.prefabGUID, parent);
            if (instance == null)
                return;
            totalInstantiations++;
        }
        data.gameObject = instance;
        if (data.IsGone)
        {
            Recycle(data);
            return;
        }
        // The object is inactive while it is moved, because colliders take their position when they are activated.
        instance.IsActive = false;
        EntityPool.DecomposeMatrixSafe(data.Record.matrix, out var position, out var rotation, out var scale);
        instance.Transform.SetLocalPose(position, rotation);
        instance.Transform.LocalScale = scale;
        instance.IsActive = true;
    }

    /// <summary>Removes an object. If it is still loading, it is removed afterwards.</summary>
    static void Free(PrefabData data)
    {
        data.IsGone = true;
        Recycle(data);
    }

    static void Recycle(PrefabData data)
    {
        if (data.gameObject.Alive() is not { } instance)
            return;
        data.gameObject = null;
        instance.IsActive = false;
        if (!recycledInstancePool.TryGetValue(data.Record.prefabGUID, out var queue))
            queue = recycledInstancePool[data.Record.prefabGUID] = new Queue<SceneObject>();
        (queue.Count < MaxRecycledInstancesPerPrefab ? queue : destroyQueue).Enqueue(instance);
    }
}
