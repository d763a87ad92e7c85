using System.Numerics;
using Engine.Assets;

namespace Veyra.Base.Framework;

/// The one door to the asset packages: whichever has an asset gives it, the default one first. A failure is logged and
/// gives null, never an exception. Main thread only.
public sealed class LoaderManager : BaseManager<LoaderManager>
{
    /// The first handle of each address that was loaded; UnloadAsset lets it go.
    static readonly Dictionary<string, AssetHandle> assetHandles = [];
    static readonly Dictionary<SceneObject, AssetHandle> gameObjectHandles = [];

    /// What is asked for here goes before all else of a lower priority. While the game starts, its managers need not wait for the city.
    public static uint LeastPriority { get; set; }

    public static bool ContainsKey(string? path) => !string.IsNullOrEmpty(path) && AssetStore.With(path).Has(path);

    public static bool TryGetAssetInfo(string path, out AssetInfo? assetInfo) =>
        (assetInfo = GetCurrentPackage().Source.Find(path)) != null;

    public static bool TryGetAssetInfo(string path, string packageName, out AssetInfo? assetInfo) =>
        (assetInfo = AssetStore.Find(packageName)?.Source.Find(path)) != null;

    public static void SetDefaultPackage(string packageName) =>
        AssetStore.Default = AssetStore.Find(packageName) ?? throw new ArgumentException($"No package '{packageName}' is open.");

    public static AssetStore GetCurrentPackage() => AssetStore.Default;

    /// Where packages lie that came with the program; null when none did.
    public static string? GetDefaultBuildinRoot() =>
        Path.Combine(AppContext.BaseDirectory, "packages") is var folder && Directory.Exists(folder) ? folder : null;

    /// Where downloaded packages are kept.
    public static string GetDefaultCacheRoot() => Path.Combine(DataFolder.Path, "packages");

    /// The bytes as they lie in the package; null when it has none.
    public static byte[]? LoadRawFileSync(string path, string packageName) =>
        AssetStore.Find(packageName) is { } store && store.Has(path) ? store.Read(path) : null;

    /// An unknown address gives null without a word.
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

    /// The callback gets the asset, or null when the load fails.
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

    /// The handle is the caller's to release.
    public static AssetHandle LoadAssetAsyncHandle<T>(string path, uint priority = 0) where T : class =>
        AssetStore.With(path).Load(path, Math.Max(priority, LeastPriority));

    /// The frame waits for it.
    public static T? LoadAssetSync<T>(string path) where T : class => AssetStore.With(path).LoadNow(path).Get<T>();

    public static Task<SceneObject?> InstantiateAsync(string? path) => InstantiateAsync(path, "string", static _ => { });

    /// Under the parent, at the origin of the world.
    public static Task<SceneObject?> InstantiateAsync(string? path, Transform? parent) =>
        InstantiateAsync(path, Vector3.Zero, Quaternion.Identity, Vector3.One, parent);

    /// The pose is the world's; the parent keeps it.
    public static Task<SceneObject?> InstantiateAsync(string? path, Vector3 position, Quaternion rotation, Vector3 scale,
        Transform? parent) =>
        InstantiateAsync(path, "string,position,rotation,scale,Transform", instance => Place(instance, position, rotation, scale, parent));

    /// The callback gets the instance, or null.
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

    /// A scene with what the template at the address makes. The others end when it is there, unless it comes beside them.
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

    /// Destroys what was made from the handle, and lets it go.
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

    /// Destroys an instance that came from here; others are left alone.
    public static void ReleaseAsset(SceneObject? instance)
    {
        if (instance is null || !gameObjectHandles.Remove(instance, out var handle))
            return;
        handle.Release();
        instance.Destroy();
    }

    /// Instances that went with their scene let go of what they were made of.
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

    /// Frees what no handle holds any more.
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
            // It was released meanwhile.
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
            // The first one may have been released by whoever got it.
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
