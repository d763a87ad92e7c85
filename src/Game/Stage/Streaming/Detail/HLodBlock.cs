/*
 * Draws a coarse cell by registering its meshes, and hides its renderers while it is out of view.
 * Get registers the meshes at once, IsLoaded asks whether they are ready, and RegisterCullingData
 * joins their bounds and collects their renderers. It does so once per use, so renderers that
 * appear later aren't hidden. Free undoes all this and puts the block back into the pool.
 */
using Engine.Drawing;

namespace Veyra.Stage.Streaming;

/// <summary>A coarse cell that is being drawn.</summary>
sealed class HLodBlock
{
    const uint Priority = 104;

    static readonly Stack<HLodBlock> freePool = new();

    readonly CullingData cullingData = new();
    readonly List<MeshRenderer> meshRenderersCache = [];
    HLodInstanceData? data;
    bool isLoaded, cullingDataInit;

    /// <summary>
    /// The handler is bound once and stays valid when the block is reused.
    /// </summary>
    HLodBlock() => cullingData.visibleHandler = cullingData.occlusionHandler = OnVisible;

    internal static HLodBlock Get(HLodInstanceData data)
    {
        var block = freePool.TryPop(out var free) ? free : new HLodBlock();
        block.data = data;
        foreach (var instance in data.instances)
            EntityRender.Register(instance, Priority, out _, out _);
        return block;
    }

    internal static void Free(HLodBlock block)
    {
        foreach (var instance in block.data!.instances)
            EntityRender.UnRegister(instance);
        // A cell can be freed before it was ever registered for culling.
        if (block.cullingDataInit)
            DetailFrustumCulling.UnRegister(block.cullingData);
        // Otherwise the next cell would also switch the renderers of this one.
        block.meshRenderersCache.Clear();
        block.data = null;
        block.isLoaded = false;
        block.cullingDataInit = false;
        freePool.Push(block);
    }

    internal bool IsLoaded()
    {
        if (isLoaded)
            return true;
        foreach (var instance in data!.instances)
            if (!EntityRender.IsLoaded(instance))
                return false;
        // The result is kept until the block is freed. A cell without meshes counts as loaded.
        return isLoaded = true;
    }

    /// <summary>
    /// Registers the cell for culling. Parts that are drawn in batches have no bounds of their own and are always visible.
    /// </summary>
    internal void RegisterCullingData()
    {
        if (cullingDataInit)
            return;
        cullingDataInit = true;
        // Starts anew, because a reused block still has the box of its previous cell.
        cullingData.bounds = Bounds.Empty;
        foreach (var instance in data!.instances)
        {
            if (EntityRender.GetBounds(instance, out var bounds))
                cullingData.bounds = cullingData.bounds.With(bounds);
            EntityRender.GetMeshRenderers(instance, meshRenderersCache);
        }
        // The culler copies the box when it is registered, so this must come after the loop.
        DetailFrustumCulling.Register(cullingData);
    }

    void OnVisible(bool isVisible)
    {
        foreach (var renderer in meshRenderersCache)
            renderer.IsOutOfSight = !isVisible;
    }
}
