/*
 * Loads a scene by its id in the scene table and holds the instances that belong to it, so that
 * they can be released together. LoadScene looks up the entry and takes one of three ways: a child
 * scene is added to what is there, a main scene is handed to StreamingSceneManager, and any other
 * is a single prefab with its design prefab. The last two first take down the old scene, but only
 * if the scene name differs from the current one. Progress goes to the caller's listener, and
 * listeners elsewhere are told through EventManager. Arrive wraps LoadScene for callers that need
 * to wait for the end of streaming.
 */
using Engine;
using Engine.Drawing;
using Veyra.Framework.Core;
using Veyra.Framework.Manager;
using Veyra.Gameplay.Config;
using Veyra.MLogRuntime;
using Veyra.NetModule;
using Veyra.WorldScene;
using SceneInfo = Veyra.Gameplay.Config.SceneInfo;
using SceneObject = Engine.SceneObject;

namespace Veyra.Gameplay.Manager;

/// Loads the scenes of the scene table, and keeps what belongs to the one that is loaded. Loads must not overlap.
[StandIn("navigation meshes, and the chat channels of a scene")]
public sealed class SceneManager : BaseManager<SceneManager>
{
    /// <summary>
    /// Steps for scenes made of prefabs. A new streamed scene reports only the first two, and then
    /// the listener hears the values of StreamingSceneManager, which count from 0 and end with 1.1.
    /// </summary>
    const float CleanOldSceneProgress = 0.1f, ReleaseResourcesProgress = 0.3f, LoadSceneProgress = 0.6f, DoneProgress = 1;

    int _mainSceneCfgId, _subSceneCfgId;
    string? _curSceneName;
    SceneObject? _curScenePrefab, _curSubScenePrefab, _curDesignObj, _renderDataObj, _curGrassObj, _curGroundObj;
    SceneTypeEnumProto _universeType;
    SceneTypeProto? _sceneTypeProto;

    /// <summary>
    /// 0 without an instance, and also while no main scene is loaded.
    /// </summary>
    public static int MainSceneCfgId => p_instance?._mainSceneCfgId ?? 0;

    public static int SubSceneCfgId => p_instance?._subSceneCfgId ?? 0;

    public static SceneTypeEnumProto UniverseType => p_instance?._universeType ?? SceneTypeEnumProto.Test;

    public static SceneTypeProto? SceneTypeProto => p_instance?._sceneTypeProto;

    public static int DungeonId { get; set; }

    public static void SetSceneTypeProto(SceneTypeProto type) => p_instance!._sceneTypeProto = type;

    public static void SwitchUniverseType(SceneTypeEnumProto type)
    {
        p_instance!._universeType = type;
        MLog.Info?.Log(LogModule.Scene + $"Switch current universe type to: {type}");
    }

    /// <summary>
    /// The scene name serves as folder and as file: "Town" gives "Scene/Town/Prefab/Town.prefab".
    /// </summary>
    public static string GetScenePrefabPath(string sceneName) => PrefabPath(sceneName, sceneName);

    /// A streamed scene isn't there yet when this ends: the listener hears 1 or more when the player can stand in it.
    public static async Task LoadScene(int sceneCfgId, Vector3 pos, bool waitAllLoaded = false, Action<float>? onProgress = null, SceneTypeEnumProto sceneType = SceneTypeEnumProto.City)
    {
        MLog.Debug?.Log(LogModule.Scene + $"Load Scene {sceneCfgId}");
        var manager = p_instance!;
        manager._universeType = sceneType;
        if (!ConfigLoader.SceneInfoMap.TryGetValue(sceneCfgId, out var scene))
        {
            (manager._curSceneName, manager._mainSceneCfgId) = (null, 0);
            MLog.Error?.Log(LogModule.Scene + $"LoadScene Can not find sceneCfgId: {sceneCfgId}");
            // An unknown id also counts as done, or Arrive would wait for ever. With the name set
            // to null, the next main or template scene is loaded as a new one.
            onProgress?.Invoke(DoneProgress);
            return;
        }
        if (scene.isChildScene)
            await manager.LoadChildScene(scene, onProgress);
        else if (scene.isMainScene)
            await manager.LoadStreamedScene(scene, pos, waitAllLoaded, onProgress);
        else
            await manager.LoadTemplateScene(scene, onProgress);
        MLog.Debug?.Log(LogModule.Scene + $"Load Scene Finish {sceneCfgId}");
    }

    /// Until the player can stand in it.
    public static async Task Arrive(int sceneCfgId, Vector3 pos, bool waitAllLoaded = false)
    {
        // Needed because LoadScene ends for a streamed scene as soon as streaming has been asked
        // for. Another load meanwhile would replace the listener that completes this task.
        var arrived = new TaskCompletionSource();
        await LoadScene(sceneCfgId, pos, waitAllLoaded, progress =>
        {
            if (progress >= DoneProgress)
                arrived.TrySetResult();
        });
        await arrived.Task;
    }

    /// Gives back all that belongs to the scene.
    public static void Clear()
    {
        var manager = p_instance!;
        manager.ReleaseMainScene();
        Release(ref manager._curSubScenePrefab);
        manager._subSceneCfgId = 0;
    }

    protected override async Task OnInit()
    {
        // Must exist before the first load, since its static methods do nothing without an
        // instance.
        await StreamingSceneManager.CreateInstance();
        await base.OnInit();
    }

    protected override void OnShutdown()
    {
        ReleaseMainScene();
        base.OnShutdown();
    }

    static string PrefabPath(string sceneName, string template) => $"Scene/{sceneName}/Prefab/{template}.prefab";

    async Task LoadChildScene(SceneInfo scene, Action<float>? onProgress)
    {
        // Only the previous child goes; the main scene and the streamed world stay as they are.
        Release(ref _curSubScenePrefab);
        _subSceneCfgId = scene.id;
        // Sent before the prefab is there. Whoever needs the prefab itself has to wait for the
        // progress of 1.
        Announce(scene.id);
        _curSubScenePrefab = await LoaderManager.InstantiateAsync(GetScenePrefabPath(scene.sceneName));
        onProgress?.Invoke(DoneProgress);
    }

    async Task LoadTemplateScene(SceneInfo scene, Action<float>? onProgress)
    {
        // Two ids can share a scene name. Going from one to the other then loads nothing and only
        // changes the id and sends the events.
        if (scene.sceneName != _curSceneName)
        {
            TakeDown(onProgress);
            _curScenePrefab = await LoaderManager.InstantiateAsync(GetScenePrefabPath(scene.sceneName));
            onProgress?.Invoke(LoadSceneProgress);
            await LoadDesignPrefab(scene);
        }
        (_mainSceneCfgId, _curSceneName) = (scene.id, scene.sceneName);
        Announce(scene.id);
        onProgress?.Invoke(DoneProgress);
    }

    async Task LoadStreamedScene(SceneInfo scene, Vector3 pos, bool waitAllLoaded, Action<float>? onProgress)
    {
        // Has to be asked before TakeDown, which sets the current name to null.
        var isNew = scene.sceneName != _curSceneName;
        if (isNew)
        {
            TakeDown(onProgress);
            await LoadOtherPrefab(scene);
            // After the design prefab, because the ground is hung below a node of it.
            await LoadGround(scene);
        }
        (_mainSceneCfgId, _curSceneName) = (scene.id, scene.sceneName);
        EventManager.SendEvent(EventId.SceneTypeUpdate, _universeType);

        // Until he has arrived, colliders gather where he will be and not where he is.
        var followed = StreamingSceneManager.TargetColliderCenterTransform;
        StreamingSceneManager.SetMainCamera(Camera.Main);
        if (isNew)
            StreamingSceneManager.ChangeScene($"Scene/{scene.sceneName}", waitAllLoaded, OnProgress);
        else
            StreamingSceneManager.OnCheckProgress(waitAllLoaded, OnProgress);
        // The order matters: this call drops the followed transform, which would win over a fixed
        // point, but it also clears the mark that a point was placed. The next call sets that mark
        // again.
        StreamingSceneManager.SetWorldColliderCenterTransform(null);
        StreamingSceneManager.SetWorldColliderCenterTransform(pos + Vector3.UnitY);

        void OnProgress(float progress)
        {
            if (progress >= DoneProgress)
            {
                EventManager.SendEvent(EventId.PreLoadSceneDone, _mainSceneCfgId);
                // If the followed transform was destroyed in the meantime, or there was none, the
                // colliders stay around the arrival point.
                if (followed.Alive() != null)
                    StreamingSceneManager.SetWorldColliderCenterTransform(followed);
            }
            onProgress?.Invoke(progress);
        }
    }

    void Announce(int sceneCfgId)
    {
        EventManager.SendEvent(EventId.PreLoadSceneDone, sceneCfgId);
        EventManager.SendEvent(EventId.SceneTypeUpdate, _universeType);
    }

    void TakeDown(Action<float>? onProgress)
    {
        ReleaseMainScene();
        Release(ref _curSubScenePrefab);
        _subSceneCfgId = 0;
        onProgress?.Invoke(CleanOldSceneProgress);
        // Started after the releases, so that what they gave up can be unloaded, and not waited
        // for: the next step is reported at once.
        LoaderManager.UnloadUnusedAssetsAsync().Forget();
        onProgress?.Invoke(ReleaseResourcesProgress);
    }

    void ReleaseMainScene()
    {
        // The ground goes before the design object, since it was instantiated below it.
        Release(ref _curGroundObj);
        Release(ref _curDesignObj);
        Release(ref _renderDataObj);
        Release(ref _curGrassObj);
        Release(ref _curScenePrefab);
        // Clears the streamed world and also drops the progress listener, so a new listener must
        // be set after this.
        StreamingSceneManager.ChangeScene(null);
        (_curSceneName, _mainSceneCfgId) = (null, 0);
    }

    async Task LoadDesignPrefab(SceneInfo scene)
    {
        Release(ref _curDesignObj);
        if (scene.designPrefabName.Length > 0)
            _curDesignObj = await LoaderManager.InstantiateAsync(PrefabPath(scene.sceneName, scene.designPrefabName));
    }

    /// <summary>
    /// Expects TakeDown to have run, because the render data and grass fields are overwritten here
    /// without a release.
    /// </summary>
    async Task LoadOtherPrefab(SceneInfo scene)
    {
        await LoadDesignPrefab(scene);
        _renderDataObj = await LoaderManager.InstantiateAsync(PrefabPath(scene.sceneName, scene.sceneName + "_RenderData"));
        _curGrassObj = await LoaderManager.InstantiateAsync(PrefabPath(scene.sceneName, scene.sceneName + "_Grass"));
    }

    /// It belongs below "grounds" of the design template, and is left out without that.
    async Task LoadGround(SceneInfo scene)
    {
        Release(ref _curGroundObj);
        if (scene.groundFile.Length > 0 && _curDesignObj.Alive()?.Transform.Find("grounds") is { } grounds)
            _curGroundObj = await LoaderManager.InstantiateAsync($"Scene/{scene.sceneName}/Ground/{scene.groundFile}.prefab", grounds);
    }

    static void Release(ref SceneObject? instance)
    {
        LoaderManager.ReleaseAsset(instance);
        // Cleared so that a later release can't give back the same instance twice.
        instance = null;
    }
}
