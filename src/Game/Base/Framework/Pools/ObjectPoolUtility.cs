using System.Runtime.CompilerServices;

namespace Veyra.Base.Framework;

/// Copies of templates that come and go often, kept by the template's address. Free ones are trimmed when nobody wants them.
public sealed class ObjectPoolUtility : BaseManager<ObjectPoolUtility>
{
    const int PerFrame = 16;
    const int KeptWhenIdle = 5;
    const float CleanUpGap = 5;

    readonly Dictionary<string, ObjectPool> objResPoolInfo = [];
    readonly HashSet<string> ignoreList = [];
    SceneObject? goRoot;
    float pastTIme;

    public static ObjectPoolUtility Instance => p_instance!;

    Transform Root => (goRoot.Alive() ?? (goRoot = new SceneObject("[GameObjectPool]"))).Transform;

    /// With a limit above 0, no more than so many are out: the oldest is taken back for the next.
    [AsyncMethodBuilder(typeof(PoolingAsyncValueTaskMethodBuilder<>))]
    public async ValueTask<SceneObject?> LoadGameObject(string? resPath, Transform? parent = null, int limit = -1)
    {
        if (string.IsNullOrEmpty(resPath))
        {
            MLog.Error?.Log(LogModule.Pool + "ObjectPoolUtility LoadGameObject: empty resPath!!");
            return null;
        }
        if (!objResPoolInfo.ContainsKey(resPath) && await LoaderManager.LoadAssetAsync<Template>(resPath) is { } template)
            objResPoolInfo.TryAdd(resPath, new ObjectPool(resPath, template));
        return objResPoolInfo.GetValueOrDefault(resPath)?.Request(parent, limit);
    }

    /// The frame waits for the template when it is not there yet.
    public SceneObject? LoadGameObjectSync(string? resPath, Transform? parent = null, int limit = -1)
    {
        if (string.IsNullOrEmpty(resPath))
        {
            MLog.Error?.Log(LogModule.Pool + "ObjectPoolUtility LoadGameObjectSync: empty resPath!!");
            return null;
        }
        if (!objResPoolInfo.ContainsKey(resPath) && LoaderManager.LoadAssetSync<Template>(resPath) is { } template)
            objResPoolInfo[resPath] = new ObjectPool(resPath, template);
        return objResPoolInfo.GetValueOrDefault(resPath)?.Request(parent, limit);
    }

    /// Makes free copies ahead, a few in each frame. An ignored path keeps them.
    public async Task PrewarmGameObject(string? resPath, int count, bool isIgnoreClear = false, Transform? parent = null)
    {
        if (string.IsNullOrEmpty(resPath) || count < 1)
            return;
        if (!objResPoolInfo.TryGetValue(resPath, out var pool))
        {
            if (await LoaderManager.LoadAssetAsync<Template>(resPath) is not { } template)
            {
                MLog.Error?.Log(LogModule.Pool + "ObjectPoolUtility PrewarmGameObject: Prewarm failed, res not found: " + resPath);
                return;
            }
            objResPoolInfo.TryAdd(resPath, new ObjectPool(resPath, template));
            pool = objResPoolInfo[resPath];
        }
        if (isIgnoreClear)
            AddIgnoreObject(resPath);
        pool.PrewarmCount = count;
        for (var made = 0; made < count; made++)
        {
            pool.Generate(parent ?? Root);
            if (made % PerFrame == PerFrame - 1)
                await Frame.Next();
        }
    }

    /// Back to its pool. What came from no pool is destroyed.
    public void Free(SceneObject? obj, bool NeedDestory = false, bool attachGoRoot = true)
    {
        if (obj.Alive() is not { } copy)
            return;
        var pool = copy.Get<ObjectPoolReceiver>() is { } receiver ? objResPoolInfo.GetValueOrDefault(receiver.resPath) : null;
        if (pool != null && !NeedDestory)
        {
            pool.Return(copy, attachGoRoot ? Root : null);
            return;
        }
        pool?.Forget(copy);
        copy.Destroy();
    }

    public void AddIgnoreObject(string resPath) => ignoreList.Add(resPath);

    public void RemoveIgnoreObject(string resPath) => ignoreList.Remove(resPath);

    public void ReleaseObjResPool(string resPath)
    {
        if (objResPoolInfo.Remove(resPath, out var pool))
            pool.Trim(0);
    }

    /// Drops every pool that is not ignored.
    public void ClearObjResPool()
    {
        foreach (var path in objResPoolInfo.Keys.Except(ignoreList).ToArray())
            ReleaseObjResPool(path);
    }

    protected override void OnUpdate(float deltaTime)
    {
        pastTIme += deltaTime;
        if (pastTIme < CleanUpGap)
            return;
        pastTIme = 0;
        // Removing is allowed meanwhile.
        foreach (var (path, pool) in objResPoolInfo)
            CleanUp(path, pool);
    }

    void CleanUp(string path, ObjectPool pool)
    {
        var idle = Time.UnscaledNow - pool.LastUsedTime;
        if (ignoreList.Contains(path))
        {
            if (idle >= 30 && pool.PrewarmCount > 0)
                pool.Trim(pool.PrewarmCount);
        }
        else if (idle >= 30 && pool.ActiveCount == 0)
            ReleaseObjResPool(path);
        else if (idle > 10)
            pool.Trim(KeptWhenIdle);
    }
}
