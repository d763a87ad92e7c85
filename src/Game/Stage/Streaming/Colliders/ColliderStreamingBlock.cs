using Engine.Assets;

namespace Veyra.Stage.Streaming;

/// The colliders of a tile around the player.
public sealed class ColliderStreamingBlock
{
    static readonly Stack<ColliderStreamingBlock> freeBlocks = new();

    WrapData<DataAsset>? instanceAsset;
    bool isNeedShow, isShown;

    ColliderStreamingBlock() { }

    public int Index { get; private set; }

    /// Whether all that the tile has is known to the physics. A tile without a file has nothing.
    public bool IsReady => !isNeedShow || isShown || instanceAsset is { IsDone: true, IsNull: true };

    public static ColliderStreamingBlock Get() => freeBlocks.TryPop(out var free) ? free : new ColliderStreamingBlock();

    public static void Free(ColliderStreamingBlock? block)
    {
        if (block == null)
            return;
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

    /// Also while its file is still on the way.
    public void Clear()
    {
        ToHide();
        instanceAsset?.RemoveRef();
        instanceAsset = null;
    }

    public bool IsHidden() => instanceAsset == null;
}
