/*
 * Registers the shadows of one tile with ShadowRender while the tile is wanted. Show only stores
 * the wish; Update must be called repeatedly to load the tile's asset, register its shadows once
 * it is there, or release everything. The block holds one reference to the asset from the first
 * request until Clear.
 */
using Engine.Assets;

namespace Veyra.Stage.Streaming;

/// <summary>The objects of a tile that cast shadows.</summary>
public sealed class ShadowStreamingBlock(int id)
{
    WrapData<DataAsset>? instanceAsset;
    bool isNeedShow, isShown;

    public void Show(bool val) => isNeedShow = val;

    /// <summary>
    /// Stays false after Show(false) until Update has released the asset.
    /// </summary>
    public bool IsHidden() => !isNeedShow && instanceAsset == null;

    public void Update()
    {
        if (!isNeedShow)
            Clear();
        if (!isNeedShow || isShown)
            return;
        if (instanceAsset == null)
        {
            instanceAsset = StreamingSource.GetScriptObject(StreamingSceneManager.TilePath(id), 0);
            instanceAsset.AddRef();
        }
        if (!instanceAsset.IsNull)
            ToShow();
    }

    public void ToShow()
    {
        isShown = true;
        var tile = instanceAsset!.GetValue<LodInstance>()!;
        // A tile without shadow records gets them from its colliders. They are stored in the
        // shared asset, so showing it again reuses them.
        if (tile.shadows.Count == 0)
            foreach (var collider in tile.colliders)
                tile.shadows.Add(ShadowOf(collider));
        foreach (var shadow in tile.shadows)
            ShadowRender.Register(shadow);
    }

    public void ToHide()
    {
        if (!isShown)
            return;
        isShown = false;
        foreach (var shadow in instanceAsset!.GetValue<LodInstance>()!.shadows)
            ShadowRender.UnRegister(shadow);
    }

    /// <summary>Removes the shadows, even if the tile's file is still loading.</summary>
    public void Clear()
    {
        // ToHide reads the shadow list from the asset, so it must run before the reference is
        // dropped.
        ToHide();
        instanceAsset?.RemoveRef();
        instanceAsset = null;
    }

    /// <summary>
    /// Boxes and capsules both become CubeRender; spheres become SphereRender, which
    /// ShadowRender.Register ignores.
    /// </summary>
    static ShadowInstance ShadowOf(ColliderInstance collider) => new()
    {
        instanceId = collider.instanceId, matrix = collider.matrix, layer = collider.layer, tag = collider.tag, center = collider.center,
        size = collider.size,
        radius = collider.radius, height = collider.height, direction = collider.direction, maxRadiusSqr = collider.maxRadiusSqr,
        meshGUID = collider.meshGUID,
        type = collider.type switch { ColliderType.SphereCollider => ShadowType.SphereRender, ColliderType.MeshCollider =>
            ShadowType.MeshRender, _ => ShadowType.CubeRender },
    };
}
