/*
 * Fills the screen that GameResultPanel opens when a loot run wasn't won. OnOpen runs the base
 * class's part first, then reads TouchGoldManager.SettleData, starts the experience bar and fills
 * the two item lists one after the other. The continue button goes on through
 * ScoreBoardPanel.Follow.
 */
using Veyra.Protocol;

namespace Veyra.Play.Matches;

/// <summary>Result of a failed loot run: the reason, the loot that was kept, the lost items and the gained experience.</summary>
public sealed class GameResultDefeatPanel : RunResultPanel<GameResultDefeatView>
{
    protected override async Task OnOpen()
    {
        await base.OnOpen();
        View.closeButton.IsShown = View.weaponsInfoGroup.IsShown = false;
        View.continueButton.SetClickInterval(0.5f);
        View.continueButton.onClick = static () => ScoreBoardPanel.Follow(PanelEnum.GameResultDefeat).Forget();
        var told = TouchGoldManager.SettleData;
        View.missionTltleLabelPro.value = told.Reason switch
            { PlaySettleReason.UserDead => "#玩家生命值耗尽", PlaySettleReason.TimeOut => "#行动已超时", _ => "#你放弃了行动" };
        Begin(new ExperienceBar([View.rank1ProgressBar, View.rank2ProgressBar, View.rank3ProgressBar, View.rank4ProgressBar,
            View.rank5ProgressBar, View.rank6ProgressBar, View.rank7ProgressBar, View.rank8ProgressBar, View.rank9ProgressBar,
            View.rank10ProgressBar],
            View.curRankLabel, View.nextRankLabel, View.xpGainLabel));
        // Fill is awaited, so the bar is started before this loop and doesn't have to wait for the
        // lists. For an empty list the parent is hidden, not just the list itself.
        foreach (var (list, things) in new[] { (View.keptItemsScrollView, told.RewardList), (View.lostItemsScrollView, told.LoseItemList) })
            if (things.Count == 0)
                list.Parent!.IsShown = false;
            else
                await Fill(list, things);
    }
}
