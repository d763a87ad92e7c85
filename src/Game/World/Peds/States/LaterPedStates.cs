namespace Veyra.World.Peds;

/// Nobody is ever in it: one throws while one does something else. It keeps its number, since the others' games go by the places in the list.
public sealed class PedThrownState : PedMoveState
{
    public override void UpdateSubState(int subStateId) { }
}

public sealed class PedFallOffSurfCarState : PedCrashState;
