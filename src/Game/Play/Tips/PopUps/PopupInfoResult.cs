namespace Veyra.Play.Tips;

/// Something to read, with one button.
public sealed class PopupInfoResult(string? content = null, Action? okCallback = null, Action? hideCallback = null) : PopupInfoBase
{
    public string? content = content;
    public Action? okCallback = okCallback;

    /// Once, when this popup goes, whoever hides it.
    public Action? hideCallback = hideCallback;

    public override PopupType PopupType => PopupType.Result;
}
