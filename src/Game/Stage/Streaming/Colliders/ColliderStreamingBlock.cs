/*
 * Loads the collider list of one tile and registers its colliders with ColliderRender while the
 * tile is wanted. Show only records the wish and informs DotsCollliderRender. Update does the work
 * and has to be called repeatedly: it requests the file, registers the colliders once the file is
 * there, and releases both when the tile is no longer wanted. Blocks are reused, so Get must be
 * followed by Initialize, and Free hands back a block that holds nothing.
 */
using Engine.Assets;

namespace Veyra.Stage.Streaming;

/// <summary>The colliders of one tile.</summary>
public sealed class ColliderStreamingBlock
{
    static readonly Stack<ColliderStreamingBlock> freeBlocks = new();

    WrapData<DataAsset>? instanceAsset;
    bool isNeedShow, isShown;

    ColliderStreamingBlock() { }

    public int Index { get; private set; }

    /// <summary>Whether all colliders of the tile are registered. A tile without a file has none and is always ready.</summary>
    public bool IsReady => !isNeedShow || isShown || instanceAsset is { IsDone: true, IsNull: true };

    public static ColliderStreamingBlock Get() => freeBlocks.TryPop(out var free) ? free : new ColliderStreamingBlock();

    public static void Free(ColliderStreamingBlock? block)
    {
        if (block == null)
            return;
        // Show(false) only ends the registration with DotsCollliderRender. Clear is needed as
        // well, because no further Update may come to release the colliders and the file.
        block.Show(false);
        block.Clear();
        freeBlocks.Push(block);
    }

    public void Initialize(int id)
    {
        Index = id;
        isNeedShow = false;
    }

    public void Show(bool val)
    {
        if (val == isNeedShow)
            return;
        isNeedShow = val;
        if (val)
            DotsCollliderRender.Register(this);
        else
            DotsCollliderRender.UnRegister(this);
    }

    public void Update()
    {
        if (!isNeedShow)
        {
            Clear();
            return;
        }
        if (instanceAsset == null)
        {
            instanceAsset = StreamingSource.GetScriptObject(StreamingSceneManager.TilePath(Index), 0);
            instanceAsset.AddRef();
        }
        // The asset is null while it loads and also if the tile has no file. Either way nothing is
        // registered, and the next Update checks again.
        if (!instanceAsset.IsNull)
            ToShow();
    }

    public void ToShow()
    {
        if (isShown)
            return;
        isShown = true;
        foreach (var collider in instanceAsset!.GetValue<LodInstance>()!.colliders)
            ColliderRender.Register(collider);
    }

    public void ToHide()
    {
        if (!isShown)
            return;
        isShown = false;
        foreach (var collider in instanceAsset!.GetValue<LodInstance>()!.colliders)
            ColliderRender.UnRegister(collider);
    }

    /// <summary>Removes the colliders, even if the tile's file is still loading.</summary>
    public void Clear()
    {
        // Must run before the reference is released, because ToHide reads the list of colliders
        // from the asset.
        ToHide();
        instanceAsset?.RemoveRef();
        instanceAsset = null;
    }

    public bool IsHidden() => instanceAsset == null;
}
