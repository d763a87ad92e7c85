/*
 * Keeps one tile's detailed objects and lights in step with two conditions: whether the tile is
 * needed, set by Show, and whether it is in view, reported by the culling callback. Show only
 * records the need and registers the culling bounds; Update then requests the asset, builds the
 * groups once it has content, and takes them down again. The block holds one reference to the
 * asset from Request until ToHide, so instanceAsset is null exactly when nothing is requested or
 * drawn.
 */
using Engine.Assets;
using Engine.Drawing;

namespace Veyra.Stage.Streaming;

/// <summary>
/// The objects of a tile near the camera, each with the level of detail for its distance. A tile that is no longer needed stays visible
/// until the coarse cell that replaces it is loaded.
/// </summary>
public sealed class LodStreamingBlock
{
    readonly List<CustomLodGroup> lodGroups = [];
    readonly CullingData? cullingData;
    WrapData<DataAsset>? instanceAsset;
    /// <summary>
    /// isCurShow means the current need has been met, while isShown means groups and lights exist.
    /// They differ while an unneeded tile waits for its replacement.
    /// </summary>
    bool isNeedShow, isCurShow, isShown;
    bool isVisible = true;
    int groupUpdateIndex;

    public LodStreamingBlock(int id)
    {
        Index = id;
        if (!BlockFrustumCulling.IsOpen)
            return;
        // With culling on, nothing is requested until the callback reports the tile visible.
        isVisible = false;
        float width = StreamingSceneManager.minLayerWidth;
        var (column, row) = WorldTiles.PlaceOf(id);
        var left = StreamingSceneManager.HlodLeftPosition;
        // Columns and rows count from 1, so subtracting 0.5 gives the middle: column 3 at width
        // 100 lies 250 from the left edge.
        var center = new Vector3(left.X + (column - 0.5f) * width, StreamingSceneManager.WorldRendererCenterPosition.Y + width / 2, left.Z
            + (row - 0.5f) * width);
        cullingData = new CullingData
            { bounds = Bounds.Around(center, new Vector3(StreamingSceneManager.lodBlockScale * width)), visibleHandler = OnVisibleChanged };
    }

    public int Index { get; }

    public void Show(bool val)
    {
        if (val == isNeedShow)
            return;
        isNeedShow = val;
        if (cullingData == null)
            return;
        if (val)
            BlockFrustumCulling.Register(cullingData);
        else
            BlockFrustumCulling.UnRegister(cullingData);
    }

    public void Update()
    {
        if (!isNeedShow)
            isCurShow = false;
        else if (isVisible && !isCurShow)
            Request();

        // Spreads the work over several calls: with 10 groups and a limit of 4, the calls update
        // groups 0-3, 4-7, then 8, 9, 0 and 1.
        for (var count = Math.Min(StreamingSceneManager.maxGroupUpdateCount, lodGroups.Count); count > 0; count--)
        {
            groupUpdateIndex %= lodGroups.Count;
            lodGroups[groupUpdateIndex++].Update();
        }

        if (isNeedShow && !isVisible && isCurShow)
        {
            ToHide();
            isCurShow = false;
        }
        else if (!isNeedShow && instanceAsset != null
            && (instanceAsset.IsNull || StreamingSceneManager.IsHlodStreamingBlockLoadedFromLodId(Index)))
            ToHide();
    }

    internal void Refresh(int number)
    {
        foreach (var group in lodGroups)
            group.Refresh(number);
    }

    public bool IsHidden() => !isNeedShow && instanceAsset == null;

    /// <summary>Returns whether all needed objects are loaded. An empty tile, or one without a file, is always loaded.</summary>
    public bool IsLoaded()
    {
        // An unseen tile requests nothing, so waiting for it could last until it comes into view.
        if (!isNeedShow || !isVisible)
            return true;
        if (!isShown)
            return instanceAsset is { IsDone: true, IsNull: true };
        foreach (var group in lodGroups)
            if (!group.IsLoaded())
                return false;
        return true;
    }

    /// <summary>Returns whether everything is loaded and no object is drawn in two levels of detail.</summary>
    public bool IsSettled()
    {
        foreach (var group in lodGroups)
            if (!group.IsSettled())
                return false;
        return IsLoaded();
    }

    public void ToShow()
    {
        if (isShown || instanceAsset?.GetValue<LodInstance>() is not { } tile)
            return;
        isShown = true;
        foreach (var instance in tile.instances)
            lodGroups.Add(CustomLodGroup.GetLodGroup(instance));
        foreach (var light in tile.lights)
            LightRender.Register(light);
    }

    public void ToHide()
    {
        if (isShown)
        {
            isShown = false;
            foreach (var group in lodGroups)
                CustomLodGroup.ReleaseLodGroup(group);
            lodGroups.Clear();
            // The lights are read from the asset, so this must precede the release of the
            // reference.
            foreach (var light in instanceAsset!.GetValue<LodInstance>()!.lights)
                LightRender.UnRegister(light);
        }
        instanceAsset?.RemoveRef();
        instanceAsset = null;
    }

    public void Clear()
    {
        ToHide();
        if (cullingData == null)
            return;
        BlockFrustumCulling.UnRegister(cullingData);
        isVisible = false;
    }

    void Request()
    {
        if (instanceAsset == null)
        {
            instanceAsset = StreamingSource.GetScriptObject(StreamingSceneManager.TilePath(Index), 0);
            instanceAsset.AddRef();
        }
        // Without content isCurShow stays false, so the next Update tries again with the same
        // asset.
        if (instanceAsset.IsNull)
            return;
        ToShow();
        isCurShow = true;
    }

    void OnVisibleChanged(bool val)
    {
        if (val == isVisible)
            return;
        isVisible = val;
        // Reacts at once instead of waiting for the next regular Update.
        Update();
    }
}
