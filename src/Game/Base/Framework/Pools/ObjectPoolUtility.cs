using System.Runtime.CompilerServices;

namespace Veyra.Base.Framework;

/// <summary>Pools copies of templates by the template's address. Copies that are no longer needed are destroyed after a while.</summary>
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

    /// <summary>
    /// Returns a copy of the template, or null if it can't be loaded. If <paramref name="limit"/> is above 0 and that many copies are in
    /// use, the oldest one is reused.
    /// </summary>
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

    /// <summary>Like <see cref="LoadGameObject"/>, but blocks the frame until the template is loaded.</summary>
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

    /// <summary>
    /// Creates free copies in advance, a few per frame. If <paramref name="isIgnoreClear"/> is set, the pool survives <see
    /// cref="ClearObjResPool"/>.
    /// </summary>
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

    /// <summary>Returns an object to its pool. An object without a pool is destroyed.</summary>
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

    /// <summary>Removes all pools that aren't on the ignore list.</summary>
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
        // Entries of a dictionary may be removed while it is enumerated.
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
