using Veyra.Base.Authored;
using Phase = Veyra.World.Player.MoveState.SubState;
using Key = Veyra.Config.ConfigEnum.TransitionKey;

namespace Veyra.World.Peds;

/// <summary>Another player stands or moves on the ground. Starts, stops and leans are shown as on that player's client.</summary>
public class PedMoveState : PedStateBase
{
    /// <summary>Speed in metres per second from which the player leans into curves.</summary>
    const float Walks = 0.2f;

    /// <summary>Phases with an animation that plays once. All other phases play a standing, walking or running loop.</summary>
    static readonly Dictionary<Phase, Key> steps = new()
    {
        [Phase.RunStartLeft] = Key.BaseRunStartLeft, [Phase.RunStartRight] = Key.BaseRunStartRight,
        [Phase.WalkStopLeft] = Key.BaseWalkStopLeft, [Phase.WalkStopRight] = Key.BaseWalkStopRight,
        [Phase.RunStopLeft] = Key.BaseRunStopLeft, [Phase.RunStopRight] = Key.BaseRunStopRight,
    };

    MoveStateConfig config = new();
    Phase phase;
    bool playingLandAnim;

    public override void OnEnter()
    {
        config = StateConfigManager.Get<MoveStateConfig>("MoveState");
        phase = Phase.Idle;
        playingLandAnim = TryShowLanding(() => playingLandAnim = false);
    }

    public override void UpdateSubState(int subStateId)
    {
        phase = (Phase)subStateId;
        if (steps.TryGetValue(phase, out var step))
            Animation.PlayFromStart(step);
    }

    public override void OnUpdate(float deltaTime)
    {
        if (phase == Phase.Sprint)
            Animation.Play(Key.Sprint);
        else if (!steps.ContainsKey(phase))
            Animation.PlayPace();
        Lean();
    }

    public override void OnExit() => Animation.SetLayerWeight(AnimLayers.AdditiveBodyDefault, 0);

    /// <summary>Leans the body into the curve, in proportion to its turning speed.</summary>
    void Lean()
    {
        var lean = Owner.TransformComp.Speed < Walks ? 0
            : Math.Clamp(Owner.TransformComp.TurnSpeed * Time.StepLength / config.rotationInterpolationSpeed / 60, -1, 1);
        if (Math.Abs(lean) > 0.05f)
        {
            playingLandAnim = false;
            Animation.SetLayerWeight(AnimLayers.AdditiveBodyDefault, Math.Abs(lean));
            Animation.Play(lean > 0 ? Key.AdditiveBodyInclineRight : Key.AdditiveBodyInclineLeft, AnimLayers.AdditiveBodyDefault);
        }
        else if (!playingLandAnim)
            Animation.SetLayerWeight(AnimLayers.AdditiveBodyDefault, 0);
    }
}
