namespace Veyra.Play.Tips;

/// <summary>A message with a picture. Only <see cref="PopUpsPanel"/> shows the picture.</summary>
public sealed class PopupInfoPicture(string? title = null, string? iconPath = null, PopupInfoPicture.IconType iconType = default,
    string? content = null, Action? okCallback = null) : PopupInfoBase
{
    public enum IconType { Sprite, Vector }

    public string? title = title, iconPath = iconPath, content = content;
    public IconType iconType = iconType;
    public Action? okCallback = okCallback;

    public override PopupType PopupType => PopupType.Picture;
}
