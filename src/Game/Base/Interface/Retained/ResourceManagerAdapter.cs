/*
 * Keeps one handle per path, which repeated requests share. Requests aren't counted, so a single
 * UnLoadAsync releases the handle.
 */
using Engine.Assets;

namespace RUI;

/// <summary>Loads each asset once and keeps it until it is released.</summary>
public sealed class ResourceManagerAdapter : IResourceManager
{
    readonly Dictionary<string, AssetHandle> handles = [];

    public void LoadAsync<T>(string path, Action<T?>? callback) where T : class
    {
        // For an empty or unknown path the callback gets null before LoadAsync returns.
        if (path != "" && LoaderManager.ContainsKey(path))
            Load(path, callback).Forget();
        else
            callback?.Invoke(null);
    }

    public void UnLoadAsync(string path)
    {
        if (handles.Remove(path, out var handle))
            handle.Release();
    }

    public bool IsLoaded(string path) => handles.ContainsKey(path);

    async Task Load<T>(string path, Action<T?>? callback) where T : class
    {
        // The handle is stored before the wait, so a request during loading joins it, and IsLoaded
        // is already true.
        if (!handles.TryGetValue(path, out var handle))
            handles[path] = handle = AssetStore.With(path).Load(path);
        await handle;
        callback?.Invoke(typeof(T) == typeof(SceneObject) ? handle.Get<Template>()?.Instantiate() as T : handle.Get<T>());
    }
}
