/*
 * Declares the events by which code can reach the HUD without a reference to its panels;
 * HudSharedPanel and HudPhoneWidget listen to several of them. The type arguments fix what a
 * sender must pass.
 */
namespace Veyra.Play.Hud;

/// <summary>Events for the panels of the HUD.</summary>
public static class HudEvents
{
    public static readonly Event EnterDefault = new("EnterDefault");
    public static readonly Event ShowMainHud = new("ShowMainHud");
    public static readonly Event<bool> CanPlayerClick = new("CanPlayerClick");
    public static readonly Event<bool> PhoneGrayEvent = new("PhoneGrayEvent");
    /// <summary>
    /// The arguments are the text, the type and the time, in the order in which HudSharedPanel
    /// hands them to the feed.
    /// </summary>
    public static readonly Event<string, int, float> ShowDynamicMessage = new("ShowDynamicMessage");
    public static readonly Event<int> ShowDynamicMessageWithId = new("ShowDynamicMessageWithId");
    public static readonly Event<int> ShowDynamicContactMessage = new("ShowDynamicContactMessage");
    public static readonly Event<bool> ShowOrHideAnnouncement = new("ShowOrHideAnnouncement");
}
