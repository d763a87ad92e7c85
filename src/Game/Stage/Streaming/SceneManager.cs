/*
 * Switches between scenes and owns the instances that belong to the current one. LoadScene looks
 * up the scene and passes it on to one of three loaders: for a child scene, a streamed main scene
 * or a scene made of one template. The latter two call TakeDown first if the scene name changes.
 * Arrive puts calls in a queue and turns the progress callback into a task that ends when the
 * player can enter. StreamingSceneManager and NavmeshManager must exist before a scene is loaded,
 * so OnInit creates them.
 */
using Engine.Drawing;
using Veyra.Config;
using Veyra.Protocol;
using SceneObject = Engine.SceneObject;

namespace Veyra.Stage.Streaming;

/// <summary>Loads the scenes of the scene table and manages the objects of the current scene.</summary>
public sealed class SceneManager : BaseManager<SceneManager>
{
    /// <summary>
    /// DoneProgress is also reported when loading fails, because Arrive waits for it.
    /// </summary>
    const float CleanOldSceneProgress = 0.1f, ReleaseResourcesProgress = 0.3f, LoadSceneProgress = 0.6f, DoneProgress = 1;

    int mainSceneCfgId, subSceneCfgId;
    /// <summary>
    /// Null means that no scene can be reused. The loaders compare this name, not the id, to decide
    /// whether to rebuild the scene.
    /// </summary>
    string? curSceneName;
    /// <summary>
    /// Last task of the queue in Arrive. It starts out completed, so the first call doesn't wait.
    /// </summary>
    Task arriving = Task.CompletedTask;
    SceneObject? curScenePrefab, curSubScenePrefab, curDesignObj, renderDataObj, curGrassObj, curGroundObj;
    SceneTypeEnumProto universeType;

    /// <summary>
    /// Whether the player enters or leaves a home. The previous scene then stays in memory, because the player may return soon.
    /// </summary>
    bool isVisit;

    SceneTypeProto? sceneTypeProto;

    public static int MainSceneCfgId => p_instance?.mainSceneCfgId ?? 0;

    public static int SubSceneCfgId => p_instance?.subSceneCfgId ?? 0;

    public static SceneTypeEnumProto UniverseType => p_instance?.universeType ?? SceneTypeEnumProto.Test;

    public static SceneTypeProto? SceneTypeProto => p_instance?.sceneTypeProto;

    public static int DungeonId { get; set; }

    public static void SetSceneTypeProto(SceneTypeProto type) => p_instance!.sceneTypeProto = type;

    /// <summary>
    /// Changes only the stored type. PlaceEvents.SceneTypeUpdate is not sent here, unlike when a
    /// scene is loaded.
    /// </summary>
    public static void SwitchUniverseType(SceneTypeEnumProto type)
    {
        p_instance!.universeType = type;
        MLog.Info?.Log(LogModule.Scene + $"Switch current universe type to: {type}");
    }

    public static string GetScenePrefabPath(string sceneName) => PrefabPath(sceneName, sceneName);

    /// <summary>
    /// Loads a scene. A streamed scene continues to load after this method returns: the player can enter it when <paramref
    /// name="onProgress"/> receives 1 or more.
    /// </summary>
    public static async Task LoadScene(int sceneCfgId, Vector3 pos, bool waitAllLoaded = false, Action<float>? onProgress = null,
        SceneTypeEnumProto sceneType = SceneTypeEnumProto.City)
    {
        MLog.Debug?.Log(LogModule.Scene + $"Load Scene {sceneCfgId}");
        var manager = p_instance!;
        // Must run before universeType is overwritten, since it compares the old type with the new
        // one. City to Possession and Possession to City are visits, City to City is not.
        manager.isVisit = (manager.universeType, sceneType) is (SceneTypeEnumProto.Possession, _) or (_, SceneTypeEnumProto.Possession);
        manager.universeType = sceneType;
        if (!ConfigLoader.SceneInfoMap.TryGetValue(sceneCfgId, out var scene))
        {
            // With the name cleared, the next load can't take the current scene for the requested
            // one and rebuilds it.
            manager.curSceneName = null;
            manager.mainSceneCfgId = 0;
            MLog.Error?.Log(LogModule.Scene + $"LoadScene Can not find sceneCfgId: {sceneCfgId}");
            onProgress?.Invoke(DoneProgress);
            return;
        }
        // The child flag is checked first, so it wins if a scene has both flags.
        if (scene.isChildScene)
            await manager.LoadChildScene(scene, onProgress);
        else if (scene.isMainScene)
            await manager.LoadStreamedScene(scene, pos, waitAllLoaded, onProgress);
        else
            await manager.LoadTemplateScene(scene, onProgress);
        MLog.Debug?.Log(LogModule.Scene + $"Load Scene Finish {sceneCfgId}");
    }

    /// <summary>
    /// Loads the surroundings of another position in the current scene. The player must be moved there in the same frame in which this
    /// completes.
    /// </summary>
    public static Task Prepare(Vector3 place) => Arrive(MainSceneCfgId, place, UniverseType);

    /// <summary>
    /// Completes when everything visible from a position has loaded in full detail. Used when the player is moved while the screen is
    /// covered.
    /// </summary>
    public static async Task Settle(Vector3 place)
    {
        // The camera needs two frames to reach the new position.
        await Frame.Next();
        await Frame.Next();
        // The scene name is unchanged here, so a streamed scene isn't rebuilt; only its loading
        // progress around the new place is checked.
        await Arrive(MainSceneCfgId, place, UniverseType, waitAllLoaded: true);
    }

    /// <summary>Loads a scene and completes when the player can enter it. Several calls are processed one after another.</summary>
    public static Task Arrive(int sceneCfgId, Vector3 pos, SceneTypeEnumProto sceneType, bool waitAllLoaded = false) =>
        p_instance!.arriving = Arrive(p_instance.arriving, sceneCfgId, pos, sceneType, waitAllLoaded);

    static async Task Arrive(Task before, int sceneCfgId, Vector3 pos, SceneTypeEnumProto sceneType, bool waitAllLoaded)
    {
        // A failed predecessor must not stop the queue, so its exception is suppressed here. Its
        // own caller still receives it.
        await before.ConfigureAwait(ConfigureAwaitOptions.ContinueOnCapturedContext | ConfigureAwaitOptions.SuppressThrowing);
        // LoadScene returns before a streamed scene is ready, so the end is taken from the
        // progress. TrySetResult tolerates more than one report of completion.
        var arrived = new TaskCompletionSource();
        await LoadScene(sceneCfgId, pos, waitAllLoaded, progress =>
        {
            if (progress >= DoneProgress)
                arrived.TrySetResult();
        }, sceneType);
        await arrived.Task;
    }

    /// <summary>Removes the current scene.</summary>
    public static void Leave()
    {
        if (p_instance is not { } manager)
            return;
        // Leaving is not a visit, so TakeDown also unloads unused assets.
        manager.isVisit = false;
        manager.TakeDown(null);
    }

    protected override async Task OnInit()
    {
        await StreamingSceneManager.CreateInstance();
        await NavmeshManager.CreateInstance();
        await base.OnInit();
    }

    protected override void OnShutdown()
    {
        ReleaseMainScene();
        base.OnShutdown();
    }

    static string PrefabPath(string sceneName, string template) => $"Scene/{sceneName}/Prefab/{template}.prefab";

    /// <summary>
    /// Replaces only the previous child scene; the main scene and its id stay. The events are sent
    /// before the template is instantiated, so their listeners can't expect the new objects yet.
    /// </summary>
    async Task LoadChildScene(Config.SceneInfo scene, Action<float>? onProgress)
    {
        Release(ref curSubScenePrefab);
        subSceneCfgId = scene.id;
        Announce(scene.id);
        curSubScenePrefab = await LoaderManager.InstantiateAsync(GetScenePrefabPath(scene.sceneName));
        onProgress?.Invoke(DoneProgress);
    }

    async Task LoadTemplateScene(Config.SceneInfo scene, Action<float>? onProgress)
    {
        // Scenes with different ids may share a name. Then the objects stay, and just the id and
        // the events are updated.
        if (scene.sceneName != curSceneName)
        {
            TakeDown(onProgress);
            curScenePrefab = await LoaderManager.InstantiateAsync(GetScenePrefabPath(scene.sceneName));
            if (curScenePrefab == null)
            {
                // TakeDown has already cleared the name and id, so a later call tries the scene
                // again.
                MLog.Error?.Log(LogModule.Scene + $"The files of scene {scene.id} are missing.");
                onProgress?.Invoke(DoneProgress);
                return;
            }
            onProgress?.Invoke(LoadSceneProgress);
            await LoadDesignPrefab(scene);
            NavmeshManager.LoadAStarStreaming(scene);
        }
        mainSceneCfgId = scene.id;
        curSceneName = scene.sceneName;
        Announce(scene.id);
        onProgress?.Invoke(DoneProgress);
    }

    async Task LoadStreamedScene(Config.SceneInfo scene, Vector3 pos, bool waitAllLoaded, Action<float>? onProgress)
    {
        var isNew = scene.sceneName != curSceneName;
        if (isNew)
        {
            TakeDown(onProgress);
            // The design template must come before the ground, which is attached to its "grounds"
            // object.
            await LoadOtherPrefab(scene);
            await LoadGround(scene);
            NavmeshManager.LoadAStarStreaming(scene);
        }
        // Set before streaming starts, because OnProgress sends this id with its event.
        mainSceneCfgId = scene.id;
        curSceneName = scene.sceneName;
        EventManager.SendEvent(PlaceEvents.SceneTypeUpdate, universeType);

        // Until the player arrives, colliders are loaded around the destination.
        var followed = StreamingSceneManager.TargetColliderCenterTransform;
        StreamingSceneManager.SetMainCamera(Camera.Main);
        // In a scene that is already loaded, only the progress is observed; the new centre below
        // determines what has to load.
        if (isNew)
            StreamingSceneManager.ChangeScene($"Scene/{scene.sceneName}", waitAllLoaded, OnProgress);
        else
            StreamingSceneManager.OnCheckProgress(waitAllLoaded, OnProgress);
        StreamingSceneManager.SetWorldColliderCenterTransform(null);
        // The centre lies 1 m above the destination: (10, 5, 3) becomes (10, 6, 3).
        StreamingSceneManager.SetWorldColliderCenterTransform(pos + Vector3.UnitY);

        void OnProgress(float progress)
        {
            if (progress >= DoneProgress)
            {
                EventManager.SendEvent(PlaceEvents.PreLoadSceneDone, mainSceneCfgId);
                // The previously followed transform may have been destroyed during loading. In
                // that case the fixed point remains the centre.
                if (followed.Alive() != null)
                    StreamingSceneManager.SetWorldColliderCenterTransform(followed);
            }
            onProgress?.Invoke(progress);
        }
    }

    /// <summary>
    /// Used for scenes that aren't streamed. LoadStreamedScene sends the same events itself, but
    /// PreLoadSceneDone only when streaming reports completion.
    /// </summary>
    void Announce(int sceneCfgId)
    {
        EventManager.SendEvent(PlaceEvents.PreLoadSceneDone, sceneCfgId);
        EventManager.SendEvent(PlaceEvents.SceneTypeUpdate, universeType);
    }

    void TakeDown(Action<float>? onProgress)
    {
        ReleaseMainScene();
        Release(ref curSubScenePrefab);
        subSceneCfgId = 0;
        onProgress?.Invoke(CleanOldSceneProgress);
        // The unloading isn't awaited, so it may still be running when ReleaseResourcesProgress is
        // reported.
        if (!isVisit)
            LoaderManager.UnloadUnusedAssetsAsync().Forget();
        onProgress?.Invoke(ReleaseResourcesProgress);
    }

    /// <summary>
    /// The ground is released before the design template because it hangs below it. Clearing the
    /// name at the end makes the next load build its scene anew.
    /// </summary>
    void ReleaseMainScene()
    {
        Release(ref curGroundObj);
        Release(ref curDesignObj);
        Release(ref renderDataObj);
        Release(ref curGrassObj);
        Release(ref curScenePrefab);
        StreamingSceneManager.ChangeScene(null);
        NavmeshManager.Clear();
        Marks.Clear();
        curSceneName = null;
        mainSceneCfgId = 0;
    }

    /// <summary>
    /// Without a design name the field stays null, and LoadGround then loads nothing.
    /// </summary>
    async Task LoadDesignPrefab(Config.SceneInfo scene)
    {
        Release(ref curDesignObj);
        if (scene.designPrefabName.Length > 0)
            curDesignObj = await LoaderManager.InstantiateAsync(PrefabPath(scene.sceneName, scene.designPrefabName));
    }

    async Task LoadOtherPrefab(Config.SceneInfo scene)
    {
        await LoadDesignPrefab(scene);
        renderDataObj = await LoaderManager.InstantiateAsync(PrefabPath(scene.sceneName, scene.sceneName + "_RenderData"));
        curGrassObj = await LoaderManager.InstantiateAsync(PrefabPath(scene.sceneName, scene.sceneName + "_Grass"));
    }

    /// <summary>
    /// Loads the ground of a scene below the object "grounds" of its design template. If there is no such object, the ground is left out.
    /// </summary>
    async Task LoadGround(Config.SceneInfo scene)
    {
        Release(ref curGroundObj);
        if (scene.groundFile.Length > 0 && curDesignObj.Alive()?.Transform.Find("grounds") is { } grounds)
            curGroundObj = await LoaderManager.InstantiateAsync($"Scene/{scene.sceneName}/Ground/{scene.groundFile}.prefab", grounds);
    }

    /// <summary>
    /// Takes the field by reference to clear it, so the same instance isn't released twice.
    /// </summary>
    static void Release(ref SceneObject? instance)
    {
        LoaderManager.ReleaseAsset(instance);
        instance = null;
    }
}
