using Engine.Drawing;

namespace Veyra.Stage.Streaming;

/// A square of the world. It is drawn as one coarse cell from afar, by its four quarters from near; the smallest ones are
/// tiles that hold everything in detail.
public sealed class HLodNode
{
    /// Metres above the ground, over all roofs.
    const float GizmosY = 200;

    /// From the middle of four tiles: their half width, 60 m in which everything is seen in detail, what houses stand over
    /// the edge, and what the camera moves before it is asked again.
    const float CameraReach = 64 + 60 + 24 + 20;

    public readonly int layer;
    public readonly int index;

    /// Lower left, lower right, upper left, upper right; null for a tile.
    public readonly HLodNode[]? childs;

    public readonly (int X, int Z) centerPosition;
    public readonly int width;

    /// Drawn as one cell, with all below hidden.
    public bool hlodActive;

    /// The finest node drawn at its place.
    public bool contentActive;

    /// The first list gets all nodes above tiles, the second the parent of each tile.
    public HLodNode((int X, int Z) worldLeftPosition, (int X, int Z) centerPosition, int width, int layer,
        Dictionary<int, HLodNode> hlodNodes, Dictionary<int, int> allLodParentNodes)
    {
        this.centerPosition = centerPosition;
        this.width = width;
        this.layer = layer;
        index = WorldTiles.IdOf(WorldTiles.CellOf(centerPosition.X, worldLeftPosition.X, width),
            WorldTiles.CellOf(centerPosition.Z, worldLeftPosition.Z, width), width, layer);
        if (layer >= StreamingSceneManager.maxLayer)
            return;
        var quarter = width / 4;
        childs = [Child(-1, -1), Child(1, -1), Child(-1, 1), Child(1, 1)];
        hlodNodes.TryAdd(index, this);
        if (childs[0].childs != null)
            return;
        foreach (var tile in childs)
            allLodParentNodes.TryAdd(tile.index, index);

        HLodNode Child(int x, int z) =>
            new(worldLeftPosition, (centerPosition.X + x * quarter, centerPosition.Z + z * quarter), width / 2, layer + 1, hlodNodes,
                allLodParentNodes);
    }

    public bool IsActive { get; set; }

    public void GetAllNodesAtLayer(int targetLayer, List<HLodNode> nodes)
    {
        if (layer == targetLayer)
            nodes.Add(this);
        else
            foreach (var child in childs ?? [])
                child.GetAllNodesAtLayer(targetLayer, nodes);
    }

    /// Without tiles: down to the last layer, all are cells.
    public void UpdateHLod(Vector2 worldCenterPosition, int lastLayer, List<int> activeHlodNodes)
    {
        if (!IsHLodShouldBeDesActive(worldCenterPosition))
        {
            ShowAsCell(activeHlodNodes);
            return;
        }
        var isRefined = childs != null && layer < lastLayer;
        hlodActive = false;
        IsActive = !isRefined;
        contentActive = !isRefined;
        if (!isRefined)
            activeHlodNodes.Add(index);
        else
            foreach (var child in childs!)
                child.UpdateHLod(worldCenterPosition, lastLayer, activeHlodNodes);
    }

    public void UpdateHLodContent(Vector2 worldCenterPosition, List<int> activeHlodNodes, List<int> activeContentNodes)
    {
        var isNear = IsHLodShouldBeDesActive(worldCenterPosition);
        if (childs == null)
        {
            IsActive = true;
            if (isNear)
            {
                hlodActive = false;
                contentActive = true;
            }
            activeContentNodes.Add(index);
        }
        else if (isNear)
        {
            hlodActive = IsActive = contentActive = false;
            foreach (var child in childs)
                child.UpdateHLodContent(worldCenterPosition, activeHlodNodes, activeContentNodes);
        }
        else
            ShowAsCell(activeHlodNodes);
    }

    public void HideHlod()
    {
        IsActive = hlodActive = false;
        foreach (var child in childs ?? [])
            child.HideHlod();
    }

    /// Whether the place is near, within half a width around the square, or the camera, which may turn round at any time.
    public bool IsHLodShouldBeDesActive(Vector2 worldCenterPosition)
    {
        var camera = StreamingSceneManager.WorldCameraCenterPosition;
        return IsWithin(width, worldCenterPosition) || IsWithin(MathF.Max(width, CameraReach), new Vector2(camera.X, camera.Z));
    }

    /// Whether all wanted tiles of its area are there.
    public bool AreTilesLoaded()
    {
        if (childs == null)
            return StreamingSceneManager.IsLodStreamingBlockLoaded(index);
        foreach (var child in childs)
            if (!child.AreTilesLoaded())
                return false;
        return true;
    }

    public void GetChildIdsFromId(int id, List<int> allChilds)
    {
        if (index == id)
            allChilds.AddRange((childs ?? []).Select(static child => child.index));
        else
            foreach (var child in childs ?? [])
                child.GetChildIdsFromId(id, allChilds);
    }

    /// The id stays as it is when no node has such a child.
    public void GetParentIdFromId(int id, ref int parentId)
    {
        foreach (var child in childs ?? [])
            if (child.index == id)
                parentId = index;
            else
                child.GetParentIdFromId(id, ref parentId);
    }

    /// A square for what is drawn, the redder the finer.
    internal void OnDrawGizmos()
    {
        var red = (byte)(255 * layer / StreamingSceneManager.maxLayer);
        if (IsActive)
            DebugLines.DrawBox(Bounds.Around(new Vector3(centerPosition.X, GizmosY, centerPosition.Z),
                new Vector3(width - 2, 0, width - 2)), new Color32(red, 80, (byte)(255 - red)));
        foreach (var child in childs ?? [])
            child.OnDrawGizmos();
    }

    bool IsWithin(float reach, Vector2 place) =>
        MathF.Abs(centerPosition.X - place.X) <= reach && MathF.Abs(centerPosition.Z - place.Y) <= reach;

    void ShowAsCell(List<int> activeHlodNodes)
    {
        IsActive = true;
        if (childs == null)
            return;
        activeHlodNodes.Add(index);
        if (hlodActive)
            return;
        hlodActive = true;
        contentActive = false;
        foreach (var child in childs)
            child.HideHlod();
    }
}
