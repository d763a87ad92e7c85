/*
 * Finds the team that contains the player in the results of the match and shows its rank, with a
 * dash if there is none. Clicking, confirming or going back leads through GoOn to the settlement
 * panel, after which this one closes.
 */
using Engine.Interface;

namespace Veyra.Play.Matches;

/// <summary>Shows the player's place after a race in large letters. A click continues.</summary>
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
        TakeInput<CommonUiMode>();
        // A missing team gives 0, which is treated like having no rank.
        var rank = MissionManager.gameSettle.teamList.Find(static team =>
            team.playerList.Exists(static player => player.entityId == DataManager.PlayerEntityId))?.rank ?? 0;
        View.rankingNumberLabelPro.value = rank > 0 ? $"{rank}" : "–";
        View.rankingLastLabelPro.value = rank > 0 ? Places.SuffixOf(rank) : "";
        View.AchieveRankingCanvas.On<PointerUpEvent>(_ => GoOn().Forget());
        ListenInput(InputEventId.CommonUIOnEnter, () => GoOn().Forget());
        AudioManager.Play2DAudio("UI_Open");
        return Task.CompletedTask;
    }

    async Task GoOn()
    {
        if (isDone)
            return;
        // Set before the first wait, so that a second click or key press can't open the settlement
        // twice.
        isDone = true;
        await IndividualSettlementPanel.ShowAlone();
        await UIManager.Close(this);
    }
}
