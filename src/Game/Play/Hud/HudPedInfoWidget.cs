/*
 * Fills a card from a team member's data and opens that member's quick menu on a click.
 * HudDefaultPanel calls SetPedInfo again whenever the team changes, so one card can show different
 * members over time.
 */
using Veyra.Protocol;

namespace Veyra.Play.Hud;

/// <summary>Shows a member of the player's team, in the colour that the team gives him.</summary>
public sealed class HudPedInfoWidget : UIWidget<HudPedInfoWidgetView>
{
    UserBaseData member = new();
    Portrait? portrait;

    public void SetPedInfo(TeamMemberProto told)
    {
        // Without user data the card keeps what it showed before.
        if (told.BaseInfo is not { } user)
            return;
        member = TextChatData.Copy(user);
        portrait!.Show(user.AccountId);
        View.playerNameLabelPro.Written = user.RoleName ?? "";
        // Gender 1 shows only the male sign and 2 only the female one; any other value shows both.
        View.maleImage.IsShown = user.Gender != 2;
        View.femaleImage.IsShown = user.Gender != 1;
        View.leaderGroup.IsShown = user.AccountId == TeamManager.LeaderUserId;
        var isAsked = TeamManager.MatchData is { TargetDungeon: > 0 } && user.AccountId != TeamManager.LeaderUserId;
        var isReady = TeamManager.IsPlayerReady(user.AccountId);
        View.readyGroup.IsShown = isAsked && isReady;
        View.unreadyGroup.IsShown = isAsked && !isReady;
        View.selectedImage.Style.BackgroundColor = TeamManager.ColorOf(user.AccountId);
        RootElement!.SetClass("offline", told.IsOffline);
    }

    protected override Task OnCreate()
    {
        portrait = new Portrait(View.avatarImage);
        // The handler reads the field when it is clicked, so it sends the member shown at that
        // time.
        View.interactButton.onClick += () => EventManager.SendEvent(SocialEvents.OpenPedQuickMenu, member, RootElement!);
        return Task.CompletedTask;
    }

    protected override void OnClear() => portrait?.Dispose();
}
