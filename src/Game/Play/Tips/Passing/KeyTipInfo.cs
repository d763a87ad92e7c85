namespace Veyra.Play.Tips;

/// "Press [Esc] to leave": keys between two texts.
public sealed class KeyTipInfo : CommonTipBase
{
    public string? tip1, tip2;
    public KeyToast[] keyList = [];
}
