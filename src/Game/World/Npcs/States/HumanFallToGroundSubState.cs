namespace Veyra.World.Npcs;

/// Beaten: down he goes.
public sealed class HumanFallToGroundSubState : HumanSubState
{
    const string Fall = "Animation/Transitions/Npc/Male/GroundPosture/anim_npc_male_fallDown.asset";

    public override bool IsDown => true;

    public override void OnEnter()
    {
        base.OnEnter();
        PlayOnce(Fall);
    }

    protected override void End() => Fsm.ChangeState<HumanGroundIdleSubState>();
}
