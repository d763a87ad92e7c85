namespace Veyra.Play.Tips;

/// <summary>A message with one button.</summary>
public sealed class PopupInfoResult(string? content = null, Action? okCallback = null, Action? hideCallback = null) : PopupInfoBase
{
    public string? content = content;
    public Action? okCallback = okCallback;

    /// <summary>Called once when the popup is hidden, for any reason.</summary>
    public Action? hideCallback = hideCallback;

    public override PopupType PopupType => PopupType.Result;
}
