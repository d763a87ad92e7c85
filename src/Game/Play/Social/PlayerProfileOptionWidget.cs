/*
 * Shows a followed player or a stranger in one row. SetFollowUserData and SetStrangerUserData turn
 * their different data into a UserBaseData and pass it to Fill, then write the status text
 * themselves. The buttons are connected once in OnCreate and read the user field at the click, so
 * they act on the player whom the row was last filled with.
 */
using Veyra.Protocol;

namespace Veyra.Play.Social;

/// <summary>A player in the social list: where he is or when he was last online, with buttons for possible actions.</summary>
public sealed class PlayerProfileOptionWidget : UIWidget<PlayerProfileOptionWidgetView>
{
    const long Minute = 60, Hour = 60 * Minute, Day = 24 * Hour, Month = 30 * Day;

    UserBaseData user = new();
    Portrait? portrait;

    public void SetFollowUserData(ScenePlayerData followed, bool isOnline)
    {
        // Without user data the row keeps what it showed before.
        if (followed.UserBase is not { } known)
            return;
        // The store disposes its entries at each update, so the row keeps a copy for its buttons.
        Fill(known.Copy(), followed.RoleLevel, isOnline);
        if (!isOnline)
            View.lastOnlineLabelPro.value = SinceLastOnline(known.LastOnlineTime);
        else if (followed.LocationState == PlayerLocationState.Location)
            View.statusLabelPro.value = string.IsNullOrEmpty(followed.PlayerLocationText) ? "#在街上" : followed.PlayerLocationText;
        else
            View.statusLabelPro.value = followed.LocationState switch
            {
                PlayerLocationState.Game => "#在行动中", PlayerLocationState.Home => "#在家里", PlayerLocationState.Other => "#在标题界面", _ => "#在街上",
            };
    }

    public void SetStrangerUserData(BriefPlayerData stranger)
    {
        if (stranger.BaseData is not { } human)
            return;
        Fill(UserBaseData.Of(human), stranger.RoleLevel, isOnline: true);
        View.statusLabelPro.value = "#在街上";
    }

    protected override Task OnCreate()
    {
        portrait = new Portrait(View.avatarImage);
        View.detailButton.onClick += () => EventManager.SendEvent(SocialEvents.OpenPedQuickMenu, user, RootElement!);
        View.viewInfoButton.onClick += () => StoreManager.Social.Op.ShowCareer(user.RoleId);
        // The id and name are taken at the click, because the update in AskToJoin may fill this
        // row with another player before the question is sent.
        View.invite2TeamButton.onClick += () => AskToJoin(user.AccountId, user.RoleName ?? "").Forget();
        View.visitButton.onClick += () => (HouseManager.IsAtHome
            ? HouseManager.Invite(user.AccountId, user.RoleName ?? "") : HouseManager.Visit(user.RoleId, user.RoleName ?? "")).Forget();
        return Task.CompletedTask;
    }

    protected override void OnClear() => portrait?.Dispose();

    /// <summary>Asks after the lists have been updated, because the other player's team may have ended while they were open.</summary>
    static async Task AskToJoin(ulong account, string name)
    {
        await StoreManager.Social.Op.GetFollowList();
        TeamManager.AskToJoin(account, StoreManager.Social.Data.TeamOf(account), name);
    }

    void Fill(UserBaseData user, int level, bool isOnline)
    {
        this.user = user;
        View.playerNameLabelPro.Written = user.RoleName ?? "";
        View.levelLabel.text = $"{level}";
        portrait!.Show(user.AccountId);
        // Exactly one symbol is visible: 1 shows the male one, any other value the female one.
        View.maleImage.IsShown = user.Gender == 1;
        View.femaleImage.IsShown = user.Gender != 1;
        View.actionGroup.SetClass("offline", !isOnline);
        View.onlineImage.IsShown = View.statusGroup.IsShown = isOnline;
        View.offlineGroup.IsShown = !isOnline;
        // At home the player can invite others; elsewhere he can visit them.
        View.visitLabel.text = HouseManager.IsAtHome ? "#邀请做客" : "#拜访";
        View.visitButton.IsShown = isOnline;
        View.invite2TeamButton.IsShown = isOnline && !TeamManager.IsInMyTeam(user.AccountId);
    }

    static string SinceLastOnline(long time)
    {
        if (time < 1)
            return "#很久以前在线";
        // The first limit above the age picks the unit, and the division drops the rest: 7200
        // seconds are below Day and give 7200 / 3600 = 2 hours, 45 days give 1 month.
        var (text, unit) = (DayTimeManager.GetServerTimeSeconds() - time) switch
        {
            < Hour => ("{0}分钟前在线", Minute),
            < Day => ("{0}小时前在线", Hour),
            < Month => ("{0}天前在线", Day),
            _ => ("{0}月前在线", Month),
        };
        // A time slightly ahead of the server's clock gives a negative age, which counts as 0
        // minutes.
        return Phrase.Of(text, Math.Max(DayTimeManager.GetServerTimeSeconds() - time, 0) / unit);
    }
}
