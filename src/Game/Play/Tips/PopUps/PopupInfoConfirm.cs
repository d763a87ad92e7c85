namespace Veyra.Play.Tips;

/// A question with two buttons and perhaps a third way out.
public sealed class PopupInfoConfirm : PopupInfoBase
{
    /// No title line without it.
    public string? title;
    public string? content;

    /// Without them the buttons say yes and no in the player's language.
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
