using Veyra.Base.Authored;

namespace Veyra.World.Peds;

/// <summary>Another player carries a heavy object overhead.</summary>
public sealed class PedHoldUpState : PedStateBase
{
    const string HoldUp = "Animation/Transitions/Player/HoldUp/anim_chr_hold_up_loop.asset";

    public override bool LeavesHandsFree => false;

    public override void OnEnter()
    {
        Animation.SetLayerWeight(AnimLayers.Arms, 1);
        Animation.Play(HoldUp, AnimLayers.Arms);
    }

    public override void OnUpdate(float deltaTime) => Animation.PlayPace();

    public override void OnExit()
    {
        // If the animation weren't stopped, the arms would be raised again with the next change of weapons.
        Animation.Stop(AnimLayers.Arms);
        Animation.SetLayerWeight(AnimLayers.Arms, 0);
    }
}
