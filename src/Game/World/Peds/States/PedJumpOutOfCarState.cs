/*
 * Plays the jump once on entry, with the body IK off so that it doesn't alter the animated pose.
 */
using Key = Veyra.Config.ConfigEnum.TransitionKey;

namespace Veyra.World.Peds;

/// <summary>Another player jumps out of a moving car.</summary>
public sealed class PedJumpOutOfCarState : PedStateBase
{
    public override bool IsOnGround => false;

    public override bool LeavesHandsFree => false;

    public override void OnEnter()
    {
        Animation.SetBodyIKWeight(0);
        Animation.PlayFromStart(Key.JumpOutOfVechicle);
    }
}
