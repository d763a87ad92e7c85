namespace Veyra.Server.World;

/// <summary>Holds if all players have won a certain mission before.</summary>
sealed class MissionDone(RunStage stage, int mission) : Goal
{
    internal override bool Holds => stage.Players.All(player => stage.Run.HasDone(player, mission));
}
