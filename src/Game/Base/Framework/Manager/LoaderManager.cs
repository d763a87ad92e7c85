using System.Numerics;
using Engine.Assets;

namespace Veyra.Base.Framework;

/// <summary>
/// Loads assets from all asset packages, beginning with the default one. A failure is logged and returns null instead of throwing. Main
/// thread only.
/// </summary>
public sealed class LoaderManager : BaseManager<LoaderManager>
{
    /// <summary>The first handle of each loaded address. It is released by <see cref="UnloadAsset"/>.</summary>
    static readonly Dictionary<string, AssetHandle> assetHandles = [];
    static readonly Dictionary<SceneObject, AssetHandle> gameObjectHandles = [];

    /// <summary>
    /// Minimum priority of all requests made here. It is raised at startup, so that managers don't wait for the city's assets.
    /// </summary>
    public static uint LeastPriority { get; set; }

    public static bool ContainsKey(string? path) => !string.IsNullOrEmpty(path) && AssetStore.With(path).Has(path);

    public static bool TryGetAssetInfo(string path, out AssetInfo? assetInfo) =>
        (assetInfo = GetCurrentPackage().Source.Find(path)) != null;

    public static bool TryGetAssetInfo(string path, string packageName, out AssetInfo? assetInfo) =>
        (assetInfo = AssetStore.Find(packageName)?.Source.Find(path)) != null;

    public static void SetDefaultPackage(string packageName) =>
        AssetStore.Default = AssetStore.Find(packageName) ?? throw new ArgumentException($"No package '{packageName}' is open.");

    public static AssetStore GetCurrentPackage() => AssetStore.Default;

    /// <summary>Returns the folder of the packages shipped with the program, or null if there are none.</summary>
    public static string? GetDefaultBuildinRoot() =>
        Path.Combine(AppContext.BaseDirectory, "packages") is var folder && Directory.Exists(folder) ? folder : null;

    /// <summary>Returns the folder for downloaded packages.</summary>
    public static string GetDefaultCacheRoot() => Path.Combine(DataFolder.Path, "packages");

    /// <summary>Returns the file's bytes as stored in the package, or null if the package doesn't contain it.</summary>
    public static byte[]? LoadRawFileSync(string path, string packageName) =>
        AssetStore.Find(packageName) is { } store && store.Has(path) ? store.Read(path) : null;

    /// <summary>Loads an asset. Returns null if it can't be loaded; an unknown address isn't logged.</summary>
    public static async Task<T?> LoadAssetAsync<T>(string? path, uint priority = 0) where T : class
    {
        if (string.IsNullOrEmpty(path))
        {
            LogError("LoaderManager LoadAssetAsync<T>(string,uint): LoadAssetAsync path is null or empty");
            return null;
        }
        if (!ContainsKey(path))
            return null;
        var handle = LoadAssetAsyncHandle<T>(path, priority);
        await handle;
        return Take<T>(handle, "LoadAssetAsync<T>(string,uint): LoadAssetAsync");
    }

    /// <summary>
    /// Loads an asset and passes it to the callback, or null if that fails. The callback isn't called for an unknown address.
    /// </summary>
    public static AssetHandle? LoadAssetAsync<T>(string? name, Action<T?>? callback) where T : class
    {
        if (string.IsNullOrEmpty(name))
        {
            LogError("LoaderManager LoadAssetAsync<T>(string,Action<T>): LoadAssetAsync name is null or empty");
            callback?.Invoke(null);
            return null;
        }
        if (!ContainsKey(name))
            return null;
        var handle = LoadAssetAsyncHandle<T>(name);
        handle.Completed += done => callback?.Invoke(Take<T>(done, "LoadAssetAsync<T>(string,Action<T>): LoadAssetAsync"));
        return handle;
    }

    /// <summary>Starts loading an asset. The caller must release the returned handle.</summary>
    public static AssetHandle LoadAssetAsyncHandle<T>(string path, uint priority = 0) where T : class =>
        AssetStore.With(path).Load(path, Math.Max(priority, LeastPriority));

    /// <summary>Loads an asset and blocks the frame until it is there.</summary>
    public static T? LoadAssetSync<T>(string path) where T : class => AssetStore.With(path).LoadNow(path).Get<T>();

    public static Task<SceneObject?> InstantiateAsync(string? path) => InstantiateAsync(path, "string", static _ => { });

    /// <summary>Creates an instance under the parent, at the origin of the world.</summary>
    public static Task<SceneObject?> InstantiateAsync(string? path, Transform? parent) =>
        InstantiateAsync(path, Vector3.Zero, Quaternion.Identity, Vector3.One, parent);

    /// <summary>Creates an instance with the given pose in world space, then attaches it to the parent.</summary>
    public static Task<SceneObject?> InstantiateAsync(string? path, Vector3 position, Quaternion rotation, Vector3 scale,
        Transform? parent) =>
        InstantiateAsync(path, "string,position,rotation,scale,Transform", instance => Place(instance, position, rotation, scale, parent));

    /// <summary>Creates an instance and passes it to the callback, or null if that fails.</summary>
    public static AssetHandle? InstantiateAsyncHandle(string? path, Vector3 position, Quaternion rotation, Vector3 scale, Transform? parent,
        Action<SceneObject?>? callback = null)
    {
        if (string.IsNullOrEmpty(path))
        {
            LogError("LoaderManager InstantiateAsync(string,Vector3,Quaternion,Vector3,Transform,Action<GameObject>): "
                + "LoadAndInstantiateAsync path is null or empty");
            return null;
        }
        var handle = AssetStore.With(path).Load(path, LeastPriority);
        Make().Forget();
        return handle;

        async Task Make() => callback?.Invoke(await Instantiate(handle, made => Place(made, position, rotation, scale, parent)));
    }

    /// <summary>
    /// Loads a scene from the template at the address. All other scenes are closed once it is loaded, unless <paramref name="isAdditive"/>
    /// is set.
    /// </summary>
    public static async Task<Scene?> LoadSceneAsync(string? path, bool isAdditive = false, uint priority = 0)
    {
        if (string.IsNullOrEmpty(path))
        {
            LogError("LoaderManager LoadSceneAsync(string,LoadSceneMode,LocalPhysicsMode,bool,uint): LoadSceneAsync path is null or empty");
            return null;
        }
        var handle = await AssetStore.With(path).Load(path, priority);
        if (handle.Status != AssetStatus.Succeed || handle.Get<Template>() is not { } template)
        {
            LogError($"LoaderManager LoadSceneAsync(string,LoadSceneMode,LocalPhysicsMode,bool,uint): LoadSceneAsync failed: {path}, "
                + $"status: {handle.Status}");
            handle.Release();
            return null;
        }
        var scene = Scene.Open(path);
        await template.InstantiateAsync();
        handle.Release();
        if (!isAdditive)
            scene.UnloadOthers();
        return scene;
    }

    public static Task<Scene?> LoadSceneAdditiveAsync(string? path, uint priority = 0) => LoadSceneAsync(path, isAdditive: true, priority);

    /// <summary>Releases the handle and destroys all instances that were created from it.</summary>
    public static void ReleaseAsset(AssetHandle? handle)
    {
        if (handle == null)
            return;
        foreach (var (instance, source) in gameObjectHandles.ToArray())
            if (source == handle)
            {
                gameObjectHandles.Remove(instance);
                instance.Destroy();
            }
        handle.Release();
    }

    /// <summary>Destroys an instance that was created here and releases its asset. Other objects are left alone.</summary>
    public static void ReleaseAsset(SceneObject? instance)
    {
        if (instance is null || !gameObjectHandles.Remove(instance, out var handle))
            return;
        handle.Release();
        instance.Destroy();
    }

    /// <summary>Releases the assets of instances that were destroyed together with their scene.</summary>
    static void ReleaseDestroyed()
    {
        foreach (var (instance, handle) in gameObjectHandles)
            if (instance.IsDestroyed && gameObjectHandles.Remove(instance))
                handle.Release();
    }

    public static void UnloadAsset<T>(string name)
    {
        if (assetHandles.Remove(name, out var handle))
            handle.Release();
    }

    /// <summary>Frees all assets that have no handle left.</summary>
    public static Task UnloadUnusedAssetsAsync()
    {
        ReleaseDestroyed();
        (AssetStore.Find(Define.defaultPackageName) ?? GetCurrentPackage()).UnloadUnused();
        return Task.CompletedTask;
    }

    static async Task<SceneObject?> InstantiateAsync(string? path, string form, Action<SceneObject> place)
    {
        if (string.IsNullOrEmpty(path))
        {
            LogError($"LoaderManager InstantiateAsync({form}): LoadAndInstantiateAsync path is null or empty");
            return null;
        }
        var handle = AssetStore.With(path).Load(path, LeastPriority);
        try
        {
            if (await Instantiate(handle, place) is { } instance)
                return instance;
            LogError($"LoaderManager InstantiateAsync({form}): LoadAndInstantiateAsync failed: {path}, status: {handle.Status}");
        }
        catch (Exception exception)
        {
            LogError($"LoaderManager InstantiateAsync({form}): LoadAndInstantiateAsync exception: {path}, {exception.Message}");
        }
        handle.Release();
        return null;
    }

    static async Task<SceneObject?> Instantiate(AssetHandle handle, Action<SceneObject> place)
    {
        await handle;
        if (handle.Status != AssetStatus.Succeed || handle.Get<Template>() is not { } template
            || await template.InstantiateAsync() is not { } instance)
            return null;
        if (handle.Status != AssetStatus.Succeed)
        {
            // The asset was released while it was loading.
            instance.Destroy();
            return null;
        }
        place(instance);
        gameObjectHandles[instance] = handle;
        return instance;
    }

    static void Place(SceneObject instance, Vector3 position, Quaternion rotation, Vector3 scale, Transform? parent)
    {
        instance.Transform.SetPose(position, rotation);
        instance.Transform.LocalScale = scale;
        instance.Transform.SetParent(parent);
    }

    static T? Take<T>(AssetHandle handle, string form) where T : class
    {
        if (handle.Status == AssetStatus.Succeed)
        {
            // The first handle may have been released by its owner.
            if (!assetHandles.TryGetValue(handle.Address, out var first) || first.Status != AssetStatus.Succeed)
                first = assetHandles[handle.Address] = handle;
            if (first != handle)
                handle.Release();
            return first.Get<T>();
        }
        LogError($"LoaderManager {form} failed: {handle.Address}, status: {handle.Status}");
        handle.Release();
        return null;
    }

    static void LogError(string text) => MLog.Error?.Log(LogModule.Asset + text);
}
