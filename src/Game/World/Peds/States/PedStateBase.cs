using Veyra.Base.Authored;
using Key = Veyra.Config.ConfigEnum.TransitionKey;

namespace Veyra.World.Peds;

/// <summary>Base of another player's states. A state animates the body; the position comes from the server's record.</summary>
public abstract class PedStateBase : FsmState<PedController>
{
    /// <summary>True if the feet are placed on the ground below.</summary>
    public virtual bool IsOnGround => true;

    public virtual bool LeavesHandsFree => true;

    protected PedAnimationComp Animation => Owner.AnimationComp;

    protected PedFsmComp States => Owner.FsmComp;

    /// <summary>Called when the other client reports another sub-state. The numbers are those of the local player's state.</summary>
    public virtual void UpdateSubState(int subStateId) { }

    /// <summary>Plays the landing on top of the leg animation. Returns false if the player didn't come from the air.</summary>
    protected bool TryShowLanding(Action? onEnd = null)
    {
        // Upper speed limits in metres per second for standing, walking and running.
        const float still = 0.2f, walking = 2.5f, running = 5;
        if (FromState is not (PedActionJumpState or PedFallingState))
            return false;
        var config = StateConfigManager.Get<MoveStateConfig>("MoveState");
        var fromStanding = (FromState as PedActionJumpState)?.IsFromStanding == true;
        var movement = fromStanding ? Key.JumpSituLand : Key.JumpLandAdditive;
        if (Animation.PlayFromStart(movement, AnimLayers.AdditiveBodyDefault) is not { } landing)
            return false;
        Animation.ForceSetLayerWeight(AnimLayers.AdditiveBodyDefault, Owner.TransformComp.Speed switch
        {
            < still => fromStanding ? config.landingAdditiveRatio_Idle_StandJump : config.landingAdditiveRatio_Idle,
            < walking => config.landingAdditiveRatio_Walk,
            < running => config.landingAdditiveRatio_Run,
            _ => config.landingAdditiveRatio_Sprint,
        });
        landing.Speed = config.landingAnimationPlaySpeed;
        landing.End = () =>
        {
            landing.End = null;
            landing.Stop();
            onEnd?.Invoke();
        };
        return true;
    }
}
