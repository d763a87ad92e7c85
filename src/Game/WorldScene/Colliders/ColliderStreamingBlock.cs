/*
 * Loads the asset of one tile and keeps its colliders registered with ColliderRender while the
 * tile is wanted. A block is taken with Get, bound by Initailize, switched by Show and driven by
 * repeated calls of Update, since the asset may arrive later. It holds one reference on the asset
 * from the first wanted Update until Clear.
 */
using Engine;
using Engine.Assets;

namespace Veyra.WorldScene;

/// The colliders of a tile around the player.
[StandIn("the colliders that the city simulation has of each tile")]
public sealed class ColliderStreamingBlock
{
    static readonly Stack<ColliderStreamingBlock> _freeBlocks = new();

    WrapData<DataAsset>? _instanceAsset;
    bool _isNeedShow, _isShown;

    ColliderStreamingBlock() { }

    public int Index { get; private set; }

    /// Whether all that the tile has is known to the physics. A tile without a file has nothing.
    public bool IsReady => !_isNeedShow || _isShown || _instanceAsset is { IsDone: true, IsNull: true };

    public static ColliderStreamingBlock Get() => _freeBlocks.TryPop(out var free) ? free : new ColliderStreamingBlock();

    public static void Free(ColliderStreamingBlock? block)
    {
        if (block == null)
            return;
        block.Clear();
        _freeBlocks.Push(block);
    }

    /// <summary>
    /// Free has already cleared a reused block, so just the tile and the wish are set.
    /// </summary>
    public void Initailize(int id) => (Index, _isNeedShow) = (id, false);

    /// <summary>
    /// Notes the wish; the next Update acts on it.
    /// </summary>
    public void Show(bool val) => _isNeedShow = val;

    public void Update()
    {
        if (!_isNeedShow)
        {
            Clear();
            return;
        }
        if (_instanceAsset == null)
        {
            _instanceAsset = StreamingSource.GetScriptObject(StreamingSceneManager.TilePath(Index), 0);
            _instanceAsset.AddRef();
        }
        // While there is nothing to read, the next Update looks again.
        if (!_instanceAsset.IsNull)
            ToShow();
    }

    public void ToShow()
    {
        if (_isShown)
            return;
        _isShown = true;
        foreach (var collider in _instanceAsset!.GetValue<LodInstance>()!.colliders)
            ColliderRender.Register(collider);
    }

    public void ToHide()
    {
        if (!_isShown)
            return;
        _isShown = false;
        foreach (var collider in _instanceAsset!.GetValue<LodInstance>()!.colliders)
            ColliderRender.UnRegister(collider);
    }

    /// Also while its file is still on the way.
    public void Clear()
    {
        // Must come before the reference is dropped, because ToHide reads the colliders from the
        // asset.
        ToHide();
        _instanceAsset?.RemoveRef();
        _instanceAsset = null;
    }

    public bool IsHidden() => _instanceAsset == null;
}
