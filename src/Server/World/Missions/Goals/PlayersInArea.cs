using Veyra.Server.Authored;

namespace Veyra.Server.World;

/// <summary>Holds when one of the players is in an area, or when all are.</summary>
sealed class PlayersInArea(AreaCondition condition, RunStage stage, IReadOnlyList<RunPlayer> players, bool mustAll) : Goal
{
    /// <summary>
    /// Number of players who have to be there. If it is all of them, those who have given up or were offline for a while don't count.
    /// </summary>
    internal override int Most => mustAll ? players.Count(player => stage.Players.Contains(player) && stage.Run.Awaits(player)) : 1;

    internal override int Count
    {
        get
        {
            var count = 0;
            foreach (var player in players)
                if (player.IsHere && stage.Run.IsIn(condition.AreaGUID, player.Place))
                    count++;
            return Math.Min(count, Most);
        }
    }

    internal override IEnumerable<Mark> Marks => [stage.Run.MarkOf(condition)];

    /// <summary>Returns the mark only to players who have to go there.</summary>
    internal override IEnumerable<Mark> MarksOf(RunPlayer player) => players.Contains(player) ? Marks : [];
}
