namespace Veyra.Play.Tips;

/// Only the panel `PopUps` has a place for the picture.
public sealed class PopupInfoPicture(string? title = null, string? iconPath = null, PopupInfoPicture.IconType iconType = default,
    string? content = null, Action? okCallback = null) : PopupInfoBase
{
    public enum IconType { Sprite, Vector }

    public string? title = title, iconPath = iconPath, content = content;
    public IconType iconType = iconType;
    public Action? okCallback = okCallback;

    public override PopupType PopupType => PopupType.Picture;
}
