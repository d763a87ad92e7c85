namespace Veyra.Play.Social;

public static class SocialEvents
{
    /// <summary>The list of followed players, or their online status, may have changed.</summary>
    public static readonly Event RefreshFollowListUI = new("RefreshFollowListUI");

    /// <summary>Opens the menu for another player beside an element.</summary>
    public static readonly Event<UserBaseData, Engine.Interface.Element> OpenPedQuickMenu = new("OpenPedQuickMenu");
}
