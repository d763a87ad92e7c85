namespace Veyra.Play.Social;

public static class SocialEvents
{
    /// Whom he follows, or who is there, may have changed.
    public static readonly Event RefreshFollowListUI = new("RefreshFollowListUI");

    /// Opens the menu of another player beside an element.
    public static readonly Event<UserBaseData, Engine.Interface.Element> OpenPedQuickMenu = new("OpenPedQuickMenu");
}
