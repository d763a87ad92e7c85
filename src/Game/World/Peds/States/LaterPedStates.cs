namespace Veyra.World.Peds;

/// <summary>Never entered, because throwing doesn't interrupt other states. Kept since clients exchange the index of a state.</summary>
public sealed class PedThrownState : PedMoveState
{
    public override void UpdateSubState(int subStateId) { }
}

public sealed class PedFallOffSurfCarState : PedCrashState;
