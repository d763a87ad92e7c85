namespace RUI;

/// A panel or a block of one. Whatever it loads and listens to ends with it.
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

    /// Not told of an address that is on its way already.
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
            // It may have closed meanwhile.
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

    /// Groups have no frames of their own.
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
