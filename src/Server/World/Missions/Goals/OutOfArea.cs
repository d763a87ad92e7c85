namespace Veyra.Server.World;

/// <summary>Holds when all players have left an area.</summary>
sealed class OutOfArea(RunStage stage, string area) : Goal
{
    internal override bool Holds => stage.Players.Any(static player => player.IsHere)
        && stage.Players.All(player => !player.IsHere || !stage.Run.IsIn(area, player.Place));
}
