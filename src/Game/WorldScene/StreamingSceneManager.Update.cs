/*
 * Runs the streamed world frame by frame. OnUpdate opens a scene once its SceneInfo has loaded,
 * finds the centres for colliders and for the picture, and works out the wanted tiles anew only
 * when a centre has entered another grid cell. The refresh methods compare the wanted tiles with
 * the remembered ones and switch blocks on or off; the blocks then load or unload in their own
 * updates, after which the renderers run. ReportProgress tells a waiting listener how far the
 * arrival is. Culling waits until the camera begins to render.
 */
using Engine;
using Engine.Drawing;
using Engine.Physics;

namespace Veyra.WorldScene;

public sealed partial class StreamingSceneManager
{
    /// The camera for which things are culled.
    Camera? watched;

    protected override void OnUpdate(float deltaTime)
    {
        Open();
        // Also the case after a scene failed to open; the listener still gets its final value, so
        // nobody waits for ever.
        if (_curScenePath == null)
        {
            ReportProgress(deltaTime);
            return;
        }
        // A living target wins, then a placed point, which is left as it is, and only then the
        // camera.
        if (_targetColliderCenterTransform.Alive() is { } target)
            WorldColliderCenterPosition = target.Position;
        else if (!isCenterPlaced && MainCamera is { } camera)
            WorldColliderCenterPosition = camera.Transform.Position;
        WatchCamera();

        var center = WorldRendererCenterPosition;
        // The single | is needed: both calls must run, so that each remembers its new cell. With
        // || the second could stay behind and cause another refresh in the next frame.
        if (HasMoved(center, ref _lastestRenderTileIndex) | HasMoved(_mainCamerePositon, ref latestCameraPlace, CameraStep))
            RefreshRenderers(new Vector2(center.X, center.Z));
        if (HasMoved(WorldColliderCenterPosition, ref _lastestColliderTileIndex))
            RefreshColliders();

        UpdateLodBlocks();
        _hLodStreamingBlock.Update();
        foreach (var block in _colliderStreamingBlocks.Values)
            block.Update();
        foreach (var block in _shadowStreamingBlocks.Values)
            block.Update();
        OcclusionCulling.Update();
        ColliderRender.Update();
        if (_openShadowRender)
            ShadowRender.Update();
        LightRender.Update();
        PrefabRender.Update();
        StaticPrefabRender.Update();
        // After the blocks, so that what they asked for in this frame already has its reference
        // and isn't taken for unused.
        StreamingSource.Update();
        if (_colliderStreamingBlocks.Count > maxBlockCountToGC)
            ForceGC();
        ReportProgress(deltaTime);
    }

    static bool HasMoved(Vector3 center, ref (int, int) tile, float width = minLayerWidth)
    {
        // Floor and not a plain cast, which rounds towards zero: with a width of 16, x = -3 lies
        // in cell -1 and x = 3 in cell 0, while a cast would put both in 0. The start value
        // "nowhere" makes the first call true.
        var now = ((int)MathF.Floor(center.X / width), (int)MathF.Floor(center.Z / width));
        if (now == tile)
            return false;
        tile = now;
        return true;
    }

    /// When the scene's size is known.
    void Open()
    {
        if (openingPath == null || !sceneInfo!.IsDone)
            return;
        var info = sceneInfo.GetValue<SceneInfo>();
        sceneInfo.RemoveRef();
        if (info is not { width: >= minLayerWidth })
            MLogRuntime.MLog.Error?.Log(StreamingSceneManagerLog + $"{openingPath} has no SceneInfo, so nothing of it is there.");
        else
        {
            _curScenePath = openingPath;
            // Set before the trees are built, because HlodLeftPosition is computed from it.
            maxHLodWidth = info.width;
            // Each layer halves the width: a scene 8 times as wide as minLayerWidth has log2(8) +
            // 1 = 4 layers. Other ratios are rounded down, so 10 times gives 4 too.
            maxLayer = (int)MathF.Log2(info.width / minLayerWidth) + 1;
            _hlodRoot = new HLodNode(HlodLeftPosition, (0, 0), info.width, 1, _hlodNodes, _allLodParentNodes);
            _targetLayerNodes.Clear();
            // The limit lets a small scene with fewer layers than prefetchLayer still get its
            // starting nodes.
            _hlodRoot.GetAllNodesAtLayer(Math.Min(prefetchLayer, maxLayer), _targetLayerNodes);
            _colliderNode = new ColliderNode(HlodLeftPosition, maxLayer, minLayerWidth);
        }
        (openingPath, sceneInfo) = (null, null);
    }

    void WatchCamera()
    {
        _mainCamerePositon = MainCamera?.Transform.Position ?? WorldColliderCenterPosition;
        if (MainCamera is not { } camera)
            return;
        // The tangents make the distance follow the zoom: the factor is 1 at a field of view of 60
        // degrees and about 2.15 at 30. Computed in each frame, before the check below, since the
        // field of view can change on the same camera.
        DetailDistance = lodBias * lodBaseDistance * Graphics.Quality.Detail * MathF.Tan(30 * Angles.ToRadians) / MathF.Tan(camera.FieldOfView / 2 * Angles.ToRadians);
        // SetMainCamera sets watched to null, so culling is set up again even if the same camera
        // is given.
        if (ReferenceEquals(camera, watched))
            return;
        watched = camera;
        DetailFrustumCulling.Initialize(camera, isOpenFrustumCulling);
        BlockFrustumCulling.Initialize(camera, false);
        OcclusionCulling.Initialize(camera, isOpenOcclusionCulling);
    }

    void RefreshRenderers(Vector2 center)
    {
        _activeHlodNodes.Clear();
        _activeContentNodes.Clear();
        // Without tile contents only the coarse cells are gathered. The content list then stays
        // empty, and the loops below hide the tiles that were active.
        foreach (var node in _targetLayerNodes)
            if (_isUpdateLodContent)
                node.UpdateHLodContent(center, _activeHlodNodes, _activeContentNodes);
            else
                node.UpdateHLod(center, updateOnlyMaxHLodLayer, _activeHlodNodes);

        foreach (var id in _activeContentNodes)
            if (!_historyActiveLodNodes.Contains(id))
            {
                // A tile that was hidden but hasn't had its turn yet is still here and is simply
                // shown again.
                if (!_lodStreamingBlocks.TryGetValue(id, out var block))
                    lodBlocksInTurn.Add(_lodStreamingBlocks[id] = block = new LodStreamingBlock(id));
                block.Show(true);
            }
        foreach (var id in _historyActiveLodNodes)
            if (!_activeContentNodes.Contains(id))
                _lodStreamingBlocks.GetValueOrDefault(id)?.Show(false);
        Remember(_activeContentNodes, _historyActiveLodNodes);

        foreach (var id in _activeHlodNodes)
            if (!_historyActiveHlodNodes.Contains(id))
                _hLodStreamingBlock.Show(id);
        foreach (var id in _historyActiveHlodNodes)
            if (!_activeHlodNodes.Contains(id))
                _hLodStreamingBlock.Hide(id);
        Remember(_activeHlodNodes, _historyActiveHlodNodes);
    }

    /// <summary>
    /// Needs an open scene, which provides _colliderNode. Tiles left behind are only hidden here;
    /// their entries stay until ForceGC removes them.
    /// </summary>
    void RefreshColliders()
    {
        _activeColliderNodes.Clear();
        _colliderNode!.Update(new Vector2(WorldColliderCenterPosition.X, WorldColliderCenterPosition.Z), _activeColliderNodes);
        foreach (var id in _activeColliderNodes)
        {
            if (!_colliderStreamingBlocks.TryGetValue(id, out var block))
            {
                block = _colliderStreamingBlocks[id] = ColliderStreamingBlock.Get();
                block.Initailize(id);
            }
            block.Show(true);
            if (!_shadowStreamingBlocks.TryGetValue(id, out var shadow))
                shadow = _shadowStreamingBlocks[id] = new ShadowStreamingBlock(id);
            shadow.Show(true);
        }
        foreach (var id in _historyActiveColliderNodes)
            if (!_activeColliderNodes.Contains(id))
            {
                _colliderStreamingBlocks.GetValueOrDefault(id)?.Show(false);
                _shadowStreamingBlocks.GetValueOrDefault(id)?.Show(false);
            }
        Remember(_activeColliderNodes, _historyActiveColliderNodes);
    }

    static void Remember(List<int> active, List<int> history)
    {
        // Copied and not swapped, because the active list is cleared and filled again at the next
        // refresh.
        history.Clear();
        history.AddRange(active);
    }

    /// A share in each frame, in turn; all of them while somebody waits for the world.
    void UpdateLodBlocks()
    {
        if (!_isUpdateLodContent)
            return;
        // With 75 tiles and 30 a frame, a tile has its turn every two or three frames.
        var count = _progressHandle != null ? lodBlocksInTurn.Count : Math.Min(lodBlocksInTurn.Count, _MaxUpdateLodGroupCount);
        for (; count > 0 && lodBlocksInTurn.Count > 0; count--)
        {
            // Wraps the cursor round and brings it back into range after removals. The loop
            // condition keeps the count above zero here.
            _CurrentUpdateLodGroupCount %= lodBlocksInTurn.Count;
            var block = lodBlocksInTurn[_CurrentUpdateLodGroupCount];
            block.Update();
            if (!block.IsHidden())
            {
                _CurrentUpdateLodGroupCount++;
                continue;
            }
            _lodStreamingBlocks.Remove(block.Index);
            // The last block fills the gap, and the cursor stays, so that the moved block is the
            // next to be updated.
            lodBlocksInTurn[_CurrentUpdateLodGroupCount] = lodBlocksInTurn[^1];
            lodBlocksInTurn.RemoveAt(lodBlocksInTurn.Count - 1);
        }
    }

    void ClearLodBlocks()
    {
        foreach (var block in lodBlocksInTurn)
            block.Clear();
        lodBlocksInTurn.Clear();
        _lodStreamingBlocks.Clear();
        // With the history empty, the next refresh takes the wanted tiles for new and builds their
        // blocks again.
        _historyActiveLodNodes.Clear();
    }

    /// The camera has its last pose of the frame by now.
    void OnBeginCameraRendering(Camera camera)
    {
        if (!ReferenceEquals(camera, MainCamera) || _curScenePath == null)
            return;
        BlockFrustumCulling.Culling();
        DetailFrustumCulling.Culling();
        EntityRender.Update();
    }

    void ReportProgress(float deltaTime)
    {
        if (_progressHandle is not { } listener)
            return;
        // The time limit holds only for a scene that is already open, not while its SceneInfo is
        // loading.
        if (openingPath != null || _curScenePath != null && !HasArrived() && Time.UnscaledNow - waitingSince < LongestWait)
        {
            // Grows by an eighth per second, whatever is really loaded. Before it reaches 1, which
            // would mean arrival, it falls back to 0.9.
            _progress = _progress + deltaTime * 0.125f is < 1 and var next ? next : 0.9f;
            listener(_progress);
            return;
        }
        (_progress, _progressHandle) = (1.1f, null);
        listener(1.1f);
    }

    /// There is ground below the player, and everything around him that he could run into.
    bool HasArrived()
    {
        foreach (var block in _colliderStreamingBlocks.Values)
            if (!block.IsReady)
                return false;
        if (Skyline.IsAwaited || StreamingSource.GetMeshLoadingCount(102) > 0)
            return false;
        // What no camera looks for doesn't load.
        if (_waitAllLoaded && MainCamera != null)
        {
            foreach (var block in lodBlocksInTurn)
                if (!block.IsLoaded())
                    return false;
            if (!_hLodStreamingBlock.IsLoaded() || StreamingSource.GetMeshLoadingCount(_priorityList) > 0)
                return false;
        }
        // Only reached when the checks above have passed. Colliders are brought up to date first,
        // so that the ray can hit them.
        ColliderRender.UpdateAll();
        // Starts 100 above the centre and reaches 1000 down, so ground counts from 100 above to
        // 900 below it.
        return PhysicsWorld.Ray(WorldColliderCenterPosition + new Vector3(0, 100, 0), -Vector3.UnitY, out _, 1000, Layers.Mask("Grounds"));
    }
}
