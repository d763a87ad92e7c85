using Engine;
using Veyra.Framework.Manager;

namespace Vornix.Metrova.Core;

/// Loads scenes of the city's simulation by name. They come in the game's packages, so they have no updates of their own.
/// What can't be loaded counts as loaded, so that nobody waits for it. Main thread only.
public static class EntityLoaderManager
{
    const string CollectorPath = "Config/EntityAssetCollector.asset";

    static readonly Dictionary<int, Task<SceneObject?>> _entityDics = [];
    static int lastIndex;

    /// Gives the number of this load. The same scene can be loaded several times.
    public static int LoadSceneAsyncIndex(string sceneName)
    {
        _entityDics[++lastIndex] = Load(sceneName);
        return lastIndex;
    }

    public static Task LoadSceneAwait(string sceneName) => _entityDics[LoadSceneAsyncIndex(sceneName)];

    public static bool IsLoadedByIndex(int entityIndex) => !_entityDics.TryGetValue(entityIndex, out var loading) || loading.IsCompleted;

    public static async Task UnloadScene(int entityIndex)
    {
        if (_entityDics.Remove(entityIndex, out var loading))
            LoaderManager.ReleaseAsset(await loading);
    }

    public static Task Clear() => Task.WhenAll(_entityDics.Keys.ToArray().Select(UnloadScene));

    static async Task<SceneObject?> Load(string sceneName) =>
        await LoaderManager.LoadAssetAsync<EntityAssetCollector>(CollectorPath) is { } collector && collector.EntityScenes.TryGetValue(sceneName, out var path)
            ? await LoaderManager.InstantiateAsync(path) : null;
}
