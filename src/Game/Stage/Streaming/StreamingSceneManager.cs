using Engine.Drawing;
using Engine.Physics;

namespace Veyra.Stage.Streaming;

/// <summary>
/// Loads and removes the parts of the city around the player. Colliders and shadows follow the player. The visible objects follow the
/// camera and a point ahead of it: full detail nearby, coarse cells beyond. Updates only happen after a movement of some metres.
/// </summary>
public sealed partial class StreamingSceneManager : BaseManager<StreamingSceneManager>
{
    /// <summary>Number of tiles that update their levels of detail in one frame.</summary>
    const int MaxUpdateLodGroupCount = 30;

    /// <summary>Distance in metres that the camera must move before its surroundings are updated.</summary>
    const float CameraStep = 16;

    static readonly (int, int) nowhere = (int.MinValue, int.MinValue);
    static readonly uint[] priorityList = [102, 103, 105, 104, 101];

    readonly List<int> activeHlodNodes = [], activeContentNodes = [], activeColliderNodes = [];
    readonly List<int> historyActiveHlodNodes = [], historyActiveLodNodes = [], historyActiveColliderNodes = [];
    readonly HLodStreamingBlock hlodStreamingBlock = new();
    readonly Dictionary<int, LodStreamingBlock> lodStreamingBlocks = [];
    readonly List<LodStreamingBlock> lodBlocksInTurn = [];
    readonly Dictionary<int, ColliderStreamingBlock> colliderStreamingBlocks = [];
    readonly Dictionary<int, ShadowStreamingBlock> shadowStreamingBlocks = [];
    readonly List<ColliderStreamingBlock> tempColliderBlocks = [];
    readonly List<HLodNode> targetLayerNodes = [];
    readonly Dictionary<int, HLodNode> hlodNodes = [];
    readonly Dictionary<int, int> allLodParentNodes = [];

    string? curScenePath;
    WrapData<Engine.Assets.DataAsset>? sceneInfo;
    string? openingPath;
    HLodNode? hlodRoot;
    ColliderNode? colliderNode;
    Transform? targetColliderCenterTransform;
    Camera? mainCamera;
    Vector3 mainCameraPosition;
    (int, int) latestRenderTileIndex = nowhere, latestCameraPlace = nowhere, latestColliderTileIndex = nowhere;
    int currentUpdateLodGroupCount;
    bool isCenterPlaced;
    bool isIndoor, updatesLodContent = true, drawsShadows = true;
    Action<float>? progressHandle;
    bool waitAllLoaded;
    float progress;
    double waitingSince;

    /// <summary>
    /// Maximum number of seconds that the player waits for a scene. After that, the player enters even if something is still missing. A
    /// scene that isn't drawn, as in tests, always takes this long.
    /// </summary>
    public static double LongestWait { get; set; } = 15;

    /// <summary>Folder of the current scene.</summary>
    public static string? curSceneFilePath => p_instance?.curScenePath;

    public static (int X, int Z) HlodLeftPosition => (-maxHLodWidth / 2, -maxHLodWidth / 2);

    public static Vector3 WorldColliderCenterPosition { get; private set; }

    public static Transform? TargetColliderCenterTransform => p_instance?.targetColliderCenterTransform.Alive();

    public static float renderForwardDistance =>
        p_instance is { isIndoor: true } ? indoorRenderForwardDistance : outdoorRenderForwardDistance;

    public static Vector3 WorldRendererCenterPosition =>
        MainCamera is { } camera ? camera.Transform.Position + camera.Transform.Forward * renderForwardDistance
        : WorldColliderCenterPosition;

    /// <summary>Position of the camera, read once per frame.</summary>
    public static Vector3 WorldCameraCenterPosition => p_instance?.mainCameraPosition ?? Vector3.Zero;

    /// <summary>
    /// Starts the simulation of a scene's streets. Set by the manager of the city; before that, it does nothing. See <see
    /// cref="ChangeCity"/>.
    /// </summary>
    internal static Func<string?, Action?, Task> CityChange { get; set; } = static (_, _) => Task.CompletedTask;

    /// <summary>
    /// Distance over which objects lose their detail. It is longer with a higher graphics quality and with a telephoto lens.
    /// </summary>
    internal static float DetailDistance { get; private set; } = lodBaseDistance;

    public static bool isUpdateLodContent
    {
        get => p_instance?.updatesLodContent ?? true;
        set
        {
            if (p_instance is not { } manager || manager.updatesLodContent == value)
                return;
            manager.updatesLodContent = value;
            manager.ClearLodBlocks();
            manager.latestRenderTileIndex = nowhere;
        }
    }

    public static bool openShadowRender
    {
        get => p_instance?.drawsShadows ?? true;
        set
        {
            if (p_instance is not { } manager || manager.drawsShadows == value)
                return;
            manager.drawsShadows = value;
            if (value)
                ShadowRender.InitData();
            else
                ShadowRender.Clear();
        }
    }

    /// <summary>The assigned camera, or the one that currently renders the picture.</summary>
    static Camera? MainCamera => p_instance?.mainCamera is { IsDestroyed: false, IsRunning: true } camera ? camera : Camera.Main;

    /// <summary>
    /// Opens the scene in a folder, or closes the current one if there is no path. <paramref name="onProgress"/> receives values below 1
    /// while the scene loads, and 1.1 when there is ground below the player. If <paramref name="waitAllLoaded"/> is set, this also waits
    /// for all visible objects.
    /// </summary>
    public static void ChangeScene(string? path, bool waitAllLoaded = false, Action<float>? onProgress = null)
    {
        if (p_instance is not { } manager)
            return;
        Clear();
        OnCheckProgress(waitAllLoaded, onProgress);
        if (string.IsNullOrEmpty(path))
            return;
        manager.openingPath = path;
        manager.sceneInfo = StreamingSource.GetScriptObject(path + "/SceneInfo.asset", 101);
        manager.sceneInfo.AddRef();
    }

    public static void OnCheckProgress(bool waitAllLoaded, Action<float>? onProgress)
    {
        if (p_instance is { } manager)
        {
            manager.waitAllLoaded = waitAllLoaded;
            manager.progressHandle = onProgress;
            manager.progress = 0;
            manager.waitingSince = Time.UnscaledNow;
        }
    }

    /// <summary>Removes everything that is streamed.</summary>
    public static void Clear()
    {
        if (p_instance is not { } manager)
            return;
        manager.ClearLodBlocks();
        manager.hlodStreamingBlock.Clear();
        foreach (var block in manager.colliderStreamingBlocks.Values)
            ColliderStreamingBlock.Free(block);
        foreach (var block in manager.shadowStreamingBlocks.Values)
            block.Clear();
        manager.colliderStreamingBlocks.Clear();
        manager.shadowStreamingBlocks.Clear();
        manager.hlodNodes.Clear();
        manager.allLodParentNodes.Clear();
        manager.historyActiveHlodNodes.Clear();
        manager.historyActiveColliderNodes.Clear();
        manager.curScenePath = null;
        manager.openingPath = null;
        manager.sceneInfo = null;
        manager.hlodRoot = null;
        manager.targetColliderCenterTransform = null;
        manager.latestRenderTileIndex = nowhere;
        manager.latestColliderTileIndex = nowhere;
        EntityRender.Clear();
        ColliderRender.Clear();
        ShadowRender.Clear();
        LightRender.Clear();
        PrefabRender.Clear();
        StaticPrefabRender.Clear();
        StreamingSource.Dispose();
        DetailFrustumCulling.Dispose();
        BlockFrustumCulling.Dispose();
        OcclusionCulling.Dispose();
    }

    /// <summary>Sets the object that the colliders follow, or the camera if it is null.</summary>
    public static void SetWorldColliderCenterTransform(Transform? transform)
    {
        if (p_instance is { } manager)
        {
            manager.targetColliderCenterTransform = transform;
            manager.isCenterPlaced = false;
        }
    }

    /// <summary>Fixes the centre of the colliders at a position until an object to follow is set.</summary>
    public static void SetWorldColliderCenterTransform(Vector3 position)
    {
        WorldColliderCenterPosition = position;
        if (p_instance is { } manager)
            manager.isCenterPlaced = true;
    }

    /// <summary>Loads the colliders around the player at once. Used after the player was moved.</summary>
    public static void ForceRefreshCollider5x5(Vector3? position = null)
    {
        nineCollider = false;
        if (p_instance is not { curScenePath: not null } manager)
            return;
        WorldColliderCenterPosition = position ?? WorldColliderCenterPosition;
        manager.RefreshColliders();
        foreach (var block in manager.colliderStreamingBlocks.Values)
            block.Update();
        StreamingSource.Update();
        ColliderRender.UpdateAll();
        manager.latestColliderTileIndex = nowhere;
    }

    /// <summary>Starts the simulation of a scene's streets, or stops it if there is no path.</summary>
    public static Task ChangeCity(string? path, Action? onProgress = null) => CityChange(path, onProgress);

    /// <summary>Removes the tiles that are no longer used.</summary>
    public static void ForceGC()
    {
        if (p_instance is not { } manager)
            return;
        manager.tempColliderBlocks.AddRange(manager.colliderStreamingBlocks.Values);
        foreach (var block in manager.tempColliderBlocks)
            if (block.IsHidden())
            {
                manager.colliderStreamingBlocks.Remove(block.Index);
                ColliderStreamingBlock.Free(block);
            }
        manager.tempColliderBlocks.Clear();
        foreach (var (id, block) in manager.shadowStreamingBlocks)
            if (block.IsHidden())
                manager.shadowStreamingBlocks.Remove(id);
        LoaderManager.UnloadUnusedAssetsAsync().Forget();
        MLog.Debug?.Log(StreamingSceneManagerLog + $"StreamingSceneManager: StreamingCollectCheck{manager.colliderStreamingBlocks.Count}");
    }

    public static void SetMainCamera(Camera? camera)
    {
        if (p_instance is not { } manager)
            return;
        manager.mainCamera = camera;
        manager.watched = null;
    }

    public static void Indoor() => SetIndoor(true);

    public static void Outdoor() => SetIndoor(false);

    public static bool TryGetHlodNode(int id, [System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out HLodNode? node)
    {
        node = null;
        return p_instance?.hlodNodes.TryGetValue(id, out node) == true;
    }

    /// <summary>Returns whether a tile is loaded. Also true if the tile isn't needed.</summary>
    public static bool IsLodStreamingBlockLoaded(int id) => p_instance?.lodStreamingBlocks.GetValueOrDefault(id)?.IsLoaded() ?? true;

    /// <summary>Returns whether the coarse cell above a tile is loaded. Also true if there is none.</summary>
    public static bool IsHlodStreamingBlockLoadedFromLodId(int id) =>
        p_instance is not { } manager || !manager.allLodParentNodes.TryGetValue(id, out var parent)
        || manager.hlodStreamingBlock.IsLoaded(parent);

    /// <summary>Updates everything that belongs to an object that was removed or restored.</summary>
    internal static void Refresh(int number)
    {
        foreach (var block in p_instance?.lodBlocksInTurn ?? [])
            block.Refresh(number);
        ColliderRender.Refresh(number);
        ShadowRender.Refresh(number);
        LightRender.Refresh(number);
    }

    internal static string TilePath(int id) => $"{curSceneFilePath}/Lods/{id}.asset";

    static LogStr StreamingSceneManagerLog => MLog.Module(nameof(StreamingSceneManager));

    protected override Task OnInit()
    {
        ColliderRender.InitData();
        ShadowRender.InitData();
        EntityRender.InitData();
        CustomLod.PreloadLodGroup(2000);
        CustomLodGroup.PreloadLodGroup(1500);
        Camera.BeginRendering += OnBeginCameraRendering;
        return base.OnInit();
    }

    protected override void OnShutdown()
    {
        Clear();
        Camera.BeginRendering -= OnBeginCameraRendering;
        base.OnShutdown();
    }

    static void SetIndoor(bool isIndoor)
    {
        if (p_instance is { } manager)
            manager.isIndoor = isIndoor;
    }
}
