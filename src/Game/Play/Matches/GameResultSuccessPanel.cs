using Veyra.Protocol;

namespace Veyra.Play.Matches;

/// All that he has brought home, and how his level climbs.
public sealed class GameResultSuccessPanel : UIPanel<GameResultSuccessView>
{
    readonly List<GameResultItemWidget> items = [];
    ExperienceBar? experience;

    public override bool GoBack() => false;

    protected override async Task OnOpen()
    {
        InputManager.EnterMode<CommonUiMode>();
        CursorManager.ShowCursor();
        View.closeButton.SetClickInterval(0.5f);
        View.closeButton.onClick = static () => ScoreBoardPanel.Follow(PanelEnum.GameResultSuccess).Forget();
        var told = TouchGoldManager.SettleData;
        View.rewardAmountLabelPro.value = MuiUtil.GetMoneyIntString(told.RewardList.Sum(TouchGoldManager.ValueOf));
        experience = new ExperienceBar([View.rank1ProgressBar, View.rank2ProgressBar, View.rank3ProgressBar, View.rank4ProgressBar, View.rank5ProgressBar,
            View.rank6ProgressBar, View.rank7ProgressBar, View.rank8ProgressBar, View.rank9ProgressBar, View.rank10ProgressBar],
            View.curRankLabel, View.nextRankLabel, View.xpGainLabel);
        experience.Begin(told.AddExp);
        await GameResultItemWidget.Fill(View.resultScrollView, items, told.RewardList, () => HasView);
    }

    protected override void OnUpdate(float deltaTime) => experience?.Update(deltaTime);

    protected override void OnClose()
    {
        InputManager.ExitMode<CommonUiMode>();
        CursorManager.HideCursor();
    }

    protected override void OnClear() => MuiUtil.ClearWidgets(items);
}
