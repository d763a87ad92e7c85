/*
 * Shows a menu for one player with his name, a gender picture and a button that follows him or
 * stops following. SetTargetPlayer has to come before Show, because Show reads the follow state of
 * the stored account id at once. That state isn't kept here but looked up in StoreManager.Social
 * each time; Show and each successful change fetch the list again and then rewrite the button.
 */
using Engine;
using Engine.Interface;
using Veyra.Framework.UI;
using Veyra.Gameplay.Modules.BigWorld;
using Veyra.MLogRuntime;
using Veyra.NetModule;

namespace Veyra.Gameplay.Modules.UI;

/// What one can do with another player. Who opens it says where.
[StandIn("profiles, teams, houses and private chat")]
public sealed class PlayerQuickMenuWidget : UIWidget
{
    const float Gap = 12;

    ulong _targetAccountId;
    QuickMenuInteractWidget? _followButton;

    public override WidgetEnum Name => WidgetEnum.PlayerQuickMenuWidget;

    public override Type ViewType => typeof(PlayerQuickMenuWidgetView);

    public bool IsShown { get; private set; }

    PlayerQuickMenuWidgetView View => (PlayerQuickMenuWidgetView)_baseView!;

    bool IsFollowed => StoreManager.Social.Data.FollowDict.ContainsKey(_targetAccountId);

    public void SetTargetPlayer(ulong accountId, string playerName, uint playerGender)
    {
        _targetAccountId = accountId;
        View.nameLabel.text = playerName;
        // Only 1 gives the male picture, any other number the female one.
        View.maleImage.Style.Display = playerGender == 1 ? Display.Flex : Display.None;
        View.femaleImage.Style.Display = playerGender == 1 ? Display.None : Display.Flex;
    }

    /// Beside a place of the canvas, on the side where there is more room.
    public void Show(Vector2 place)
    {
        var (isLeft, isUpper) = (place.X < MuiUtil.CanvasCenter.X, place.Y < MuiUtil.CanvasCenter.Y);
        var style = RootElement!.Style;
        (style.Left, style.Top) = (place.X - UIManager.SafePadding + (isLeft ? Gap : -Gap), place.Y);
        // Keeps the menu growing towards the centre. For a place at the left and top the shift is
        // 0, so its upper left corner lies there; at the right and bottom it is -100 percent both
        // ways, so its lower right corner does.
        style.Translate = new Length2(Length.Percent(isLeft ? 0 : -100), Length.Percent(isUpper ? 0 : -100));
        style.Display = Display.Flex;
        IsShown = true;
        // Draws what the store knows now; the fetch below draws it again when the list has come.
        ShowFollowed();
        RefreshFollowed().Forget();
    }

    public void Hide()
    {
        IsShown = false;
        RootElement!.Style.Display = Display.None;
    }

    public bool Contains(Vector2 place) => IsShown && MuiUtil.ContainsPoint(View.playerQuickMenuGroup, place);

    protected override async Task OnCreate()
    {
        RootElement!.Style.Position = Position.Absolute;
        Hide();
        // Without a button the menu still works, as the later calls on _followButton do nothing on
        // null.
        if (await UIManager.CreateWidget<QuickMenuInteractWidget>() is not { } button)
            return;
        (_followButton = button).SetClickCallback(OnFollowPlayer);
        View.interactListGroup.Add(button.RootElement!);
    }

    protected override void OnClear() => _followButton?.Clear();

    void ShowFollowed()
    {
        _followButton?.SetButtonText(IsFollowed ? "#已关注" : "#关注");
        _followButton?.SetButtonClassList("followed", IsFollowed);
    }

    async Task RefreshFollowed()
    {
        await StoreManager.Social.Op.GetFollowList();
        // The menu may have been hidden during the fetch. If it was opened for somebody else
        // instead, the lookup uses his id, so the button still fits.
        if (IsShown)
            ShowFollowed();
    }

    void OnFollowPlayer()
    {
        // The limit stops only a new follow. Ending one goes through a confirmation and is sent
        // from EndFollowing.
        if (!IsFollowed && StoreManager.Social.Data.CheckFollowNumberIsMax())
            MuiUtil.ShowNotification("#关注人数已到达上限", true);
        else if (!IsFollowed)
            Ask(NetCmd.AddFollow(new FollowReq { AccountId = _targetAccountId, Entry = FollowEntry.SearchUser })).Forget();
        else
            PopupManager.Show(new PopupInfoConfirm("#确定要取消关注TA吗", EndFollowing, PopupManager.Hide));
    }

    void EndFollowing()
    {
        PopupManager.Hide();
        Ask(NetCmd.DelFollow(new FollowReq { AccountId = _targetAccountId })).Forget();
    }

    async Task Ask(Task<Result<FollowRes>> change)
    {
        var answer = await change;
        if (answer.IsOk())
            await RefreshFollowed();
        else
            MLog.Error?.Log(LogModule.UI + " PlayerQuickMenuWidget: The follow list stays as it was: " + answer.Error.msg);
    }
}
