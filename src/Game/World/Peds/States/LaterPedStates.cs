namespace Veyra.World.Peds;

// They have their numbers already, since the others' games say them. Until then he stands or goes.

public abstract class PedLaterState : PedMoveState
{
    public override void UpdateSubState(int subStateId) { }
}

[StandIn("weapons")] public sealed class PedThrownState : PedLaterState;
public sealed class PedFallOffSurfCarState : PedCrashState;
