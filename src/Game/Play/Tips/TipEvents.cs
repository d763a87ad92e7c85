namespace Veyra.Play.Tips;

/// What is said to the player, and what he answers.
public static class TipEvents
{
    public static readonly Event<CommonTipBase> ShowCommonTip = new("ShowCommonTip");
    public static readonly Event<string> HideCommonTip = new("HideCommonTip");
    public static readonly Event<CommonTipBase> ShowTipWithCount = new("ShowTipWithCount");
    public static readonly Event<string> HideTipWithCount = new("HideTipWithCount");
    public static readonly Event<string> MarqueePushSystemMessageType = new("MarqueePushSystemMessageType");
    public static readonly Event<bool> ShowPopup = new("ShowPopup");
    public static readonly Event HungUp = new("HungUp");

    /// The player answers. It tells who has called.
    public static readonly Event<int> CallAccepted = new("CallAccepted");
    public static readonly Event PressCommonBackButton = new("PressCommonBackButton");
}
