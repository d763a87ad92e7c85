/*
 * Turns each reported sub-state into a jump animation, and remembers whether the jump began from
 * standing. Entering the state plays nothing by itself; UpdateSubState does.
 */
using Phase = Veyra.World.Player.ActionJumpState.SubState;
using Key = Veyra.Config.ConfigEnum.TransitionKey;

namespace Veyra.World.Peds;

/// <summary>Another player jumps.</summary>
public sealed class PedActionJumpState : PedStateBase
{
    public override bool IsOnGround => false;

    public bool IsFromStanding { get; private set; }

    public override void UpdateSubState(int subStateId)
    {
        var phase = (Phase)subStateId;
        IsFromStanding = phase is Phase.StandJumpLaunch or Phase.StandJumpLoop;
        // Any value not listed falls through to the moving loop, so an unexpected index still
        // shows a jump.
        Animation.PlayFromStart(phase switch
        {
            Phase.StandJumpLaunch => Key.JumpLaunchStand,
            Phase.StandJumpLoop => Key.JumpLoopStand,
            Phase.MoveJumpLaunch or Phase.HoldGunJumpLaunch => Key.JumpLaunchMove,
            _ => Key.JumpLoopMove,
        });
    }
}
