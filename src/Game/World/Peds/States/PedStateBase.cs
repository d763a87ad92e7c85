using Veyra.Base.Authored;
using Key = Veyra.Config.ConfigEnum.TransitionKey;

namespace Veyra.World.Peds;

/// Something that another player does. It moves his limbs; where he is, only his record says.
public abstract class PedStateBase : FsmState<PedController>
{
    /// His feet find the ground under them.
    public virtual bool IsOnGround => true;

    public virtual bool LeavesHandsFree => true;

    protected PedAnimationComp Animation => Owner.AnimationComp;

    protected PedFsmComp States => Owner.FsmComp;

    /// What he is busy with within the state, by the numbers of the player's own state.
    public virtual void UpdateSubState(int subStateId) { }

    /// When he has come down, his knees give; the legs go on as they do. False when he comes from somewhere else than the air.
    protected bool TryShowLanding(Action? onEnd = null)
    {
        // Metres a second up to which he stands, walks and runs.
        const float still = 0.2f, walking = 2.5f, running = 5;
        if (FromState is not (PedActionJumpState or PedFallingState))
            return false;
        var config = StateConfigManager.Get<MoveStateConfig>("MoveState");
        var fromStanding = (FromState as PedActionJumpState)?.IsFromStanding == true;
        if (Animation.PlayFromStart(fromStanding ? Key.JumpSituLand : Key.JumpLandAdditive, AnimLayers.AdditiveBodyDefault) is not { } landing)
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
