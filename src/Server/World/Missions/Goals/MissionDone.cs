namespace Veyra.Server.World;

/// All of them have done another one before.
sealed class MissionDone(RunStage stage, int mission) : Goal
{
    internal override bool Holds => stage.Players.All(player => stage.Run.HasDone(player, mission));
}
