/*
 * Advances the streaming once per frame: opens a scene when its info has arrived, moves the
 * collider and camera positions, and refreshes tiles only after one of them enters another grid
 * cell. A refresh lets the node trees fill a list of active ids and compares it with the list kept
 * from the previous refresh, so that tiles which dropped out get hidden. Hidden tiles are removed
 * later, in UpdateLodBlocks or ForceGC. Progress is reported last, so that it sees the state after
 * this frame's updates. Culling and entity updates run separately, when the camera begins
 * rendering.
 */
using Engine.Drawing;
using Engine.Physics;

namespace Veyra.Stage.Streaming;

public sealed partial class StreamingSceneManager
{
    /// <summary>The camera that is used for culling.</summary>
    Camera? watched;

    protected override void OnUpdate(float deltaTime)
    {
        Open();
        if (curScenePath == null)
        {
            ReportProgress(deltaTime);
            return;
        }
        // A followed object wins. The camera is only used if no fixed position was set, otherwise
        // it would overwrite that position in the next frame.
        if (targetColliderCenterTransform.Alive() is { } target)
            WorldColliderCenterPosition = target.Position;
        else if (!isCenterPlaced && MainCamera is { } camera)
            WorldColliderCenterPosition = camera.Transform.Position;
        // Needs the collider centre from above, which replaces the camera position if there is no
        // camera.
        WatchCamera();

        var center = WorldRendererCenterPosition;
        // The single | makes both checks run, so both stored cells are updated. With || the second
        // could stay outdated and cause another refresh in the next frame.
        if (HasMoved(center, ref latestRenderTileIndex) | HasMoved(mainCameraPosition, ref latestCameraPlace, CameraStep))
            RefreshRenderers(new Vector2(center.X, center.Z));
        if (HasMoved(WorldColliderCenterPosition, ref latestColliderTileIndex))
            RefreshColliders();

        UpdateLodBlocks();
        hlodStreamingBlock.Update();
        foreach (var block in colliderStreamingBlocks.Values)
            block.Update();
        foreach (var block in shadowStreamingBlocks.Values)
            block.Update();
        OcclusionCulling.Update();
        ColliderRender.Update();
        if (drawsShadows)
            ShadowRender.Update();
        LightRender.Update();
        PrefabRender.Update();
        StaticPrefabRender.Update();
        StreamingSource.Update();
        if (colliderStreamingBlocks.Count > maxBlockCountToGC)
            ForceGC();
        ReportProgress(deltaTime);
    }

    static bool HasMoved(Vector3 center, ref (int, int) tile, float width = minLayerWidth)
    {
        // Floor keeps cells equally wide around zero. With a width of 16, x = -1 falls into cell
        // -1; a plain cast would give 0 and merge it with the cell on the other side.
        var now = ((int)MathF.Floor(center.X / width), (int)MathF.Floor(center.Z / width));
        if (now == tile)
            return false;
        tile = now;
        return true;
    }

    /// <summary>Opens the scene once its size is loaded.</summary>
    void Open()
    {
        if (openingPath == null || !sceneInfo!.IsDone)
            return;
        var info = sceneInfo.GetValue<SceneInfo>();
        sceneInfo.RemoveRef();
        // Also rejects null. Both paths then stay null, so ReportProgress ends the wait with 1.1
        // instead of waiting for a scene that won't open.
        if (info is not { width: >= minLayerWidth })
            MLog.Error?.Log(StreamingSceneManagerLog + $"{openingPath} has no valid SceneInfo and can't be loaded.");
        else
        {
            curScenePath = openingPath;
            // Must be set before HlodLeftPosition is read below, which derives the corner from it:
            // a width of 4096 gives (-2048, -2048).
            maxHLodWidth = info.width;
            // Each layer doubles the width. A scene 8 times as wide as minLayerWidth has log2(8) +
            // 1 = 4 layers.
            maxLayer = (int)MathF.Log2(info.width / minLayerWidth) + 1;
            hlodRoot = new HLodNode(HlodLeftPosition, (0, 0), info.width, 1, hlodNodes, allLodParentNodes);
            targetLayerNodes.Clear();
            hlodRoot.GetAllNodesAtLayer(Math.Min(prefetchLayer, maxLayer), targetLayerNodes);
            colliderNode = new ColliderNode(HlodLeftPosition, maxLayer, minLayerWidth);
        }
        openingPath = null;
        sceneInfo = null;
    }

    void WatchCamera()
    {
        mainCameraPosition = MainCamera?.Transform.Position ?? WorldColliderCenterPosition;
        if (MainCamera is not { } camera)
            return;
        // A field of view of 60 degrees gives a factor of 1. At 30 degrees it is tan 30 / tan 15,
        // about 2.15, so detail reaches further.
        DetailDistance = lodBias * lodBaseDistance * Graphics.Quality.Detail * MathF.Tan(30 * Angles.ToRadians)
            / MathF.Tan(camera.FieldOfView / 2 * Angles.ToRadians);
        // SetMainCamera resets the watched camera to null, so assigning the same camera again also
        // repeats the setup.
        if (ReferenceEquals(camera, watched))
            return;
        watched = camera;
        DetailFrustumCulling.Initialize(camera, isOpenFrustumCulling);
        BlockFrustumCulling.Initialize(camera, false);
        OcclusionCulling.Initialize(camera);
    }

    /// <summary>
    /// Only ids that differ from the last refresh are shown or hidden. Without detailed content,
    /// activeContentNodes stays empty.
    /// </summary>
    void RefreshRenderers(Vector2 center)
    {
        activeHlodNodes.Clear();
        activeContentNodes.Clear();
        foreach (var node in targetLayerNodes)
            if (updatesLodContent)
                node.UpdateHLodContent(center, activeHlodNodes, activeContentNodes);
            else
                node.UpdateHLod(center, updateOnlyMaxHLodLayer, activeHlodNodes);

        foreach (var id in activeContentNodes)
            if (!historyActiveLodNodes.Contains(id))
            {
                // A tile that is hidden but not yet removed is used again. A new one must enter
                // both the dictionary and the turn list, since UpdateLodBlocks removes it from
                // both.
                if (!lodStreamingBlocks.TryGetValue(id, out var block))
                    lodBlocksInTurn.Add(lodStreamingBlocks[id] = block = new LodStreamingBlock(id));
                block.Show(true);
            }
        foreach (var id in historyActiveLodNodes)
            if (!activeContentNodes.Contains(id))
                lodStreamingBlocks.GetValueOrDefault(id)?.Show(false);
        Remember(activeContentNodes, historyActiveLodNodes);

        foreach (var id in activeHlodNodes)
            if (!historyActiveHlodNodes.Contains(id))
                hlodStreamingBlock.Show(id);
        foreach (var id in historyActiveHlodNodes)
            if (!activeHlodNodes.Contains(id))
                hlodStreamingBlock.Hide(id);
        Remember(activeHlodNodes, historyActiveHlodNodes);
    }

    /// <summary>
    /// Needs an open scene, because colliderNode is created in Open. Active tiles are all shown
    /// again, not just the new ones.
    /// </summary>
    void RefreshColliders()
    {
        activeColliderNodes.Clear();
        colliderNode!.Update(new Vector2(WorldColliderCenterPosition.X, WorldColliderCenterPosition.Z), activeColliderNodes);
        foreach (var id in activeColliderNodes)
        {
            if (!colliderStreamingBlocks.TryGetValue(id, out var block))
            {
                block = colliderStreamingBlocks[id] = ColliderStreamingBlock.Get();
                block.Initialize(id);
            }
            block.Show(true);
            if (!shadowStreamingBlocks.TryGetValue(id, out var shadow))
                shadow = shadowStreamingBlocks[id] = new ShadowStreamingBlock(id);
            shadow.Show(true);
        }
        foreach (var id in historyActiveColliderNodes)
            if (!activeColliderNodes.Contains(id))
            {
                colliderStreamingBlocks.GetValueOrDefault(id)?.Show(false);
                shadowStreamingBlocks.GetValueOrDefault(id)?.Show(false);
            }
        Remember(activeColliderNodes, historyActiveColliderNodes);
    }

    /// <summary>
    /// Copies the ids, because the active list is emptied and refilled in the next refresh. Call it
    /// after the comparisons, or they would find no differences.
    /// </summary>
    static void Remember(List<int> active, List<int> history)
    {
        history.Clear();
        history.AddRange(active);
    }

    /// <summary>Updates a part of the tiles in each frame, or all of them while the loading screen waits.</summary>
    void UpdateLodBlocks()
    {
        if (!updatesLodContent)
            return;
        var count = progressHandle != null ? lodBlocksInTurn.Count : Math.Min(lodBlocksInTurn.Count, MaxUpdateLodGroupCount);
        for (; count > 0 && lodBlocksInTurn.Count > 0; count--)
        {
            // Wraps around at the end and after the list has shrunk: index 30 with 30 tiles
            // becomes 0.
            currentUpdateLodGroupCount %= lodBlocksInTurn.Count;
            var block = lodBlocksInTurn[currentUpdateLodGroupCount];
            block.Update();
            if (!block.IsHidden())
            {
                currentUpdateLodGroupCount++;
                continue;
            }
            lodStreamingBlocks.Remove(block.Index);
            // Fills the gap with the last tile. Removing B from A, B, C, D leaves A, D, C; the
            // index stays, so D is next.
            lodBlocksInTurn[currentUpdateLodGroupCount] = lodBlocksInTurn[^1];
            lodBlocksInTurn.RemoveAt(lodBlocksInTurn.Count - 1);
        }
    }

    /// <summary>
    /// Forgetting the history makes the next refresh treat all tiles as new. Callers also reset
    /// latestRenderTileIndex to trigger it.
    /// </summary>
    void ClearLodBlocks()
    {
        foreach (var block in lodBlocksInTurn)
            block.Clear();
        lodBlocksInTurn.Clear();
        lodStreamingBlocks.Clear();
        historyActiveLodNodes.Clear();
    }

    /// <summary>Called after the camera has reached its final position in the frame.</summary>
    void OnBeginCameraRendering(Camera camera)
    {
        if (!ReferenceEquals(camera, MainCamera) || curScenePath == null)
            return;
        BlockFrustumCulling.Culling();
        DetailFrustumCulling.Culling();
        EntityRender.Update();
    }

    void ReportProgress(float deltaTime)
    {
        if (progressHandle is not { } listener)
            return;
        // The time limit only applies once the scene is open, but the seconds spent opening count
        // towards it.
        if (openingPath != null || curScenePath != null && !HasArrived() && Time.UnscaledNow - waitingSince < LongestWait)
        {
            // Rises to 1 in 8 seconds, then falls back to 0.9 and climbs again, so the listener
            // never receives 1 while waiting.
            progress = progress + deltaTime * 0.125f is < 1 and var next ? next : 0.9f;
            listener(progress);
            return;
        }
        progress = 1.1f;
        // Cleared before the call, so that a listener which starts another wait doesn't lose its
        // new handle.
        progressHandle = null;
        listener(1.1f);
    }

    /// <summary>Returns whether the ground and all colliders around the player are loaded.</summary>
    bool HasArrived()
    {
        foreach (var block in colliderStreamingBlocks.Values)
            if (!block.IsReady)
                return false;
        if (Skyline.IsAwaited || StreamingSource.GetMeshLoadingCount(102) > 0)
            return false;
        // Without a camera, detailed content isn't loaded.
        if (waitAllLoaded && MainCamera != null)
        {
            foreach (var block in lodBlocksInTurn)
                if (!block.IsSettled())
                    return false;
            if (!hlodStreamingBlock.IsSettled() || StreamingSource.GetMeshLoadingCount(priorityList) > 0)
                return false;
        }
        ColliderRender.UpdateAll();
        // Starts 100 above the centre, so ground is also found if the centre lies somewhat below
        // it.
        return PhysicsWorld.Ray(WorldColliderCenterPosition + new Vector3(0, 100, 0), -Vector3.UnitY, out _, 1000, Layers.Mask("Grounds"));
    }
}
