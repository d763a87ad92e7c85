namespace RUI;

/// <summary>Opens and closes panels of the older type, whose templates are trees of scene objects.</summary>
public static class UI
{
    public static void OpenPanel(PanelEnum panelEnum, UIData? data = null, Action<PanelBase>? callBack = null) =>
        PanelManager.Inst.OpenPanel(panelEnum, data, callBack);

    public static void ClosePanel(PanelEnum panelEnum) => PanelManager.Inst.ClosePanel(panelEnum);

    public static void HidePanel(PanelEnum panelEnum) => PanelManager.Inst.HidePanel(panelEnum);

    public static void ResumePanel(PanelBase panel) => PanelManager.Inst.ResumePanel(panel);

    public static PanelBase? GetPanel(PanelEnum panelEnum) => PanelManager.Inst.GetPanel(panelEnum);

    /// <summary>Creates a group from a template and adds it to the parent. Returns null if the template has no such group.</summary>
    public static T? InstanceGroup<T>(UIBase parent, Engine.Template template) where T : GroupBase
    {
        var made = template.Instantiate(parent.Transform);
        var group = made.Get<T>();
        if (group == null)
            made.Destroy();
        InitGroup(parent, group);
        return group;
    }

    /// <summary>Initialises a group and adds it to its parent. It is closed together with the parent.</summary>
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
