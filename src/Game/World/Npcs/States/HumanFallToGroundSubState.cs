namespace Veyra.World.Npcs;

/// <summary>The NPC falls to the ground after losing a fight.</summary>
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
