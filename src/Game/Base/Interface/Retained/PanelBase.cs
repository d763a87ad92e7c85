namespace RUI;

/// <summary>Base class of panels. While a full-screen panel is shown, those below it are hidden.</summary>
public abstract class PanelBase : UIBase
{
    public PanelEnum PanelEnum { get; internal set; }

    public int SortOrder { get; internal set; }

    public bool FullScreen { get; set; }

    public PanelLayer Layer { get; set; } = PanelLayer.SystemLayer;

    public override void OnShow()
    {
        PanelManager.Inst.UIDepthMgr.SetUIDepth(this);
        base.OnShow();
    }

    protected override void Update()
    {
        UpdateGroups();
        OnUpdateEx();
    }
}
