/*
 * Holds the lying pose and checks on each update whether the server orders the NPC to aim, which
 * hands over to shooting from the ground.
 */
using Veyra.Base.Authored;

namespace Veyra.World.Npcs;

/// <summary>The NPC lies dazed until the server lets it get up.</summary>
public sealed class HumanGroundIdleSubState : HumanSubState
{
    const string Lie = "Animation/Transitions/Npc/Male/GroundPosture/anim_npc_male_idle_ground.asset";

    public override bool IsDown => true;

    public override void OnEnter()
    {
        base.OnEnter();
        Animation.PlayWithAssetPath(Lie, AnimLayers.Base);
    }

    public override void OnUpdate(float deltaTime)
    {
        // The state makes no other change itself, so getting up must be started from outside.
        if (HumanGroundShootSubState.IsOrdered(Owner))
            Fsm.ChangeState<HumanGroundShootSubState>();
    }
}
