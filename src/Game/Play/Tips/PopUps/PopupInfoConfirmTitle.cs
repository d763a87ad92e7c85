/*
 * Content of a question with a title and two buttons; the widgets copy the fields when they show
 * it, so later changes don't reach an open popup.
 */
namespace Veyra.Play.Tips;

public sealed class PopupInfoConfirmTitle(string? title = null, string? content = null, Action? okCallback = null,
    Action? cancelCallback = null) : PopupInfoBase
{
    public string? title = title, content = content;
    public Action? okCallback = okCallback, cancelCallback = cancelCallback;

    public override PopupType PopupType => PopupType.ConfirmTitle;
}
