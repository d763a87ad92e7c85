using Engine.Interface;

namespace Veyra.Play.Matches;

/// Somebody in the list of who is ahead.
public sealed class GamePlayRankingInfoWidget : UIWidget<GamePlayRankingInfoWidgetView>
{
    /// Null leaves the row empty, or the money out of it.
    public void Show(GamePlayerData? player, int place, int? money)
    {
        RootElement!.Style.Display = player == null ? Display.None : Display.Flex;
        if (player == null)
            return;
        View.gamePlayerNameLabel.Written = player.name ?? "";
        View.playerEarnMoneyLabel.text = money is { } earned ? MissionMoney.Format(earned) : "";
        View.gameplayRankNumberLabelPro.value = $"{place}";
        View.gameplayRankNumberGroup.SetClass("first", place == 1);
        View.gamePlayerNameLabel.SetClass("accent", player.entityId == DataManager.PlayerEntityId);
    }
}
