using Engine.Assets;

namespace Veyra.Stage.Streaming;

/// Draws the coarse cells that stand for what is far away. One that is no longer wanted goes only when its place is
/// filled: no shown cell is still loading, and the tiles below it are there.
public sealed class HLodStreamingBlock
{
    readonly List<int> showingList = [];
    readonly List<int> shownList = [];
    readonly List<int> hideIds = [];
    readonly Dictionary<int, HLodBlock> hlodInstanceDatas = [];
    WrapData<DataAsset>? instanceAsset;

    public void Show(int val)
    {
        if (instanceAsset == null)
        {
            instanceAsset = StreamingSource.GetScriptObject(StreamingSceneManager.curSceneFilePath + "/hlodInstance.asset", 0);
            instanceAsset.AddRef();
        }
        showingList.Add(val);
    }

    public void Hide(int val) => showingList.Remove(val);

    /// Whether something else may go because this cell is there. For one that isn't wanted others stand, so they must all be there.
    public bool IsLoaded(int index) => showingList.Contains(index) ? IsThere(index) : IsLoaded();

    /// Whether all wanted cells are there.
    public bool IsLoaded()
    {
        foreach (var id in showingList)
            if (!IsThere(id))
                return false;
        return true;
    }

    /// And none that others have replaced is left.
    public bool IsSettled() => hideIds.Count == 0 && IsLoaded();

    public void Update()
    {
        if (instanceAsset == null || instanceAsset.IsNull)
            return;
        foreach (var id in showingList)
            if (!shownList.Contains(id))
                ToShow(id);
        foreach (var id in shownList)
            if (!showingList.Contains(id))
                hideIds.Add(id);
        shownList.Clear();
        shownList.AddRange(showingList);

        foreach (var block in hlodInstanceDatas.Values)
            if (!block.IsLoaded())
                return;
        for (var i = hideIds.Count - 1; i >= 0; i--)
            if (shownList.Contains(hideIds[i]))
                hideIds.RemoveAt(i);
            else if (IsReplaced(hideIds[i]))
            {
                ToHide(hideIds[i]);
                hideIds.RemoveAt(i);
            }
        foreach (var block in hlodInstanceDatas.Values)
            block.RegisterCullingData();
    }

    public void Clear()
    {
        foreach (var id in hlodInstanceDatas.Keys.ToArray())
            ToHide(id);
        showingList.Clear();
        shownList.Clear();
        hideIds.Clear();
        instanceAsset?.RemoveRef();
        instanceAsset = null;
    }

    bool IsThere(int id) => instanceAsset is { IsDone: true }
        && (hlodInstanceDatas.TryGetValue(id, out var block) ? block.IsLoaded() : HasNoContent(id));

    bool HasNoContent(int id) => instanceAsset?.GetValue<HLodInstance>() is not { } cells || !cells.TryGetValue(id, out _);

    static bool IsReplaced(int id) => !StreamingSceneManager.TryGetHlodNode(id, out var node) || node.AreTilesLoaded();

    void ToShow(int id)
    {
        if (!hlodInstanceDatas.ContainsKey(id) && instanceAsset!.GetValue<HLodInstance>() is { } cells
            && cells.TryGetValue(id, out var data))
            hlodInstanceDatas[id] = HLodBlock.Get(data!);
    }

    void ToHide(int id)
    {
        if (hlodInstanceDatas.Remove(id, out var block))
            HLodBlock.Free(block);
    }
}
