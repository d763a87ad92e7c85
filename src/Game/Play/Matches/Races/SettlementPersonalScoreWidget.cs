/*
 * Fills one row of the results with a player's name, income and score. The two public methods
 * differ only in the team number, and both leave the rest to Fill.
 */
using Veyra.Base.Authored;

namespace Veyra.Play.Matches;

/// <summary>Shows a player's result in a race or a delivery, and the income.</summary>
public sealed class SettlementPersonalScoreWidget : UIWidget<SettlementPersonalScoreWidgetView>
{
    public void SetSinglePlayerInfo(GamePlayerData player)
    {
        View.teamnumberGroup.IsShown = false;
        Fill(player);
    }

    public void SetMultiPlayerInfo(GamePlayerData player, int team)
    {
        View.teamnumberGroup.IsShown = true;
        View.teamnumberLabel.text = $"{team}";
        Fill(player);
    }

    /// <summary>
    /// The score depends on the present mission's type: pizza and taxi show extraParam1, a race the
    /// text from Places. Without a mission, or with another type, both labels are emptied.
    /// </summary>
    void Fill(GamePlayerData player)
    {
        View.playerNameLabel.Written = player.name ?? "";
        View.getTokenLabel.text = MissionMoney.Format(player.money);
        RootElement!.SetClass("player", player.entityId == DataManager.PlayerEntityId);
        (View.scoreTypeLabel.text, View.scoreValueLabel.text) = MissionManager.curMissionCfg?.missionType switch
        {
            MissionType.DeliveryPizza => ("#Settlement_Pizza", $"{player.extraParam1}"),
            MissionType.Taxi => ("#Settlement_taxi", $"{player.extraParam1}"),
            MissionType.Race => ("#Settlement_Race", Places.ResultOf(player)),
            _ => ("", ""),
        };
    }
}
