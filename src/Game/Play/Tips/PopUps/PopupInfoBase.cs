namespace Veyra.Play.Tips;

/// <summary>Content of a popup. It stays open until one of its callbacks calls PopupManager.Hide.</summary>
public abstract class PopupInfoBase
{
    public abstract PopupType PopupType { get; }
}
