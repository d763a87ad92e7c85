using Engine;
using Engine.Drawing;
using Engine.Physics;
using Veyra.Framework.Core;
using Veyra.Framework.Manager;
using Veyra.MLogRuntime;

namespace Veyra.WorldScene;

/// Keeps the city present around the player and the camera. Colliders and shadows follow the player, the picture follows
/// the camera and a point ahead of it: full detail near them, coarse cells beyond. Nothing changes before they have moved some metres.
[StandIn("the city hub")]
public sealed partial class StreamingSceneManager : BaseManager<StreamingSceneManager>
{
    /// Tiles whose things look for their level of detail in one frame.
    const int _MaxUpdateLodGroupCount = 30;

    /// Metres after which the surroundings of the camera are looked through anew.
    const float CameraStep = 16;

    /// Seconds after which who arrives is let go, whatever is still missing.
    const double LongestWait = 15;

    static readonly (int, int) nowhere = (int.MinValue, int.MinValue);
    static readonly uint[] _priorityList = [102, 103, 105, 104, 101];

    readonly List<int> _activeHlodNodes = [], _activeContentNodes = [], _activeColliderNodes = [];
    readonly List<int> _historyActiveHlodNodes = [], _historyActiveLodNodes = [], _historyActiveColliderNodes = [];
    readonly HLodStreamingBlock _hLodStreamingBlock = new();
    readonly Dictionary<int, LodStreamingBlock> _lodStreamingBlocks = [];
    readonly List<LodStreamingBlock> lodBlocksInTurn = [];
    readonly Dictionary<int, ColliderStreamingBlock> _colliderStreamingBlocks = [];
    readonly Dictionary<int, ShadowStreamingBlock> _shadowStreamingBlocks = [];
    readonly List<ColliderStreamingBlock> _tempColliderBlocks = [];
    readonly List<HLodNode> _targetLayerNodes = [];
    readonly Dictionary<int, HLodNode> _hlodNodes = [];
    readonly Dictionary<int, int> _allLodParentNodes = [];

    string? _curScenePath;
    WrapData<Engine.Assets.DataAsset>? sceneInfo;
    string? openingPath;
    HLodNode? _hlodRoot;
    ColliderNode? _colliderNode;
    Transform? _targetColliderCenterTransform;
    Camera? _mainCamera;
    Vector3 _mainCamerePositon;
    (int, int) _lastestRenderTileIndex = nowhere, latestCameraPlace = nowhere, _lastestColliderTileIndex = nowhere;
    int _CurrentUpdateLodGroupCount;
    bool isCenterPlaced;
    bool _isIndoor, _isUpdateLodContent = true, _openShadowRender = true;
    Action<float>? _progressHandle;
    bool _waitAllLoaded;
    float _progress;
    double waitingSince;

    /// The folder of the open scene.
    public static string? curSceneFilePath => p_instance?._curScenePath;

    public static (int X, int Z) HlodLeftPosition => (-maxHLodWidth / 2, -maxHLodWidth / 2);

    public static Vector3 WorldColliderCenterPosition { get; private set; }

    public static Transform? TargetColliderCenterTransform => p_instance?._targetColliderCenterTransform.Alive();

    public static float renderForwardDistance => p_instance is { _isIndoor: true } ? indoorRenderForwardDistance : outdoorRenderForwardDistance;

    public static Vector3 WorldRendererCenterPosition =>
        MainCamera is { } camera ? camera.Transform.Position + camera.Transform.Forward * renderForwardDistance : WorldColliderCenterPosition;

    /// Read from the camera once a frame.
    public static Vector3 WorldCameraCenterPosition => p_instance?._mainCamerePositon ?? Vector3.Zero;

    /// Over it, things lose all their detail: longer with better pictures, and through a long lens.
    internal static float DetailDistance { get; private set; } = lodBaseDistance;

    public static bool isUpdateLodContent
    {
        get => p_instance?._isUpdateLodContent ?? true;
        set
        {
            if (p_instance is not { } manager || manager._isUpdateLodContent == value)
                return;
            manager._isUpdateLodContent = value;
            manager.ClearLodBlocks();
            manager._lastestRenderTileIndex = nowhere;
        }
    }

    public static bool openShadowRender
    {
        get => p_instance?._openShadowRender ?? true;
        set
        {
            if (p_instance is not { } manager || manager._openShadowRender == value)
                return;
            manager._openShadowRender = value;
            if (value)
                ShadowRender.InitData();
            else
                ShadowRender.Clear();
        }
    }

    /// The one it was given, or whichever draws the picture now.
    static Camera? MainCamera => p_instance?._mainCamera is { IsDestroyed: false, IsRunning: true } camera ? camera : Camera.Main;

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
            (manager._waitAllLoaded, manager._progressHandle, manager._progress, manager.waitingSince) = (waitAllLoaded, onProgress, 0, Time.UnscaledNow);
    }

    /// Drops everything that is streamed.
    public static void Clear()
    {
        if (p_instance is not { } manager)
            return;
        manager.ClearLodBlocks();
        manager._hLodStreamingBlock.Clear();
        foreach (var block in manager._colliderStreamingBlocks.Values)
            ColliderStreamingBlock.Free(block);
        foreach (var block in manager._shadowStreamingBlocks.Values)
            block.Clear();
        manager._colliderStreamingBlocks.Clear();
        manager._shadowStreamingBlocks.Clear();
        manager._hlodNodes.Clear();
        manager._allLodParentNodes.Clear();
        manager._historyActiveHlodNodes.Clear();
        manager._historyActiveColliderNodes.Clear();
        (manager._curScenePath, manager.openingPath, manager.sceneInfo, manager._hlodRoot, manager._targetColliderCenterTransform) = (null, null, null, null, null);
        (manager._lastestRenderTileIndex, manager._lastestColliderTileIndex) = (nowhere, nowhere);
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
            (manager._targetColliderCenterTransform, manager.isCenterPlaced) = (transform, false);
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
        if (p_instance is not { _curScenePath: not null } manager)
            return;
        WorldColliderCenterPosition = position ?? WorldColliderCenterPosition;
        manager.RefreshColliders();
        foreach (var block in manager._colliderStreamingBlocks.Values)
            block.Update();
        StreamingSource.Update();
        ColliderRender.UpdateAll();
        manager._lastestColliderTileIndex = nowhere;
    }

    /// Frees what is no longer used.
    public static void ForceGC()
    {
        if (p_instance is not { } manager)
            return;
        manager._tempColliderBlocks.AddRange(manager._colliderStreamingBlocks.Values);
        foreach (var block in manager._tempColliderBlocks)
            if (block.IsHidden())
            {
                manager._colliderStreamingBlocks.Remove(block.Index);
                ColliderStreamingBlock.Free(block);
            }
        manager._tempColliderBlocks.Clear();
        foreach (var (id, block) in manager._shadowStreamingBlocks)
            if (block.IsHidden())
                manager._shadowStreamingBlocks.Remove(id);
        LoaderManager.UnloadUnusedAssetsAsync().Forget();
        MLog.Debug?.Log(StreamingSceneManagerLog + $"StreamingSceneManager: StreamingCollectCheck{manager._colliderStreamingBlocks.Count}");
    }

    public static void SetMainCamera(Camera? camera)
    {
        if (p_instance is not { } manager)
            return;
        manager._mainCamera = camera;
        manager.watched = null;
    }

    public static void Indoor() => SetIndoor(true);

    public static void Outdoor() => SetIndoor(false);

    public static bool TryGetHlodNode(int id, [System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out HLodNode? node)
    {
        node = null;
        return p_instance?._hlodNodes.TryGetValue(id, out node) == true;
    }

    /// True for a tile that nobody has wanted.
    public static bool IsLodStreamingBlockLoaded(int id) => p_instance?._lodStreamingBlocks.GetValueOrDefault(id)?.IsLoaded() ?? true;

    /// Whether the coarse cell above a tile is there. True for a tile without one.
    public static bool IsHlodStreamingBlockLoadedFromLodId(int id) =>
        p_instance is not { } manager || !manager._allLodParentNodes.TryGetValue(id, out var parent) || manager._hLodStreamingBlock.IsLoaded(parent);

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
            manager._isIndoor = isIndoor;
    }
}
