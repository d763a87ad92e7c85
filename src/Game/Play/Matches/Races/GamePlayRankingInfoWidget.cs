namespace Veyra.Play.Matches;

/// <summary>A player in the ranking during a race.</summary>
public sealed class GamePlayRankingInfoWidget : UIWidget<GamePlayRankingInfoWidgetView>
{
    /// <summary>Shows a player; null hides the row. Money is only shown if it isn't null.</summary>
    public void Show(GamePlayerData? player, int place, int? money)
    {
        RootElement!.IsShown = player != null;
        if (player == null)
            return;
        View.gamePlayerNameLabel.Written = player.name ?? "";
        View.playerEarnMoneyLabel.text = money is { } earned ? MissionMoney.Format(earned) : "";
        View.gameplayRankNumberLabelPro.value = $"{place}";
        View.gameplayRankNumberGroup.SetClass("first", place == 1);
        View.gamePlayerNameLabel.SetClass("accent", player.entityId == DataManager.PlayerEntityId);
    }
}
