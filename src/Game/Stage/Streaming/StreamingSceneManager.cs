using Engine.Drawing;
using Engine.Physics;

namespace Veyra.Stage.Streaming;

/// Keeps the city present around the player and the camera. Colliders and shadows follow the player, the picture follows
/// the camera and a point ahead of it: full detail near them, coarse cells beyond. Nothing changes before they have moved some metres.
public sealed partial class StreamingSceneManager : BaseManager<StreamingSceneManager>
{
    /// Tiles whose things look for their level of detail in one frame.
    const int MaxUpdateLodGroupCount = 30;

    /// Metres after which the surroundings of the camera are looked through anew.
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

    /// Seconds after which who arrives is let go, whatever is still missing. Where nothing is drawn, much is.
    public static double LongestWait { get; set; } = 15;

    /// The folder of the open scene.
    public static string? curSceneFilePath => p_instance?.curScenePath;

    public static (int X, int Z) HlodLeftPosition => (-maxHLodWidth / 2, -maxHLodWidth / 2);

    public static Vector3 WorldColliderCenterPosition { get; private set; }

    public static Transform? TargetColliderCenterTransform => p_instance?.targetColliderCenterTransform.Alive();

    public static float renderForwardDistance =>
        p_instance is { isIndoor: true } ? indoorRenderForwardDistance : outdoorRenderForwardDistance;

    public static Vector3 WorldRendererCenterPosition =>
        MainCamera is { } camera ? camera.Transform.Position + camera.Transform.Forward * renderForwardDistance
        : WorldColliderCenterPosition;

    /// Read from the camera once a frame.
    public static Vector3 WorldCameraCenterPosition => p_instance?.mainCameraPosition ?? Vector3.Zero;

    /// <summary>Changes what lives in the streets, see ChangeCity. Does nothing until the city's manager has set it.</summary>
    internal static Func<string?, Action?, Task> CityChange { get; set; } = static (_, _) => Task.CompletedTask;

    /// Over it, things lose all their detail: longer with better pictures, and through a long lens.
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

    /// The one it was given, or whichever draws the picture now.
    static Camera? MainCamera => p_instance?.mainCamera is { IsDestroyed: false, IsRunning: true } camera ? camera : Camera.Main;

    /// Opens the scene of a folder; without one, clears all. The listener hears less than 1 while it loads, and 1.1 once
    /// at the end, when there is ground below the player. With the flag he waits for all that is to be seen, too.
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

    /// Drops everything that is streamed.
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

    /// From now on colliders follow it; without one, the camera.
    public static void SetWorldColliderCenterTransform(Transform? transform)
    {
        if (p_instance is { } manager)
        {
            manager.targetColliderCenterTransform = transform;
            manager.isCenterPlaced = false;
        }
    }

    /// They stay there until they shall follow somebody.
    public static void SetWorldColliderCenterTransform(Vector3 position)
    {
        WorldColliderCenterPosition = position;
        if (p_instance is { } manager)
            manager.isCenterPlaced = true;
    }

    /// Asks for the colliders around the player anew and at once, for who was put elsewhere.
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

    /// What lives in the streets of a scene's folder; without one, nothing does any more.
    public static Task ChangeCity(string? path, Action? onProgress = null) => CityChange(path, onProgress);

    /// Frees what is no longer used.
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

    /// True for a tile that nobody has wanted.
    public static bool IsLodStreamingBlockLoaded(int id) => p_instance?.lodStreamingBlocks.GetValueOrDefault(id)?.IsLoaded() ?? true;

    /// Whether the coarse cell above a tile is there. True for a tile without one.
    public static bool IsHlodStreamingBlockLoadedFromLodId(int id) =>
        p_instance is not { } manager || !manager.allLodParentNodes.TryGetValue(id, out var parent)
        || manager.hlodStreamingBlock.IsLoaded(parent);

    /// All that the tiles show of a thing that was taken out or put back.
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
