using Engine.Assets;

namespace CitySim.Core;

/// <summary>
/// Loads scenes of entities by name into the city's world. A scene that can't be loaded counts as loaded, so that nobody waits for it
/// forever. Main thread only.
/// </summary>
public static class EntityLoaderManager
{
    const string CollectorPath = "Config/EntityAssetCollector.asset";

    static readonly Dictionary<int, Task<(EntityWorld World, Entity Scene)>> scenes = [];
    static int lastIndex;

    /// <summary>Starts loading a scene and returns a number for this load. The same scene can be loaded several times.</summary>
    public static int LoadSceneAsyncIndex(string sceneName)
    {
        scenes[++lastIndex] = Load(sceneName);
        return lastIndex;
    }

    public static Task LoadSceneAwait(string sceneName) => scenes[LoadSceneAsyncIndex(sceneName)];

    public static bool IsLoadedByIndex(int entityIndex) => !scenes.TryGetValue(entityIndex, out var loading) || loading.IsCompleted;

    public static async Task UnloadScene(int entityIndex)
    {
        if (!scenes.Remove(entityIndex, out var loading))
            return;
        var (world, scene) = await loading;
        // If the world was disposed in the meantime, the scene went with it.
        if (DefaultWorldUtils.Holds(world))
            world.Destroy(scene);
    }

    public static Task Clear() => Task.WhenAll(scenes.Keys.ToArray().Select(UnloadScene));

    static async Task<(EntityWorld, Entity)> Load(string sceneName)
    {
        if (DefaultWorldUtils.DefaultWorld is not { } world || await Load<EntityAssetCollector>(CollectorPath) is not { } collector
            || !collector.EntityScenes.TryGetValue(sceneName, out var path) || await Load<EntityScene>(path) is not { } scene
            || !DefaultWorldUtils.Holds(world))
            return default;
        try
        {
            return (world, world.Load(scene));
        }
        catch (InvalidDataException exception)
        {
            Log.Error($"{path} is left out: {exception.Message}");
            return default;
        }
    }

    /// <summary>Returns the loaded asset, or null if there is no such file.</summary>
    internal static async Task<T?> Load<T>(string path) where T : class
    {
        var store = AssetStore.With(path);
        if (!store.Has(path))
            return null;
        var handle = store.Load(path);
        try
        {
            await handle;
            return handle.Get<T>();
        }
        finally
        {
            handle.Release();
        }
    }
}
