namespace Veyra.Gameplay.Modules.UI;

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

    public PopupInfoConfirm(string? content, Action? okCallback, Action? cancelCallback, string? confirmText = null, string? cancelText = null,
        bool isShowCloseButton = false, Action? closeCallback = null, string? title = null)
    {
        (this.title, this.content, this.confirmText, this.cancelText) = (title, content, confirmText, cancelText);
        (this.okCallback, this.cancelCallback, this.closeCallback) = (okCallback, cancelCallback, closeCallback);
        this.isShowCloseButton = isShowCloseButton;
    }

    public override PopupType PopupType => PopupType.Confirm;
}
