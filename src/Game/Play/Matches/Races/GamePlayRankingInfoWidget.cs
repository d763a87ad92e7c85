namespace Veyra.Play.Matches;

/// <summary>A player or a team in the ranking during a race.</summary>
public sealed class GamePlayRankingInfoWidget : UIWidget<GamePlayRankingInfoWidgetView>
{
    public void Hide() => RootElement!.IsShown = false;

    /// <summary>Shows a player; null shows the number of the team instead. Money is only shown if it isn't null.</summary>
    public void Show(string? player, int team, bool isOwn, int place, int? money)
    {
        RootElement!.IsShown = true;
        if (player == null)
            View.gamePlayerNameLabel.text = Phrase.Of("Race_Team", team);
        else
            View.gamePlayerNameLabel.Written = player;
        View.gamePlayerNameLabel.SetClass("accent", isOwn);
        View.playerEarnMoneyLabel.text = money is { } earned ? MissionMoney.Format(earned) : "";
        View.gameplayRankNumberLabelPro.value = $"{place}";
        View.gameplayRankNumberGroup.SetClass("first", place == 1);
    }
}
