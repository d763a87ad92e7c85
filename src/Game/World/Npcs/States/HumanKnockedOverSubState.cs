namespace Veyra.World.Npcs;

/// <summary>The NPC is thrown to the ground by a vehicle. It gets up again unless the server's record keeps it down.</summary>
public sealed class HumanKnockedOverSubState : HumanReflexSubState
{
    const string Fall = "Animation/Transitions/Npc/Male/GroundPosture/anim_npc_male_fallDown.asset";

    /// <summary>Speed of the impact in kilometres per hour.</summary>
    public Vector3 Speed { get; set; }

    /// <summary>Way in metres to the side of the vehicle, which drives on.</summary>
    public Vector3 Aside { get; set; }

    public override bool IsDown => true;

    public override void OnEnter()
    {
        base.OnEnter();
        Owner.DialogueComp.Cry();
        Carry(Speed * 0.06f + Aside, 0.5f);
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
