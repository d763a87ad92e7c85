namespace RUI;

/// <summary>Base class of panels and groups. Its assets and event listeners are released when it closes.</summary>
public abstract class UIBase : RElement
{
    readonly Dictionary<string, object?> loadResMap = [];
    readonly HashSet<string> loadingResMap = [];
    readonly List<GroupBase> groups = [];

    public UIEvent UIEvent { get; private set; } = new();

    public UIData? BindData { get; set; }

    public T? GetData<T>() where T : UIData => BindData as T;

    public void OnInit()
    {
        UIEvent = new UIEvent();
        InitEx();
        BindUIEvents();
    }

    public virtual void OnShow()
    {
        foreach (var group in groups.ToArray())
            if (group.Alive() is { Object.IsActive: true })
                group.OnShow();
        Object.IsActive = true;
        OnShowEx();
    }

    public void OnHide()
    {
        Object.IsActive = false;
        OnHideEx();
    }

    public void OnResume()
    {
        Object.IsActive = true;
        OnResumeEx();
    }

    public virtual void OnClose(bool closeSelf)
    {
        foreach (var group in groups.ToArray())
            group.Alive()?.OnClose(false);
        groups.Clear();
        OnCloseEx();
        UIEvent.RemoveAllListener();
        foreach (var path in loadResMap.Keys)
            ResourceManager.Inst.UnLoadAsync(path);
        loadResMap.Clear();
        Object.Destroy();
    }

    /// <summary>
    /// Loads an asset and passes it to the callback. The callback isn't called if the same asset is already being loaded.
    /// </summary>
    public void LoadResource<T>(string path, Action<T?>? callBack) where T : class
    {
        if (path == "" || loadingResMap.Contains(path))
            return;
        if (loadResMap.GetValueOrDefault(path) is { } known)
        {
            callBack?.Invoke(known as T);
            return;
        }
        loadingResMap.Add(path);
        ResourceManager.Inst.LoadAsync<T>(path, loaded =>
        {
            loadingResMap.Remove(path);
            // The panel may have closed in the meantime.
            if (this.Alive() == null)
            {
                ResourceManager.Inst.UnLoadAsync(path);
                return;
            }
            loadResMap[path] = loaded;
            callBack?.Invoke(loaded);
        });
    }

    internal void Add(GroupBase group) => groups.Add(group);

    internal void Remove(GroupBase group) => groups.Remove(group);

    /// <summary>Updates the visible groups, which have no update of their own.</summary>
    protected void UpdateGroups()
    {
        foreach (var group in groups)
            if (group.Alive() is { Object.IsActiveInTree: true } shown)
            {
                shown.UpdateGroups();
                shown.OnUpdateEx();
            }
    }

    protected virtual void BindUIEvents() { }

    protected virtual void InitEx() { }

    protected virtual void OnShowEx() { }

    protected virtual void OnUpdateEx() { }

    protected virtual void OnHideEx() { }

    protected virtual void OnResumeEx() { }

    protected virtual void OnCloseEx() { }
}
