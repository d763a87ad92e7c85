/*
 * Places copies of templates where their records say and keeps hidden copies for reuse. Register
 * starts Show, which takes a kept copy or has one made. UnRegister puts the record on a waiting
 * list, and Update frees it when poolFreeTime is over. Freed copies go to the queue of their
 * template or, when that is full, to the destroy queue, which Update empties bit by bit.
 */
using Engine;
using Veyra.Framework.Manager;

namespace Veyra.WorldScene;

/// Shows whole templates at their places. What is hidden is kept for the next place that wants the same.
public static class PrefabRender
{
    const int MAX_RECYCLED_INSTANCES_PER_PREFAB = 50, MAX_DESTROY_PER_FRAME = 5;

    static readonly Dictionary<long, PrefabData> _usingPrefabs = [];
    /// <summary>
    /// Unregistered, but their objects stay visible until the waiting time is over.
    /// </summary>
    static readonly List<PrefabData> _waitingFreePrefabs = [];
    /// <summary>
    /// Inactive copies by prefabGUID, ready to be shown at another place.
    /// </summary>
    static readonly Dictionary<string, Queue<SceneObject>> _recycledInstancePool = [];
    static readonly Queue<SceneObject> _destroyQueue = new();
    static Transform? _parent;
    static int _totalInstantiations, _totalRecycled;

    sealed class PrefabData(PrefabInstance record)
    {
        internal readonly PrefabInstance Record = record;
        internal SceneObject? gameObject;
        internal float freeTime;
        /// <summary>
        /// Tells a Show that is still waiting for its copy to put it away on arrival.
        /// </summary>
        internal bool IsGone;
    }

    /// Once for each until it is unregistered.
    public static void Register(PrefabInstance record)
    {
        // A record without a GUID is passed over, and an id already in use changes nothing.
        if (record.prefabGUID.Length > 0 && _usingPrefabs.TryAdd(record.instanceId, new PrefabData(record)))
            Show(_usingPrefabs[record.instanceId]).Forget();
    }

    public static void UnRegister(PrefabInstance record)
    {
        if (_usingPrefabs.Remove(record.instanceId, out var data))
            _waitingFreePrefabs.Add(data);
    }

    /// <summary>
    /// True from Register on, even while the copy is loading. A record without a GUID counts as
    /// present, because nothing will come for it.
    /// </summary>
    public static bool IsPrefabInstanceExsit(PrefabInstance record) => record.prefabGUID.Length == 0 || _usingPrefabs.ContainsKey(record.instanceId);

    public static void Update()
    {
        // Backwards, so that removing an entry does not shift those still to be visited.
        for (var i = _waitingFreePrefabs.Count - 1; i >= 0; i--)
        {
            var data = _waitingFreePrefabs[i];
            data.freeTime += Time.Delta;
            // With a poolFreeTime of 2 and a Delta of 0.5, the record goes in the fifth update, at
            // 2.5.
            if (data.freeTime <= StreamingSceneManager.poolFreeTime)
                continue;
            Free(data);
            _waitingFreePrefabs.RemoveAt(i);
        }
        // Twelve surplus copies take three updates: 5, 5 and 2.
        for (var i = 0; i < MAX_DESTROY_PER_FRAME && _destroyQueue.TryDequeue(out var surplus); i++)
            LoaderManager.ReleaseAsset(surplus);
    }

    public static void Clear()
    {
        // Freeing comes before the destroy queue is emptied, because it may add to that queue.
        // Copies that fit into the queues of their templates are kept.
        foreach (var data in _waitingFreePrefabs)
            Free(data);
        _waitingFreePrefabs.Clear();
        foreach (var data in _usingPrefabs.Values)
            Free(data);
        _usingPrefabs.Clear();
        while (_destroyQueue.TryDequeue(out var surplus))
            LoaderManager.ReleaseAsset(surplus);
    }

    public static void GetPerformanceStats(out int totalInstantiations, out int totalRecycled, out int usingPrefabsCount, out int waitingFreeCount, out int recycledPoolCount) =>
        (totalInstantiations, totalRecycled, usingPrefabsCount, waitingFreeCount, recycledPoolCount) =
            (_totalInstantiations, _totalRecycled, _usingPrefabs.Count, _waitingFreePrefabs.Count, _recycledInstancePool.Values.Sum(static queue => queue.Count));

    /// Of each template, the oldest of those that are kept go first.
    public static void CleanupExcessRecycledInstances(int mostPerPrefab)
    {
        foreach (var queue in _recycledInstancePool.Values)
            while (queue.Count > mostPerPrefab)
                _destroyQueue.Enqueue(queue.Dequeue());
    }

    public static void OptimizeMemory() => CleanupExcessRecycledInstances(25);

    static async Task Show(PrefabData data)
    {
        // Made on first need, and again if the former parent has been destroyed.
        if (_parent.Alive() == null)
            _parent = new SceneObject("[PrefabRender]").Transform;
        // This way has no await, so a kept copy is in place before Register returns.
        if (_recycledInstancePool.TryGetValue(data.Record.prefabGUID, out var queue) && queue.TryDequeue(out var instance))
            _totalRecycled++;
        else
        {
            instance = await LoaderManager.InstantiateAsync(data.Record.prefabGUID, _parent);
            // The record stays registered without an object, and Recycle later finds nothing to
            // put away.
            if (instance == null)
                return;
            _totalInstantiations++;
        }
        // Set before IsGone is looked at, because Recycle takes the copy from here.
        data.gameObject = instance;
        if (data.IsGone)
        {
            Recycle(data);
            return;
        }
        EntityPool.DecomposeMatrixSafe(data.Record.matrix, out var position, out var rotation, out var scale);
        instance.Transform.SetLocalPose(position, rotation);
        instance.Transform.LocalScale = scale;
        instance.IsActive = true;
    }

    /// What is still on its way goes when it arrives.
    static void Free(PrefabData data)
    {
        // If the copy is there, Recycle hides it now; if not, Recycle returns at once and Show
        // sees the mark when the copy arrives.
        data.IsGone = true;
        Recycle(data);
    }

    static void Recycle(PrefabData data)
    {
        if (data.gameObject.Alive() is not { } instance)
            return;
        // Lets go of the copy, so that a second call cannot queue it twice.
        data.gameObject = null;
        instance.IsActive = false;
        if (!_recycledInstancePool.TryGetValue(data.Record.prefabGUID, out var queue))
            queue = _recycledInstancePool[data.Record.prefabGUID] = new Queue<SceneObject>();
        (queue.Count < MAX_RECYCLED_INSTANCES_PER_PREFAB ? queue : _destroyQueue).Enqueue(instance);
    }
}
