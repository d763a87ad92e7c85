namespace Veyra.Stage.Effects;

/// <summary>Provides models that are shown for a while, such as goods on a shelf. Their objects are pooled.</summary>
public sealed class ModelManager : BaseManager<ModelManager>
{
    readonly List<(ModelControl Model, float Left, Action? Freed)> waiting = [];

    /// <summary>Creates some objects in advance. They are kept until <see cref="Clear"/> is called with their address.</summary>
    public static async Task Store(string path, int count = 1, Action? onStoreHandler = null)
    {
        await ObjectPoolUtility.Instance.PrewarmGameObject(path, count, isIgnoreClear: true);
        onStoreHandler?.Invoke();
    }

    public static Task Store(IEnumerable<string> paths) => Task.WhenAll(paths.Select(static path => Store(path)));

    /// <summary>Returns a model at the root of the scene, or null if it can't be loaded.</summary>
    public static async ValueTask<ModelControl?> GetAsync(string path)
    {
        if (await ObjectPoolUtility.Instance.LoadGameObject(path) is not { } copy)
            return null;
        var model = copy.GetOrAdd<ModelControl>();
        model.IsInUse = true;
        return model;
    }

    /// <summary>Returns a model to the pool, at once or after some milliseconds. Freeing it twice has no effect.</summary>
    public static void Free(ModelControl? model, int freeTime = 0, Action? onFreeHandler = null)
    {
        if (freeTime >= 1 && model.Alive() != null)
        {
            p_instance!.waiting.Add((model!, freeTime, onFreeHandler));
            return;
        }
        onFreeHandler?.Invoke();
        if (model.Alive() is not { IsInUse: true })
            return;
        model!.IsInUse = false;
        p_instance!.waiting.RemoveAll(waiting => waiting.Model == model);
        ObjectPoolUtility.Instance.Free(model.Object);
    }

    /// <summary>Removes the pool of a model. The next request loads it again.</summary>
    public static void Clear(string path)
    {
        ObjectPoolUtility.Instance.RemoveIgnoreObject(path);
        ObjectPoolUtility.Instance.ReleaseObjResPool(path);
    }

    protected override void OnUpdate(float deltaTime)
    {
        for (var i = waiting.Count - 1; i >= 0 && i < waiting.Count; i--)
        {
            var (model, left, freed) = waiting[i];
            waiting[i] = (model, left - deltaTime * 1000, freed);
            if (waiting[i].Left > 0)
                continue;
            waiting.RemoveAt(i);
            Free(model, 0, freed);
        }
    }
}
