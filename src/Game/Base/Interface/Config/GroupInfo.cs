namespace Veyra.Base.Interface;

/// <summary>A group of panels in the tree of groups.</summary>
public struct GroupInfo(UIGroup groupId, UIGroup parent, MuiLevelType level)
{
    public UIGroup groupId = groupId;
    public string name = groupId.ToString();
    public UIGroup parentGroupId = parent;
    public MuiLevelType level = level;
}
