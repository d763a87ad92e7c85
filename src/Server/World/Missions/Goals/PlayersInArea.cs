using Veyra.Server.Authored;

namespace Veyra.Server.World;

/// One of them is there, or all are.
sealed class PlayersInArea(AreaCondition condition, RunStage stage, IReadOnlyList<RunPlayer> players, bool mustAll) : Goal
{
    internal override int Most => mustAll ? players.Count : 1;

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

    /// Where each has a place of his own, he is shown that one.
    internal override IEnumerable<Mark> MarksOf(RunPlayer player) => players.Contains(player) ? Marks : [];
}
