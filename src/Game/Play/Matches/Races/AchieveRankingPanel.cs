using Engine.Interface;

namespace Veyra.Play.Matches;

/// The place that he has come in, large. A click leads on.
public sealed class AchieveRankingPanel : UIPanel<AchieveRankingView>
{
    bool isDone;

    public override bool GoBack()
    {
        GoOn().Forget();
        return true;
    }

    protected override Task OnOpen()
    {
        InputManager.EnterMode<ResultUiMode>();
        CursorManager.ShowCursor();
        var rank = MissionManager.gameSettle.teamList.Find(static team => team.playerList.Exists(static player => player.entityId == DataManager.PlayerEntityId))?.rank ?? 0;
        View.rankingNumberLabelPro.value = rank > 0 ? $"{rank}" : "–";
        View.rankingLastLabelPro.value = rank > 0 ? Places.SuffixOf(rank) : "";
        View.AchieveRankingCanvas.On<PointerUpEvent>(_ => GoOn().Forget());
        ListenInput(InputEventId.CommonUIOnEnter, () => GoOn().Forget());
        // Else it would take the key that leads on.
        UIManager.Close(PanelEnum.Chat).Forget();
        AudioManager.Play2DAudio("UI_Open");
        return Task.CompletedTask;
    }

    protected override void OnClose()
    {
        InputManager.ExitMode<ResultUiMode>();
        CursorManager.HideCursor();
    }

    async Task GoOn()
    {
        if (isDone)
            return;
        isDone = true;
        await IndividualSettlementPanel.ShowAlone();
        await UIManager.Close(this);
    }
}
