namespace Veyra.World.Peds;

/// <summary>
/// This state is never entered, because throwing doesn't interrupt other states. It stays in the list, since clients exchange the index of
/// a state.
/// </summary>
public sealed class PedThrownState : PedMoveState
{
    public override void UpdateSubState(int subStateId) { }
}

public sealed class PedFallOffSurfCarState : PedCrashState;
