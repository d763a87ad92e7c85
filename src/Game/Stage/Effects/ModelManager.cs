namespace Veyra.Stage.Effects;

/// Models that are shown for a while, such as goods on a shelf: made ahead, and taken back instead of destroyed.
public sealed class ModelManager : BaseManager<ModelManager>
{
    readonly List<(ModelControl Model, float Left, Action? Freed)> waiting = [];

    /// Makes some before they are asked for. They are kept until their address is cleared.
    public static async Task Store(string path, int count = 1, Action? onStoreHandler = null)
    {
        await ObjectPoolUtility.Instance.PrewarmGameObject(path, count, isIgnoreClear: true);
        onStoreHandler?.Invoke();
    }

    public static Task Store(IEnumerable<string> paths) => Task.WhenAll(paths.Select(static path => Store(path)));

    /// At the root of the scene. Null when there is no such template.
    public static async ValueTask<ModelControl?> GetAsync(string path)
    {
        if (await ObjectPoolUtility.Instance.LoadGameObject(path) is not { } copy)
            return null;
        var model = copy.GetOrAdd<ModelControl>();
        model.IsInUse = true;
        return model;
    }

    /// At once, or after so many milliseconds. Freed twice, it is freed once.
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

    /// The next request loads it anew.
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
