using Engine.Assets;

namespace Veyra.WorldScene;

/// Draws the coarse cells that stand for what is far away. One that is no longer wanted goes only when its place is
/// filled: no shown cell is still loading, and the tiles below it are there.
public sealed class HLodStreamingBlock
{
    readonly List<int> _showingList = [];
    readonly List<int> _showdList = [];
    readonly List<int> _hideIds = [];
    readonly Dictionary<int, HLodBlock> _hlodInstanceDatas = [];
    WrapData<DataAsset>? _instanceAsset;

    public void Show(int val)
    {
        if (_instanceAsset == null)
        {
            _instanceAsset = StreamingSource.GetScriptObject(StreamingSceneManager.curSceneFilePath + "/hlodInstance.asset", 0);
            _instanceAsset.AddRef();
        }
        _showingList.Add(val);
    }

    public void Hide(int val) => _showingList.Remove(val);

    /// Whether something else may go because this cell is there. For one that isn't wanted others stand, so they must all be there.
    public bool IsLoaded(int index) => _showingList.Contains(index) ? IsThere(index) : IsLoaded();

    /// Whether all wanted cells are there.
    public bool IsLoaded()
    {
        foreach (var id in _showingList)
            if (!IsThere(id))
                return false;
        return true;
    }

    public void Update()
    {
        if (_instanceAsset == null || _instanceAsset.IsNull)
            return;
        foreach (var id in _showingList)
            if (!_showdList.Contains(id))
                ToShow(id);
        foreach (var id in _showdList)
            if (!_showingList.Contains(id))
                _hideIds.Add(id);
        _showdList.Clear();
        _showdList.AddRange(_showingList);

        foreach (var block in _hlodInstanceDatas.Values)
            if (!block.IsLoaded())
                return;
        for (var i = _hideIds.Count - 1; i >= 0; i--)
            if (_showdList.Contains(_hideIds[i]))
                _hideIds.RemoveAt(i);
            else if (IsReplaced(_hideIds[i]))
            {
                ToHide(_hideIds[i]);
                _hideIds.RemoveAt(i);
            }
        foreach (var block in _hlodInstanceDatas.Values)
            block.RegisterCullingData();
    }

    public void Clear()
    {
        foreach (var id in _hlodInstanceDatas.Keys.ToArray())
            ToHide(id);
        _showingList.Clear();
        _showdList.Clear();
        _hideIds.Clear();
        _instanceAsset?.RemoveRef();
        _instanceAsset = null;
    }

    bool IsThere(int id) => _instanceAsset is { IsDone: true } && (_hlodInstanceDatas.TryGetValue(id, out var block) ? block.IsLoaded() : HasNoContent(id));

    bool HasNoContent(int id) => _instanceAsset?.GetValue<HLodInstance>() is not { } cells || !cells.TryGetValue(id, out _);

    static bool IsReplaced(int id) => !StreamingSceneManager.TryGetHlodNode(id, out var node) || node.AreTilesLoaded();

    void ToShow(int id)
    {
        if (!_hlodInstanceDatas.ContainsKey(id) && _instanceAsset!.GetValue<HLodInstance>() is { } cells && cells.TryGetValue(id, out var data))
            _hlodInstanceDatas[id] = HLodBlock.Get(data!);
    }

    void ToHide(int id)
    {
        if (_hlodInstanceDatas.Remove(id, out var block))
            HLodBlock.Free(block);
    }
}
