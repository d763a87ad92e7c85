namespace Veyra.World.Peds;

/// Something that another player does. It moves his limbs; where he is, only his record says.
public abstract class PedStateBase : FsmState<PedController>
{
    /// His feet find the ground under them.
    public virtual bool IsOnGround => true;

    public virtual bool LeavesHandsFree => true;

    protected PedAnimationComp Animation => Owner.AnimationComp;

    protected PedFsmComp States => Owner.FsmComp;

    /// What he is busy with within the state, by the numbers of the player's own state.
    public virtual void UpdateSubState(int subStateId) { }
}
