/*
 * Keeps all instances of one coarse cell registered with EntityRender while the block is in use,
 * and hides their renderers when the cell is out of view. Get registers them; when IsLoaded says
 * yes, the owner calls RegisterCullingData; Free takes both back and returns the block to the
 * pool.
 */
using Engine.Drawing;

namespace Veyra.WorldScene;

/// A coarse cell that is drawn.
sealed class HLodBlock
{
    const uint Priority = 104;

    static readonly Stack<HLodBlock> _freePool = new();

    readonly CullingData _cullingData = new();
    readonly List<MeshRenderer> _meshRenderersCache = [];
    HLodInstanceData? _data;
    bool _isLoaded, _cullingDataInit;

    HLodBlock() => _cullingData.visibleHandler = _cullingData.occlusionHandler = OnVisible;

    internal static HLodBlock Get(HLodInstanceData data)
    {
        var block = _freePool.TryPop(out var free) ? free : new HLodBlock();
        block._data = data;
        foreach (var instance in data.instances)
            EntityRender.Register(instance, Priority, out _, out _);
        return block;
    }

    internal static void Free(HLodBlock block)
    {
        foreach (var instance in block._data!.instances)
            EntityRender.UnRegister(instance);
        if (block._cullingDataInit)
            DetailFrustumCulling.UnRegister(block._cullingData);
        // A reused block would otherwise switch renderers of its former cell.
        block._meshRenderersCache.Clear();
        (block._data, block._isLoaded, block._cullingDataInit) = (null, false, false);
        _freePool.Push(block);
    }

    internal bool IsLoaded()
    {
        if (_isLoaded)
            return true;
        // A no is asked again at the next call; a yes is kept until Free.
        foreach (var instance in _data!.instances)
            if (!EntityRender.IsLoaded(instance))
                return false;
        return _isLoaded = true;
    }

    /// What is drawn together with others has no box of its own and is seen always.
    internal void RegisterCullingData()
    {
        // The owner calls this in each update once its cells are loaded. Box and renderers are
        // gathered the first time only, so the instances must be loaded by then.
        if (_cullingDataInit)
            return;
        _cullingDataInit = true;
        // A reused block still carries the box of its former cell.
        _cullingData.bounds = Bounds.Empty;
        foreach (var instance in _data!.instances)
        {
            if (EntityRender.GetBounds(instance, out var bounds))
                _cullingData.bounds = _cullingData.bounds.With(bounds);
            EntityRender.GetMeshRenderers(instance, _meshRenderersCache);
        }
        DetailFrustumCulling.Register(_cullingData);
    }

    void OnVisible(bool isVisible)
    {
        foreach (var renderer in _meshRenderersCache)
            renderer.IsOutOfSight = !isVisible;
    }
}
