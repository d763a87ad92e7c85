/*
 * Shows one player's name, portrait, gender and result, with a follow button unless the card is
 * the player's own. OnCreate has to run first, because it makes the portrait that SetPlayerInfo
 * uses. A click calls ToggleFollow, and the button's look changes when RefreshFollowListUI arrives
 * and ShowFollowed reads the list again.
 */
using Engine.Interface;
using Veyra.Protocol;

namespace Veyra.Play.Matches;

/// <summary>Shows a player of a match and the result. Other players can be followed from here.</summary>
public sealed class ScoreCardWidget : UIWidget<ScoreCardWidgetView>
{
    ulong account, role;
    Portrait? portrait;

    public void SetPlayerInfo(TreasurePlayerProto player, HumanBaseInfo who)
    {
        (account, role) = (who.Id, who.RoleId);
        // False while the player's own data is missing; the card is then treated as another
        // player's.
        var isSelf = role == DataManager.Player?.BaseInfo?.RoleId;
        View.playerNameLabelPro.Written = who.Name ?? "";
        View.myScoreVector.IsShown = isSelf;
        View.followButton.IsShown = !isSelf;
        View.maleImage.IsShown = who.Gender == 1;
        View.femaleImage.IsShown = who.Gender == 2;
        (View.statusLabelPro.value, var color) = player.SettleResult switch
        {
            PlaySettleResult.Fail => ("#行动失败", "#FF5C4D"), PlaySettleResult.Success => ("#成功撤离", "#58C98B"), _ => ("#行动中", "#FFFFFF"),
        };
        View.statusLabelPro.SetTextColor(ColorEx.FromHex(color));
        ShowFollowed();
        portrait!.Show(account, who.PartList.Select(static part => part.ItemId));
    }

    /// <summary>Shows the result of a race.</summary>
    internal void SetPlayerInfo(GamePlayerData player, HumanBaseInfo who)
    {
        // The empty loot run data only serves to fill in the name, gender, portrait and button;
        // the status it gives is replaced below.
        SetPlayerInfo(new TreasurePlayerProto(), who);
        var place = $"{player.rank}{Places.SuffixOf(player.rank)}  ";
        // A positive extraParam2 is shown as a time and takes precedence. Otherwise races and
        // players who gave up get the text from Places, and other matches the money.
        View.statusLabelPro.value = player.extraParam2 > 0 ? place + MissionTime.Format(player.extraParam2)
            : player.HasGivenUp || MissionManager.curMissionCfg is { missionType: Base.Authored.MissionType.Race } ? Places.ResultOf(player)
            : place + MissionMoney.Format(player.money);
        View.statusLabelPro.SetTextColor(ColorEx.FromHex(player.rank == 1 ? "#FFB224" : "#FFFFFF"));
    }

    protected override Task OnCreate()
    {
        View.followButton.SetClickInterval(1);
        View.followButton.onClick = () => StoreManager.Social.Op.ToggleFollow(account, FollowEntry.GameSettle);
        Listen(SocialEvents.RefreshFollowListUI, ShowFollowed);
        portrait = new Portrait(View.avatarImage);
        return Task.CompletedTask;
    }

    protected override void OnClear() => portrait?.Dispose();

    void ShowFollowed()
    {
        var isFollowed = StoreManager.Social.Data.FollowDict.ContainsKey(account);
        View.followButton.SetClass("followed", isFollowed);
        // The view must have an MLabel inside the button, or First throws.
        View.followButton.Walk().OfType<MLabel>().First().text = isFollowed ? "#已关注" : "#关注";
    }
}
