using Engine.Interface;
using Veyra.Config;

namespace Veyra.Play.Matches;

/// What a race has brought him, and what his car has cost.
public sealed class IndividualSettlementPanel : UIPanel<IndividualSettlementView>
{
    public override bool GoBack() => false;

    protected override Task OnOpen()
    {
        InputManager.EnterMode<CommonUiMode>();
        CursorManager.ShowCursor();
        var own = MissionManager.gameSettle.teamList.SelectMany(static team => team.playerList).FirstOrDefault(static player => player.entityId == DataManager.PlayerEntityId);
        View.getCurrencyNumberLabel.text = $"+{(own?.money ?? 0) / 100:N0}";
        View.getExpNumberTipLabel.text = $"+{own?.exp ?? 0}";
        var level = DataManager.Player?.StatisticsInfo;
        View.defaultLevelNumberLabel.text = $"{level?.RoleLevel ?? 1}";
        var needed = ConfigLoader.RoleLvMap.GetValueOrDefault(level?.RoleLevel ?? 1)?.nextNeedExp ?? 0;
        View.playerLevelRankingExpProgressBar.SetValue(needed > 0 ? Math.Min((float)(level?.RoleExp ?? 0) / needed, 1) : 0);
        View.nextStepButton.onClick = () => ScoreBoardPanel.Follow(PanelEnum.IndividualSettlement).Forget();
        return Task.CompletedTask;
    }

    protected override void OnClose()
    {
        InputManager.ExitMode<CommonUiMode>();
        CursorManager.HideCursor();
        UIManager.Close(PanelEnum.LogoDisplay).Forget();
    }
}
