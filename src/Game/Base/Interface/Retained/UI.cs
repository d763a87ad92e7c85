namespace RUI;

/// Opens and closes panels of the older kind, whose templates are trees of objects.
public static class UI
{
    public static void OpenPanel(PanelEnum panelEnum, UIData? data = null, Action<PanelBase>? callBack = null) =>
        PanelManager.Inst.OpenPanel(panelEnum, data, callBack);

    public static void ClosePanel(PanelEnum panelEnum) => PanelManager.Inst.ClosePanel(panelEnum);

    public static void HidePanel(PanelEnum panelEnum) => PanelManager.Inst.HidePanel(panelEnum);

    public static void ResumePanel(PanelBase panel) => PanelManager.Inst.ResumePanel(panel);

    public static PanelBase? GetPanel(PanelEnum panelEnum) => PanelManager.Inst.GetPanel(panelEnum);

    /// <summary>A new group of this template within the parent. Null when the template has no such group.</summary>
    public static T? InstanceGroup<T>(UIBase parent, Engine.Template template) where T : GroupBase
    {
        var made = template.Instantiate(parent.Transform);
        var group = made.Get<T>();
        if (group == null)
            made.Destroy();
        InitGroup(parent, group);
        return group;
    }

    /// It lives with its parent from now on.
    public static void InitGroup<T>(UIBase parent, T? group) where T : GroupBase
    {
        if (group == null)
            return;
        group.Init(parent);
        group.OnInit();
        group.OnShow();
        parent.Add(group);
    }
}
