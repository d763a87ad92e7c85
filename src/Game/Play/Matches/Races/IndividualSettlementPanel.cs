/*
 * Fills in the player's income, rent, experience and level at once, then adds one board per team,
 * waiting for each. The button leads on to the score board, and the logo opened by ShowAlone is
 * closed together with this panel.
 */
using Veyra.Base.Authored;
using Veyra.Config;

namespace Veyra.Play.Matches;

/// <summary>Result of a race or a delivery: the ranking, the player's income and the rent of his vehicle.</summary>
public sealed class IndividualSettlementPanel : UIPanel<IndividualSettlementView>
{
    readonly List<SettlementRankBoardWidget> boards = [];

    /// <summary>
    /// Going back is refused; the button for the next step leads on from here.
    /// </summary>
    public override bool GoBack() => false;

    /// <summary>Opens the panel with the game's logo above it.</summary>
    internal static Task ShowAlone()
    {
        UIManager.Open<LogoDisplayPanel>().Forget();
        return UIManager.Open<IndividualSettlementPanel>();
    }

    protected override async Task OnOpen()
    {
        TakeInput<CommonUiMode>();
        var own = MissionManager.gameSettle.Own;
        // Money is counted in hundredths, so 250000 is shown as 2,500; the rent below is written
        // without dividing.
        View.getCurrencyNumberLabel.text = $"+{(own?.money ?? 0) / 100:N0}";
        var rent = StoreManager.MatchInfo.Data.Rent;
        View.payRentLabel.text = $"-{rent:N0}";
        View.payRentLabel.Parent!.Parent!.IsShown = rent > 0;
        View.getExpNumberTipLabel.text = $"+{own?.exp ?? 0}";
        var level = DataManager.Player?.StatisticsInfo;
        View.defaultLevelNumberLabel.text = $"{level?.RoleLevel ?? 1}";
        var needed = ConfigLoader.RoleLvMap.GetValueOrDefault(level?.RoleLevel ?? 1)?.nextNeedExp ?? 0;
        // A level without a known requirement leaves the bar empty, which also avoids dividing by
        // zero. Surplus experience is held at a full bar.
        View.playerLevelRankingExpProgressBar.SetValue(needed > 0 ? Math.Min((float)(level?.RoleExp ?? 0) / needed, 1) : 0);
        View.nextStepButton.onClick = () => ScoreBoardPanel.Follow(PanelEnum.IndividualSettlement).Forget();
        var isSingle = MissionManager.curMissionCfg is not { taskClassification: TaskClassification.Team };
        // Teams without a place come last.
        foreach (var team in MissionManager.gameSettle.teamList.OrderBy(static team => team.rank > 0 ? team.rank : int.MaxValue).ToArray())
        {
            if (await UIManager.CreateWidget<SettlementRankBoardWidget>() is not { } board)
                continue;
            // Added before the test below, so that a board finished after the closing is cleared
            // as well.
            boards.Add(board);
            if (!HasView)
            {
                MuiUtil.ClearWidgets(boards);
                return;
            }
            View.rankBoardsGroup.Add(board.RootElement!);
            await board.SetTeamInfo(team, isSingle);
        }
    }

    protected override void OnClose() => UIManager.Close(PanelEnum.LogoDisplay).Forget();

    protected override void OnClear() => MuiUtil.ClearWidgets(boards);
}
