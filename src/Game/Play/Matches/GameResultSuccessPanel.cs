/*
 * Fills the screen that GameResultPanel opens after a won loot run. OnOpen runs the base class's
 * part first, then reads TouchGoldManager.SettleData, writes the total value, starts the
 * experience bar and fills the item list. The close button goes on through ScoreBoardPanel.Follow.
 */
using Veyra.Protocol;

namespace Veyra.Play.Matches;

/// <summary>Result of a successful loot run: the loot, its value and the gained experience.</summary>
public sealed class GameResultSuccessPanel : RunResultPanel<GameResultSuccessView>
{
    protected override async Task OnOpen()
    {
        await base.OnOpen();
        View.closeButton.SetClickInterval(0.5f);
        View.closeButton.onClick = static () => ScoreBoardPanel.Follow(PanelEnum.GameResultSuccess).Forget();
        var told = TouchGoldManager.SettleData;
        View.rewardAmountLabelPro.value = MuiUtil.GetMoneyIntString(told.RewardList.Sum(TouchGoldManager.ValueOf));
        // The order of the bars matters, because ExperienceBar fills them from the first to the
        // last.
        Begin(new ExperienceBar([View.rank1ProgressBar, View.rank2ProgressBar, View.rank3ProgressBar, View.rank4ProgressBar,
            View.rank5ProgressBar, View.rank6ProgressBar, View.rank7ProgressBar, View.rank8ProgressBar, View.rank9ProgressBar,
            View.rank10ProgressBar],
            View.curRankLabel, View.nextRankLabel, View.xpGainLabel));
        await Fill(View.resultScrollView, told.RewardList);
    }
}
