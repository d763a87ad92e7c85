/*
 * Plays the get-up animation once, then the base class's timer returns the NPC to standing.
 */
namespace Veyra.World.Npcs;

public sealed class HumanStandUpFromGroundSubState : HumanSubState
{
    const string GetUp = "Animation/Transitions/Npc/Male/GroundPosture/anim_npc_male_getUp_ground.asset";

    public override bool IsDown => true;

    public override void OnEnter()
    {
        // Resets the timer, so it must precede PlayOnce.
        base.OnEnter();
        PlayOnce(GetUp);
    }
}
