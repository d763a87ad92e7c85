namespace Veyra.Play.Tips;

/// <summary>Events about messages to the player and his answers.</summary>
public static class TipEvents
{
    public static readonly Event<CommonTipBase> ShowCommonTip = new("ShowCommonTip");
    public static readonly Event<string> HideCommonTip = new("HideCommonTip");
    public static readonly Event<CommonTipBase> ShowTipWithCount = new("ShowTipWithCount");
    public static readonly Event<string> HideTipWithCount = new("HideTipWithCount");
    public static readonly Event<string> MarqueePushSystemMessageType = new("MarqueePushSystemMessageType");
    public static readonly Event<bool> ShowPopup = new("ShowPopup");
    public static readonly Event HungUp = new("HungUp");

    /// <summary>The player accepts a call from the contact with this id.</summary>
    public static readonly Event<int> CallAccepted = new("CallAccepted");
    public static readonly Event PressCommonBackButton = new("PressCommonBackButton");
}
