/*
 * Keeps the opened panels, loads new ones from their templates and hides or resumes what lies
 * below a full-screen panel. OpenPanel either shows a known hidden panel again through Show, or
 * requests its template, after which Begin sets the new panel up and also ends in Show. ClosePanel
 * takes the panel out of the stack and the depth manager before it destroys the panel and releases
 * the template. The stack holds the opening order, while Below goes by the SortOrder that
 * UIDepthMgr assigns during OnShow.
 */
using Engine.Interface;

namespace RUI;

/// <summary>Opens panels from their templates and stores them in the order in which they were opened.</summary>
public sealed class PanelManager
{
    const int Order = 900;

    readonly List<PanelBase> panelStack = [];
    /// <summary>
    /// Panels whose template is still loading. They aren't in panelStack yet, so only this set can
    /// reject a second request in the meantime.
    /// </summary>
    readonly HashSet<PanelEnum> openingPanels = [];
    readonly Dictionary<PanelLayer, Element> uiLayerRoots = [];

    PanelManager()
    {
        var canvas = new Root { Order = Order };
        canvas.AddSheet(Layouts.Sheet("UI/Common.css"));
        foreach (var layer in Enum.GetValues<PanelLayer>())
        {
            // Each root covers the whole canvas, so it must ignore the mouse, or an empty upper
            // layer would catch the input for those below.
            var root = uiLayerRoots[layer] = new Element { Name = $"{layer}", Picking = Picking.Ignore };
            root.Style.Position = Position.Absolute;
            root.Style.Width = root.Style.Height = Length.Percent(100);
            canvas.Add(root);
        }
        Roots.Show(canvas);
    }

    public static PanelManager Inst => field ??= new PanelManager();

    public UIDepthMgr UIDepthMgr { get; } = new();

    public static string GetRuntimePanelPath(PanelEnum panelEnum) => $"RUI/prefab/panel/{panelEnum}/{panelEnum}.prefab";

    public Element LayerOf(PanelLayer layer) => uiLayerRoots[layer];

    /// <summary>Opens a panel. A hidden panel is shown again above the others.</summary>
    public void OpenPanel(PanelEnum panelEnum, UIData? data, Action<PanelBase>? callBack)
    {
        if (GetPanel(panelEnum) is { } known)
        {
            if (known.Object.IsActive)
            {
                MLog.Error?.Log(LogModule.UI + $"{panelEnum} has been opened");
                return;
            }
            // Show adds the panel again, so without this it would be in the stack twice.
            panelStack.Remove(known);
            Show(known, data, callBack);
        }
        else if (openingPanels.Add(panelEnum))
            ResourceManager.Inst.LoadAsync<SceneObject>(GetRuntimePanelPath(panelEnum), made => Begin(panelEnum, made, data, callBack));
        else
            MLog.Error?.Log(LogModule.UI + $"{panelEnum} is loading");
    }

    public void HidePanel(PanelEnum panelEnum)
    {
        if (GetPanel(panelEnum) is { Object.IsActive: true } panel)
            panel.OnHide();
        else
            MLog.Error?.Log(LogModule.UI + $"no panel named {panelEnum} to hide");
    }

    public void ResumePanel(PanelBase panel) => panel.OnResume();

    public void ClosePanel(PanelEnum panelEnum)
    {
        if (GetPanel(panelEnum) is not { } panel)
            return;
        panelStack.Remove(panel);
        UIDepthMgr.RemoveUIDepth(panel);
        // The closed panel keeps its SortOrder, while the next one in its layer drops to that same
        // value. The strict comparison in Below therefore still leaves out the panels above.
        if (panel.FullScreen)
            foreach (var lower in Below(panel))
                lower.OnResume();
        panel.OnClose(true);
        ResourceManager.Inst.UnLoadAsync(GetRuntimePanelPath(panelEnum));
    }

    public PanelBase? GetPanel(PanelEnum panelEnum) => panelStack.Find(panel => panel.PanelEnum == panelEnum);

    public PanelBase? GetActivePanel(PanelEnum panelEnum) => GetPanel(panelEnum) is { Object.IsActive: true } panel ? panel : null;

    /// <summary>Initialises a new panel. If its template is missing or has no panel, the created objects are removed again.</summary>
    void Begin(PanelEnum panelEnum, SceneObject? made, UIData? data, Action<PanelBase>? callBack)
    {
        // Cleared before the check, so that the panel can be requested again after a failed load.
        openingPanels.Remove(panelEnum);
        if (made?.Get<PanelBase>() is not { } panel)
        {
            made?.Destroy();
            ResourceManager.Inst.UnLoadAsync(GetRuntimePanelPath(panelEnum));
            MLog.Error?.Log(LogModule.UI + $"{panelEnum} has no template with a panel");
            return;
        }
        made.Name = $"{panelEnum}";
        panel.PanelEnum = panelEnum;
        panel.Element.Parent?.TryRemove(panel.Element);
        // Layer is read before OnInit, so a value assigned in InitEx comes too late to choose the
        // root.
        uiLayerRoots[panel.Layer].Add(panel.Element);
        panel.OnInit();
        Show(panel, data, callBack);
    }

    void Show(PanelBase panel, UIData? data, Action<PanelBase>? callBack)
    {
        // Set before OnShow, so that OnShowEx can already read it with GetData.
        panel.BindData = data;
        panelStack.Add(panel);
        panel.OnShow();
        callBack?.Invoke(panel);
        // Below needs the SortOrder from OnShow. FullScreen is read last, so OnShowEx and the
        // callback can still change it.
        if (panel.FullScreen)
            foreach (var lower in Below(panel))
                if (lower.Object.IsActive)
                    lower.OnHide();
    }

    /// <summary>
    /// Returns a copy, so the hooks called in the callers' loops can open or close panels without
    /// invalidating the enumeration.
    /// </summary>
    PanelBase[] Below(PanelBase panel) => [.. panelStack.Where(other => other != panel && other.SortOrder < panel.SortOrder)];
}
