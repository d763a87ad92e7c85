/*
 * Builds the screen from a tab, the lists of players and a menu, which are created one after the
 * other in OnOpen. Events about follows and teams lead to RefreshLists, which fills the lists from
 * the store and passes the number of online followed players to the tab. A row asks for the menu
 * through OpenPedQuickMenu, and ShowMenu places it at the height of that row.
 */
using Engine.Interface;

namespace Veyra.Play.Social;

/// <summary>Lists the players whom the player follows, and others in the same scene.</summary>
public sealed class SocialPanel : UIPanel<SocialView>
{
    const float Gap = 24;

    SocialNavWidget? nav;
    SocialRelationshipWidget? relationships;
    PlayerQuickMenuWidget? quickMenu;

    protected override async Task OnOpen()
    {
        TakeInput<SocialUiMode>();
        // Paired with the event in OnClose, which allows the clicks again.
        EventManager.SendEvent(HudEvents.CanPlayerClick, false);
        View.closeButton.onClick += CloseLists;
        View.closelistButton.onClick += CloseLists;
        View.collapseButton.onClick += CloseLists;
        View.searchButton.onClick += static () => UIManager.Open<SearchFriendPanel>().Forget();
        await UIManager.PreloadWidget<PlayerProfileOptionWidget>();
        if (!HasView)
            return;
        nav = await Add<SocialNavWidget>(View.socialNavGroup);
        relationships = await Add<SocialRelationshipWidget>(View.contentGroup);
        quickMenu = await Add<PlayerQuickMenuWidget>(View.socialCanvas);
        if (!HasView)
            return;
        View.socialCanvas.On<PointerDownEvent>(_ => quickMenu?.Hide());
        Listen(SocialEvents.RefreshFollowListUI, RefreshLists);
        Listen(TeamEvents.UpdateTeamInfo, RefreshLists);
        Listen(SocialEvents.OpenPedQuickMenu, ShowMenu);
        // Shows what the store already holds; the request below raises RefreshFollowListUI when it
        // ends, which fills the lists again. The listeners therefore have to be registered first.
        RefreshLists();
        StoreManager.Social.Op.GetFollowList().Forget();
    }

    /// <summary>Hides the list while a career page is open, so that the page isn't covered.</summary>
    protected override void OnUpdate(float deltaTime) =>
        View.socialCanvas.IsShown = !UIManager.TryGetPanel<CareerPanel>(PanelEnum.Career, out _);

    protected override void OnClose() => EventManager.SendEvent(HudEvents.CanPlayerClick, true);

    protected override void OnClear()
    {
        nav?.Clear();
        relationships?.Clear();
        quickMenu?.Clear();
    }

    static void CloseLists() => UIManager.Close(PanelEnum.Social).Forget();

    /// <summary>
    /// Returns null if no widget was created, which is why the fields are used with a null check.
    /// </summary>
    static async Task<T?> Add<T>(Element group) where T : UIWidget, new()
    {
        var widget = await UIManager.CreateWidget<T>();
        if (widget?.RootElement is { } root)
            group.Add(root);
        return widget;
    }

    void RefreshLists() => nav?.UpdateCount(relationships?.RefreshList() ?? 0);

    void ShowMenu(UserBaseData user, Element beside)
    {
        quickMenu?.SetTargetPlayer(user);
        quickMenu?.Show(new Vector2(View.socialPanelGroup.WorldBox.X - Gap, beside.WorldBox.Y));
    }
}
