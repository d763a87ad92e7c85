/*
 * Init fills the widget from the page; with own statistics it adds the progress bar and the button
 * for the passive mode, without them the follow button. The handlers set in OnCreate use the user
 * field, so they follow the player that Init stores. ShowFollowed and ShowPassiveMode run from
 * Init and again when the data change.
 */
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Social;

/// <summary>
/// Shows a player's name and level. For the player himself it also shows the progress to the next level; other players can be followed.
/// </summary>
public sealed class CareerPlayerRankWidget : UIWidget<CareerPlayerRankWidgetView>
{
    /// <summary>
    /// Starts empty, because the follow list can change before Init runs.
    /// </summary>
    HumanBaseInfo user = new();

    /// <summary>Fills the widget. <paramref name="own"/> is null for other players.</summary>
    public void Init(UserRes page, StatisticsData? own)
    {
        user = page.User ?? new();
        var level = own?.RoleLevel ?? page.RoleLevel;
        View.rankLabelPro.value = $"{level}";
        View.playerNameLabelPro.Written = user.Name ?? "";
        View.femaleImage.IsShown = user.Gender == 2;
        View.maleImage.IsShown = user.Gender == 1;
        View.followButton.IsShown = own == null;
        View.rankBarGroup.IsShown = View.nextRankLabel.IsShown = own != null;
        View.passiveModeButton.IsShown = own != null;
        ShowFollowed();
        if (own == null)
            return;
        if (DataManager.Player?.WantedStatusData is { } status)
        {
            Listen(status, DataSignalType.WantedStatusChanged, () => ShowPassiveMode(status));
            View.passiveModeButton.onClick = () => PassiveMode.Switch(status).Forget();
            ShowPassiveMode(status);
        }
        if (ConfigLoader.RoleLvMap.TryGetValue(level, out var row) && row.nextNeedExp > 0)
        {
            // With 250 of 1000 points the text says 750 and the bar gets 0.25. More points than
            // needed give 0 left, never a negative number.
            View.nextRankLabel.text = Phrase.Of("下一级：{0}经验值", row.nextNeedExp - Math.Min(own.RoleExp, row.nextNeedExp));
            SegmentedBar.Fill(View.rankBarGroup, (float)own.RoleExp / row.nextNeedExp);
            return;
        }
        // Without a next level the text is hidden and the bar is full.
        View.nextRankLabel.IsShown = false;
        SegmentedBar.Fill(View.rankBarGroup, 1);
    }

    protected override Task OnCreate()
    {
        View.followButton.onClick += () => StoreManager.Social.Op.ToggleFollow(user.Id, FollowEntry.Life);
        Listen(SocialEvents.RefreshFollowListUI, ShowFollowed);
        return Task.CompletedTask;
    }

    void ShowPassiveMode(WantedStatusData status)
    {
        View.passiveModeLabelPro.value = PassiveMode.Offer(status);
        // Only marks the button; a click still reaches Switch, which tells the player why it
        // refuses.
        View.passiveModeButton.SetClass("disable", !PassiveMode.IsPossible(status));
    }

    void ShowFollowed()
    {
        var isFollowed = StoreManager.Social.Data.FollowDict.ContainsKey(user.Id);
        View.followLabelPro.value = isFollowed ? "#已关注" : "#关注";
        View.followButton.SetClass("followed", isFollowed);
    }
}
