/*
 * Loads templates by path and creates one instance of each record at the position in its matrix.
 * Load adds an entry and takes a reference, Update starts the instantiation once the template is
 * there, and Place positions the result and counts it. Clear cancels, destroys and releases it
 * all.
 */
namespace Veyra.Stage.Streaming;

/// <summary>Places the permanent templates of a scene, each as soon as it is loaded. They are removed together with the scene.</summary>
public static class StaticPrefabRender
{
    sealed class StaticEntityData(StaticPrefabInstanceData record, WrapData<Template> wrapPrefab)
    {
        internal readonly StaticPrefabInstanceData Record = record;
        internal readonly WrapData<Template> wrapPrefab = wrapPrefab;
        internal Instantiation? Making;
        internal SceneObject? go;
    }

    static readonly List<StaticEntityData> loadingEntity = [];

    public static int loadedCount { get; private set; }

    /// <summary>
    /// Also true while nothing has been requested, since both counts are 0.
    /// </summary>
    public static bool allLoaded => loadedCount == loadingEntity.Count;

    public static void Load(StaticPrefabInstanceData data)
    {
        if (data.path.Length == 0)
            return;
        var template = StreamingSource.GetPrefab($"{StreamingSceneManager.curSceneFilePath}/Prefab/{data.path}", 0);
        template.AddRef();
        loadingEntity.Add(new StaticEntityData(data, template));
    }

    public static void Update()
    {
        if (allLoaded)
            return;
        // Making is set before Place starts, so later calls don't instantiate the same entry
        // again.
        foreach (var entry in loadingEntity)
            if (entry.Making == null && entry.wrapPrefab.GetValue() is { } template)
                Place(entry, entry.Making = template.InstantiateAsync()).Forget();
    }

    public static void Clear()
    {
        foreach (var entry in loadingEntity)
        {
            entry.Making?.Cancel();
            entry.go.Alive()?.Destroy();
            entry.wrapPrefab.RemoveRef();
        }
        loadingEntity.Clear();
        loadedCount = 0;
    }

    static async Task Place(StaticEntityData entry, Instantiation making)
    {
        if (await making is not { } instance)
            return;
        // Clear may have run during the await. Entries are compared by reference, so an instance
        // from before Clear is destroyed even if the same record has been loaded again.
        if (!loadingEntity.Contains(entry))
        {
            instance.Destroy();
            return;
        }
        EntityPool.DecomposeMatrixSafe(entry.Record.matrix, out var position, out var rotation, out var scale);
        instance.Transform.SetLocalPose(position, rotation);
        instance.Transform.LocalScale = scale;
        entry.go = instance;
        loadedCount++;
    }
}
