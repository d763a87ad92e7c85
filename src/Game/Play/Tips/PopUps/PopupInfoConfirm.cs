namespace Veyra.Play.Tips;

/// <summary>A question with two buttons and an optional close button.</summary>
public sealed class PopupInfoConfirm : PopupInfoBase
{
    /// <summary>The title; null or empty for a popup without a title.</summary>
    public string? title;
    public string? content;

    /// <summary>Texts of the buttons; null for "yes" and "no" in the player's language.</summary>
    public string? confirmText, cancelText;
    public Action? okCallback, cancelCallback, closeCallback;
    public bool isShowCloseButton = true;

    public PopupInfoConfirm() { }

    public PopupInfoConfirm(string? content, Action? okCallback, Action? cancelCallback, string? confirmText = null,
        string? cancelText = null,
        bool isShowCloseButton = false, Action? closeCallback = null, string? title = null)
    {
        this.title = title;
        this.content = content;
        this.confirmText = confirmText;
        this.cancelText = cancelText;
        this.okCallback = okCallback;
        this.cancelCallback = cancelCallback;
        this.closeCallback = closeCallback;
        this.isShowCloseButton = isShowCloseButton;
    }

    public override PopupType PopupType => PopupType.Confirm;
}
