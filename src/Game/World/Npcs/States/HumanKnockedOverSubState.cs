namespace Veyra.World.Npcs;

/// A vehicle has hit him: he flies a little and lies there. Whether he gets up again the server says, or nobody does.
public sealed class HumanKnockedOverSubState : HumanReflexSubState
{
    const string Fall = "Animation/Transitions/Npc/Male/GroundPosture/anim_npc_male_fallDown.asset";

    /// Kilometres an hour.
    public Vector3 Speed { get; set; }

    public override bool IsDown => true;

    public override void OnEnter()
    {
        base.OnEnter();
        Owner.DialogueComp.Cry();
        Carry(Speed * 0.06f, 0.7f);
        PlayOnce(Fall);
    }

    protected override void End()
    {
        if (Owner.FsmComp.StaysDown)
            Fsm.ChangeState<HumanGroundIdleSubState>();
        else
            Fsm.ChangeState<HumanStandUpFromGroundSubState>();
    }
}
