/*
 * Content of a titled message with one button; its fields are read when the popup is shown, not
 * when it is queued.
 */
namespace Veyra.Play.Tips;

public sealed class PopupInfoResultTitle(string? title = null, string? content = null, Action? okCallback = null) : PopupInfoBase
{
    public string? title = title, content = content;
    public Action? okCallback = okCallback;

    public override PopupType PopupType => PopupType.ResultTitle;
}
