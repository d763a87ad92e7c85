/*
 * Shows one team's rank, as a champion picture or a coloured number, and a row for each member.
 * SetTeamInfo creates the rows one at a time and keeps them in players, which OnClear clears.
 */
using Engine.Interface;

namespace Veyra.Play.Matches;

/// <summary>Shows a team's place and its members after a race.</summary>
public sealed class SettlementRankBoardWidget : UIWidget<SettlementRankBoardWidgetView>
{
    static readonly Color second = ColorEx.FromHex("#9DC6EC"), third = ColorEx.FromHex("#EC702D"), other = ColorEx.FromHex("#7A61D8");

    readonly List<SettlementPersonalScoreWidget> players = [];

    public async Task SetTeamInfo(GameTeamData team, bool isSingle)
    {
        var isFirst = team.rank == 1;
        View.championImage.Style.Visibility = isFirst ? Visibility.Visible : Visibility.Hidden;
        View.rankNumberStatusGroup.Style.Visibility = isFirst ? Visibility.Hidden : Visibility.Visible;
        View.rankNumberStatusGroup.Style.BackgroundColor = team.rank switch { 2 => second, 3 => third, _ => other };
        // A rank of 0 or less gives a dash on the colour for other places.
        View.rankNumberLabelPro.value = team.rank > 0 ? $"{team.rank}" : "–";
        // The copy keeps the loop valid if the member list changes while a row is being created.
        foreach (var player in team.playerList.ToArray())
        {
            if (await UIManager.CreateWidget<SettlementPersonalScoreWidget>() is not { } row)
                continue;
            // The row is recorded before the view is checked, so that the clearing below includes
            // it.
            players.Add(row);
            if (!HasView)
            {
                MuiUtil.ClearWidgets(players);
                return;
            }
            if (isSingle)
                row.SetSinglePlayerInfo(player);
            else
                row.SetMultiPlayerInfo(player, team.teamNumber);
            View.personalScoreBoardGroup.Add(row.RootElement!);
        }
    }

    protected override void OnClear() => MuiUtil.ClearWidgets(players);
}
