namespace RUI;

/// <summary>A group of elements that can be used in several panels.</summary>
public abstract class GroupBase : UIBase
{
    public UIBase? Parent { get; private set; }

    /// <summary>The panel that contains the group, directly or inside of other groups.</summary>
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
