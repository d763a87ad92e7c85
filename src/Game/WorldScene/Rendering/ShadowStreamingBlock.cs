/*
 * Registers the shadow shapes of one tile with ShadowRender for as long as the tile is wanted.
 * Show only sets a flag; Update acts on it, first taking a reference on the tile's asset and then
 * registering once the asset has loaded. When the tile is no longer wanted, Clear undoes both
 * steps.
 */
using Engine.Assets;

namespace Veyra.WorldScene;

/// What casts shadows in a tile around the player.
public sealed class ShadowStreamingBlock(int id)
{
    WrapData<DataAsset>? _instanceAsset;
    bool _isNeedShow, _isShown;

    public void Show(bool val) => _isNeedShow = val;

    public bool IsHidden() => !_isNeedShow && _instanceAsset == null;

    public void Update()
    {
        if (!_isNeedShow)
            Clear();
        if (!_isNeedShow || _isShown)
            return;
        if (_instanceAsset == null)
        {
            _instanceAsset = StreamingSource.GetScriptObject(StreamingSceneManager.TilePath(id), 0);
            _instanceAsset.AddRef();
        }
        // Stays null for a tile without a file, so such a tile is never shown and only keeps its
        // reference until Clear.
        if (!_instanceAsset.IsNull)
            ToShow();
    }

    public void ToShow()
    {
        _isShown = true;
        var tile = _instanceAsset!.GetValue<LodInstance>()!;
        // The list lives in the shared asset, so it is filled from the colliders once and found
        // ready when the tile is shown again.
        if (tile.shadows.Count == 0)
            foreach (var collider in tile.colliders)
                tile.shadows.Add(ShadowOf(collider));
        foreach (var shadow in tile.shadows)
            ShadowRender.Register(shadow);
    }

    public void ToHide()
    {
        if (!_isShown)
            return;
        _isShown = false;
        foreach (var shadow in _instanceAsset!.GetValue<LodInstance>()!.shadows)
            ShadowRender.UnRegister(shadow);
    }

    /// Also while its file is still on the way.
    public void Clear()
    {
        // Comes first, because ToHide still reads the shadows from the asset.
        ToHide();
        _instanceAsset?.RemoveRef();
        _instanceAsset = null;
    }

    static ShadowInstance ShadowOf(ColliderInstance collider) => new()
    {
        instanceId = collider.instanceId, matrix = collider.matrix, layer = collider.layer, tag = collider.tag, center = collider.center, size = collider.size,
        radius = collider.radius, height = collider.height, direction = collider.direction, maxRadiusSqr = collider.maxRadiusSqr, meshGUID = collider.meshGUID,
        type = collider.type switch { ColliderType.SphereCollider => ShadowType.SphereRender, ColliderType.MeshCollider => ShadowType.MeshRender, _ => ShadowType.CubeRender },
    };
}
