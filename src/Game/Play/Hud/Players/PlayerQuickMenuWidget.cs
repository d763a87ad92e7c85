/*
 * Builds one menu that is reused for whichever player is chosen. SetTargetPlayer stores the target
 * and fills in name and gender; Show then places the menu and adapts its buttons to the target, so
 * it has to be called second. The button actions read the target when they are clicked, not when
 * they are created. All of them hide the menu first, except the one for following, whose label
 * changes in place through ShowFollowed.
 */
using Engine.Interface;
using Veyra.Protocol;

namespace Veyra.Play.Hud;

/// <summary>Menu with everything that can be done with another player.</summary>
public sealed class PlayerQuickMenuWidget : UIWidget<PlayerQuickMenuWidgetView>
{
    const float Gap = 12;

    readonly List<QuickMenuInteractWidget> buttons = [];
    UserBaseData target = new();
    /// <summary>
    /// These buttons change with the target and so are kept apart from the list. Each is null until
    /// OnCreate has made it, or if its creation failed, hence the null checks at their uses.
    /// </summary>
    QuickMenuInteractWidget? followButton, teamButton, leadButton, kickButton, homeButton;

    public bool IsShown { get; private set; }

    bool IsFollowed => StoreManager.Social.Data.FollowDict.ContainsKey(target.AccountId);

    /// <summary>Id of the target's team; 0 if the target has none or isn't near.</summary>
    ulong TeamOfTarget
    {
        // Searches the players afresh on each call, so Show and OnTeam can get different answers
        // if the target changes team in between.
        get
        {
            foreach (var other in DataManager.Peds.Values)
                if (other.BaseInfo?.Id == target.AccountId)
                    return other.TeamInfo is { IsInTeam: true, TeamInfo: { } team } ? team.TeamId : 0;
            return 0;
        }
    }

    public void SetTargetPlayer(UserBaseData player)
    {
        target = player;
        View.nameLabel.Written = player.RoleName ?? "";
        // Exactly one of the two images is shown: 1 selects the male one, and any other value the
        // female one.
        View.maleImage.IsShown = player.Gender == 1;
        View.femaleImage.IsShown = player.Gender != 1;
    }

    /// <summary>Opens the menu beside a point of the canvas, on the side with more room.</summary>
    public void Show(Vector2 place)
    {
        var isLeft = place.X < MuiUtil.CanvasCenter.X;
        var isUpper = place.Y < MuiUtil.CanvasCenter.Y;
        var style = RootElement!.Style;
        // In the left half the menu begins 12 to the right of the point. In the right half it is
        // moved back by its own full width, so that it ends 12 to the left of the point. The
        // vertical shift works the same way, without a gap.
        style.Left = place.X - UIManager.SafePadding + (isLeft ? Gap : -Gap);
        style.Top = place.Y;
        style.Translate = new Length2(Length.Percent(isLeft ? 0 : -100), Length.Percent(isUpper ? 0 : -100));
        RootElement.IsShown = IsShown = true;
        ShowFollowed();
        if (teamButton?.RootElement is { } team)
            team.IsShown = !TeamManager.IsInMyTeam(target.AccountId);
        teamButton?.SetButtonText(TeamOfTarget == 0 ? "#邀请组队" : "#申请入队");
        if (leadButton?.RootElement is { } lead)
            lead.IsShown = TeamManager.CanHandOverTo(target.AccountId);
        if (kickButton?.RootElement is { } kick)
            kick.IsShown = TeamManager.IsLeader && TeamManager.IsInMyTeam(target.AccountId);
        homeButton?.SetButtonText(HouseManager.IsAtHome ? "#邀请做客" : "#拜访");
        // The label was already set from the list at hand. This request isn't awaited;
        // ShowFollowed runs again when RefreshFollowListUI is raised.
        StoreManager.Social.Op.GetFollowList().Forget();
    }

    public void Hide()
    {
        RootElement!.IsShown = IsShown = false;
    }

    public bool Contains(Vector2 place) => IsShown && MuiUtil.ContainsPoint(View.playerQuickMenuGroup, place);

    protected override async Task OnCreate()
    {
        RootElement!.Style.Position = Position.Absolute;
        // Comes before the first await, so that the menu isn't visible while its buttons are still
        // being created.
        Hide();
        followButton = await AddButton("#关注", () => StoreManager.Social.Op.ToggleFollow(target.AccountId, FollowEntry.Life));
        // The buttons are awaited one after another because each is appended to the group when it
        // is ready, which makes this the order on the screen.
        await AddButton("#查看信息", OnShowCareer);
        await AddButton("#私聊", OnPrivateChat);
        teamButton = await AddButton("#邀请组队", OnTeam);
        leadButton = await AddButton("#转让队长", OnHandOver);
        kickButton = await AddButton("#踢出队伍", OnKick);
        homeButton = await AddButton("#邀请做客", OnHome);
        Listen(SocialEvents.RefreshFollowListUI, ShowFollowed);
    }

    protected override void OnClear() => MuiUtil.ClearWidgets(buttons);

    async Task<QuickMenuInteractWidget?> AddButton(string text, Action onClick)
    {
        if (await UIManager.CreateWidget<QuickMenuInteractWidget>() is not { } button)
            return null;
        button.SetButtonText(text);
        button.SetClickCallback(onClick);
        View.interactListGroup.Add(button.RootElement!);
        buttons.Add(button);
        return button;
    }

    void OnTeam()
    {
        Hide();
        // The team is looked up at the click. An id of 0 means that there is no team to apply to.
        TeamManager.AskToJoin(target.AccountId, TeamOfTarget, target.RoleName ?? "");
    }

    void OnHandOver()
    {
        Hide();
        NetCmd.TeamChangeLeader(new TeamChangeLeaderReq { AccountId = target.AccountId });
    }

    void OnKick()
    {
        Hide();
        NetCmd.TeamKick(new TeamKickReq { AccountId = target.AccountId });
    }

    /// <summary>Invites the target into the player's home, or visits the target's home if the player isn't at home.</summary>
    void OnHome()
    {
        // The invitation identifies the target by account id, but the visit by role id.
        Hide();
        (HouseManager.IsAtHome ? HouseManager.Invite(target.AccountId, target.RoleName ?? "")
            : HouseManager.Visit(target.RoleId, target.RoleName ?? "")).Forget();
    }

    void OnShowCareer()
    {
        Hide();
        StoreManager.Social.Op.ShowCareer(target.RoleId);
    }

    void OnPrivateChat()
    {
        Hide();
        StoreManager.TextChat.Op.PrivateChat(target).Forget();
    }

    void ShowFollowed()
    {
        followButton?.SetButtonText(IsFollowed ? "#已关注" : "#关注");
        followButton?.SetButtonClassList("followed", IsFollowed);
    }
}
