using Engine.Assets;

namespace Veyra.Stage.Streaming;

/// <summary>
/// Draws the coarse cells of distant areas. A cell that is no longer needed stays visible until its replacement is loaded, which may be
/// other cells or tiles.
/// </summary>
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

    /// <summary>
    /// Returns whether other content may be removed because this cell is visible. If the cell isn't needed itself, all needed cells must be
    /// loaded.
    /// </summary>
    public bool IsLoaded(int index) => showingList.Contains(index) ? IsThere(index) : IsLoaded();

    /// <summary>Returns whether all needed cells are loaded.</summary>
    public bool IsLoaded()
    {
        foreach (var id in showingList)
            if (!IsThere(id))
                return false;
        return true;
    }

    /// <summary>Returns whether all needed cells are loaded and all replaced ones are gone.</summary>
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
