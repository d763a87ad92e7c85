namespace Veyra.Play.Tips;

/// <summary>A tip with keys between two texts, such as "Press [Esc] to leave".</summary>
public sealed class KeyTipInfo : CommonTipBase
{
    public string? tip1, tip2;
    public KeyToast[] keyList = [];
}
