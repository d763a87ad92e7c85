using Engine.Drawing;

namespace Veyra.Stage.Streaming;

/// <summary>
/// A square of the world in a quadtree. From a distance, it is drawn as one coarse cell; from nearby, as its four quarters. The smallest
/// squares are tiles with full detail.
/// </summary>
public sealed class HLodNode
{
    /// <summary>Height in metres at which debug lines are drawn, above all roofs.</summary>
    const float GizmosY = 200;

    /// <summary>
    /// Distance of the camera in metres within which a square is divided. It consists of half the width of four tiles, 60 m that are shown
    /// in full detail, the overhang of buildings, and the movement of the camera between two checks.
    /// </summary>
    const float CameraReach = 64 + 60 + 24 + 20;

    public readonly int layer;
    public readonly int index;

    /// <summary>Lower left, lower right, upper left and upper right quarter, or null for a tile.</summary>
    public readonly HLodNode[]? childs;

    public readonly (int X, int Z) centerPosition;
    public readonly int width;

    /// <summary>Whether the node is drawn as one cell and everything below it is hidden.</summary>
    public bool hlodActive;

    /// <summary>Whether this is the most detailed node that is drawn at its place.</summary>
    public bool contentActive;

    /// <summary>
    /// Creates a node and its children. All nodes above tiles are added to <paramref name="hlodNodes"/>, and the parents of all tiles to
    /// <paramref name="allLodParentNodes"/>.
    /// </summary>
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

    /// <summary>
    /// Determines the cells to draw if there are no detailed tiles. All layers down to the last one are then drawn as cells.
    /// </summary>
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

    /// <summary>
    /// Returns whether the node must be divided, because the position or the camera is near. The camera's direction doesn't matter, because
    /// it can turn at any time.
    /// </summary>
    public bool IsHLodShouldBeDesActive(Vector2 worldCenterPosition)
    {
        var camera = StreamingSceneManager.WorldCameraCenterPosition;
        return IsWithin(width, worldCenterPosition) || IsWithin(MathF.Max(width, CameraReach), new Vector2(camera.X, camera.Z));
    }

    /// <summary>Returns whether all needed tiles of the area are loaded.</summary>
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

    /// <summary>Finds the parent of a node. <paramref name="parentId"/> stays unchanged if there is none.</summary>
    public void GetParentIdFromId(int id, ref int parentId)
    {
        foreach (var child in childs ?? [])
            if (child.index == id)
                parentId = index;
            else
                child.GetParentIdFromId(id, ref parentId);
    }

    /// <summary>Draws the visible squares for debugging. More detailed ones are redder.</summary>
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
