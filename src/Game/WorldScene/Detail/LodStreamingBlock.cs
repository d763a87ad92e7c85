/*
 * Loads the asset of one fine tile when it is wanted and visible, makes a CustomLodGroup for each
 * thing and registers the lights. Show notes the wish and Update acts on it; a change of
 * visibility calls Update too. An unwanted tile waits for its coarse cell, while one that is
 * merely out of view goes at once. The asset is referenced from Request to ToHide, and groups and
 * lights live within that span.
 */
using Engine.Assets;
using Engine.Drawing;

namespace Veyra.WorldScene;

/// All that stands in a tile near the camera, each thing in the level of detail that its distance wants. A tile that is no
/// longer wanted stays until the coarse cell that takes its place is there.
public sealed class LodStreamingBlock
{
    readonly List<CustomLodGroup> _lodGroups = [];
    readonly CullingData? _cullingData;
    WrapData<DataAsset>? _instanceAsset;
    /// <summary>
    /// _isNeedShow is the wish, _isShown says that groups and lights exist, and _isCurShow that the
    /// present wish is met. A tile waiting for its coarse cell has just _isShown set.
    /// </summary>
    bool _isNeedShow, _isCurShow, _isShown;
    bool _isVisible = true;
    int _groupUpdateIndex;

    public LodStreamingBlock(int id)
    {
        Index = id;
        // Without block culling the tile has no box and counts as visible throughout.
        if (!BlockFrustumCulling.IsOpen)
            return;
        // Nothing is loaded until culling has reported the tile as seen.
        _isVisible = false;
        float width = StreamingSceneManager.minLayerWidth;
        var (column, row) = WorldTiles.PlaceOf(id);
        var left = StreamingSceneManager.HlodLeftPosition;
        // Column 3 with a width of 100 has its center 250 right of the left edge, as it spans 200
        // to 300.
        var center = new Vector3(left.X + (column - 0.5f) * width, StreamingSceneManager.WorldRendererCenterPosition.Y + width / 2, left.Z + (row - 0.5f) * width);
        _cullingData = new CullingData { bounds = Bounds.Around(center, new Vector3(StreamingSceneManager.lodBlockScale * width)), visibleHandler = OnVisibleChanged };
    }

    public int Index { get; }

    public void Show(bool val)
    {
        if (val == _isNeedShow)
            return;
        _isNeedShow = val;
        if (_cullingData == null)
            return;
        if (val)
            BlockFrustumCulling.Register(_cullingData);
        else
            BlockFrustumCulling.UnRegister(_cullingData);
    }

    public void Update()
    {
        // If the tile is wanted again while still shown, Request runs once more, but finds the
        // asset and builds nothing twice.
        if (!_isNeedShow)
            _isCurShow = false;
        else if (_isVisible && !_isCurShow)
            Request();

        // Spreads the work over calls. With 10 groups and a limit of 4, the calls update 0 to 3,
        // then 4 to 7, then 8, 9, 0 and 1.
        for (var count = Math.Min(StreamingSceneManager.maxGroupUpdateCount, _lodGroups.Count); count > 0; count--)
        {
            // Taken before the access, since the list may have become shorter since the last call.
            _groupUpdateIndex %= _lodGroups.Count;
            _lodGroups[_groupUpdateIndex++].Update();
        }

        if (_isNeedShow && !_isVisible && _isCurShow)
        {
            ToHide();
            // Makes Update request the tile again when it comes back into view.
            _isCurShow = false;
        }
        else if (!_isNeedShow && _instanceAsset != null && (_instanceAsset.IsNull || StreamingSceneManager.IsHlodStreamingBlockLoadedFromLodId(Index)))
            ToHide();
    }

    public bool IsHidden() => !_isNeedShow && _instanceAsset == null;

    /// A tile without a file, or with nothing in it, has all it can have.
    public bool IsLoaded()
    {
        // A tile that is unwanted or out of view keeps nobody waiting.
        if (!_isNeedShow || !_isVisible)
            return true;
        if (!_isShown)
            return _instanceAsset is { IsDone: true, IsNull: true };
        foreach (var group in _lodGroups)
            if (!group.IsLoaded())
                return false;
        return true;
    }

    public void ToShow()
    {
        if (_isShown || _instanceAsset?.GetValue<LodInstance>() is not { } tile)
            return;
        _isShown = true;
        foreach (var instance in tile.instances)
            _lodGroups.Add(CustomLodGroup.GetLodGroup(instance));
        foreach (var light in tile.lights)
            LightRender.Register(light);
    }

    public void ToHide()
    {
        if (_isShown)
        {
            _isShown = false;
            foreach (var group in _lodGroups)
                CustomLodGroup.ReleaseLodGroup(group);
            _lodGroups.Clear();
            foreach (var light in _instanceAsset!.GetValue<LodInstance>()!.lights)
                LightRender.UnRegister(light);
        }
        // Also reached when the tile was never shown, so that a file still on its way is let go.
        _instanceAsset?.RemoveRef();
        _instanceAsset = null;
    }

    public void Clear()
    {
        ToHide();
        if (_cullingData == null)
            return;
        BlockFrustumCulling.UnRegister(_cullingData);
        // Otherwise a tile that is still wanted would be loaded again by the next Update.
        _isVisible = false;
    }

    void Request()
    {
        if (_instanceAsset == null)
        {
            _instanceAsset = StreamingSource.GetScriptObject(StreamingSceneManager.TilePath(Index), 0);
            _instanceAsset.AddRef();
        }
        // Still loading or without a file: _isCurShow stays false, so the next Update asks again.
        if (_instanceAsset.IsNull)
            return;
        ToShow();
        _isCurShow = true;
    }

    void OnVisibleChanged(bool val)
    {
        if (val == _isVisible)
            return;
        _isVisible = val;
        // Runs inside the culling pass, so Update must not change what is registered with
        // BlockFrustumCulling.
        Update();
    }
}
