namespace RUI;

/// A block that several panels can have.
public abstract class GroupBase : UIBase
{
    public UIBase? Parent { get; private set; }

    /// In which it lies, however deep.
    public PanelBase? Panel { get; private set; }

    public void Init(UIBase parent)
    {
        Parent = parent;
        var above = parent;
        while (above is GroupBase { Parent: { } next })
            above = next;
        Panel = above as PanelBase;
    }

    public override void OnClose(bool closeSelf)
    {
        if (closeSelf)
            Parent?.Remove(this);
        Parent = Panel = null;
        base.OnClose(closeSelf);
    }
}
