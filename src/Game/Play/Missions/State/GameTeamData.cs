/*
 * Holds one team of a match, overwritten in place by each update.
 */
using Veyra.Protocol;

namespace Veyra.Play.Missions;

public sealed class GameTeamData
{
    public readonly List<GamePlayerData> playerList = [];
    public int rank;

    /// <summary>Number of the team, starting with 1.</summary>
    public int teamNumber;

    public void UpdateData(GameTeamProto team, int teamIndex)
    {
        rank = team.Rank;
        teamNumber = teamIndex + 1;
        // Makes both lists equally long, so that one index fits both; an entry belongs to a
        // position, not to a player.
        GameInfoData.Fit(playerList, team.PlayerList.Count);
        for (var i = 0; i < playerList.Count; i++)
            playerList[i].UpdateData(team.PlayerList[i]);
    }
}
