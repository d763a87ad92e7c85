namespace Veyra.Play.Tips;

/// What a popup asks or tells. Its callbacks end it with `PopupManager.Hide`; it never closes by itself.
public abstract class PopupInfoBase
{
    public abstract PopupType PopupType { get; }
}
