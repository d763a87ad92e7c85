namespace RUI;

/// A screen. One that fills all hides those below it while it is shown.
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
