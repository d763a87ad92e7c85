/*
 * Splits the movement on the ground into phases with a small state machine inside MoveState.
 * ConfigureSubStates wires the phases once, Start picks the first one, and the update methods then
 * compare the input with the bands of PlayerStateBase and fire triggers. Start and stop phases
 * play one clip and move on when it ends, or earlier if the input changes. The phases choose the
 * animations, while MoveState derives the actual speed from them.
 */
using System.Numerics;
using Veyra.Base.Authored;
using Key = Veyra.Config.ConfigEnum.TransitionKey;

namespace Veyra.World.Player;

public sealed partial class MoveState
{
    /// <summary>Time in the cycle of the walking animations at which the left foot is in front.</summary>
    const float LeftFoot = 0.5f;

    /// <summary>
    /// Seconds of uninterrupted sprinting after which CheckPlayerSprint is sent with true.
    /// </summary>
    const float ContinuousSprintCheckTime = 1.5f;

    readonly FastFsm<SubState, SubStateTrigger> subFsm = new();
    /// <summary>
    /// Seconds since the current run start began. It decides whether letting go leads to Idle or to
    /// a stop clip.
    /// </summary>
    float moveStartTime;
    float continuousSprintTime;
    /// <summary>
    /// True until the event for the current sprint has been sent, so that it goes out once per
    /// sprint.
    /// </summary>
    bool needCheckSprint;

    /// <summary>Phases of the movement. The numbers are sent to other clients, so they must not change.</summary>
    public enum SubState
    {
        Move, RunStartLeft, RunStartRight, WalkStopLeft, WalkStopRight, RunStopLeft, RunStopRight, Idle,
        RunTurnBackLeft, RunTurnBackRight, SprintTurnBackLeft, SprintTurnBackRight, Sprint,
    }

    /// <summary>Each trigger leads to the sub-state of the same name.</summary>
    public enum SubStateTrigger
    {
        /// <summary>
        /// The order must match SubState, because Configure casts one enum to the other. Each Right
        /// must directly follow its Left, because FootInFront adds 1.
        /// </summary>
        Move, RunStartLeft, RunStartRight, WalkStopLeft, WalkStopRight, RunStopLeft, RunStopRight, Idle,
        RunTurnBackLeft, RunTurnBackRight, SprintTurnBackLeft, SprintTurnBackRight, Sprint,
    }

    /// <summary>
    /// A phase can only be left for the targets listed here, so a new Fire call in an update method
    /// needs its target in the list too.
    /// </summary>
    void ConfigureSubStates()
    {
        Configure(SubState.Move, EnterMove, UpdateMove, SubState.WalkStopLeft, SubState.WalkStopRight, SubState.RunStopLeft,
            SubState.RunStopRight, SubState.Sprint, SubState.Idle);
        Configure(SubState.Idle, EnterIdle, UpdateIdle, SubState.Move, SubState.RunStartLeft, SubState.RunStartRight, SubState.Sprint);
        // Leaving the sprint sends false even if it was too short for true to have been sent.
        Configure(SubState.Sprint, EnterSprint, UpdateSprint, SubState.Move, SubState.RunStopLeft, SubState.RunStopRight, SubState.Idle)
            .OnExit(() => Owner.EventComp.SendEvent(EntityEventId.CheckPlayerSprint, false));
        foreach (var (state, key) in new[]
            { (SubState.RunStartLeft, Key.BaseRunStartLeft), (SubState.RunStartRight, Key.BaseRunStartRight) })
            Configure(state, () => EnterRunStart(key), time => UpdateRunStart(key, time), SubState.Move, SubState.Idle,
                SubState.RunStopLeft, SubState.RunStopRight)
                .OnExit(() => Animation.SetTransitionEndEvent(key, null));
        // The exit handler removes the end callback, so that a clip that was interrupted can't
        // fire Idle in a later phase.
        foreach (var (state, key) in new[]
        {
            (SubState.WalkStopLeft, Key.BaseWalkStopLeft), (SubState.WalkStopRight, Key.BaseWalkStopRight),
            (SubState.RunStopLeft, Key.BaseRunStopLeft), (SubState.RunStopRight, Key.BaseRunStopRight),
        })
            Configure(state, () => EnterStop(key), _ => UpdateStop(key), SubState.Idle, SubState.Move, SubState.RunStartLeft,
                SubState.RunStartRight)
                .OnExit(() => Animation.SetTransitionEndEvent(key, null));
    }

    FastFsm<SubState, SubStateTrigger>.TransitionConfig Configure(SubState state, Action enter, Action<float> update,
        params ReadOnlySpan<SubState> next)
    {
        // The config is returned so that callers can add an exit handler.
        var config = subFsm.Configure(state).OnEnter(enter).OnUpdate(update);
        foreach (var target in next)
            config.Permit(target, (SubStateTrigger)target);
        return config;
    }

    /// <summary>Starts with the sub-state that fits the current input and the previous state.</summary>
    void Start()
    {
        // Reads the velocity from the fall, so Start must run before OnEnter sets the velocity to
        // zero. Height is left out, as only the horizontal speed calls for a running stop.
        var landsFast = States.LastState is ActionJumpState or FallingState
            && new Vector2(Move.Velocity.X, Move.Velocity.Z).Length() > moveStateConfig.landingRunStopSpeed;
        (velocity, var phase) = Input.CurMoveState switch
        {
            PlayerInputComp.MoveState.Walk => (0.3f, SubState.Move),
            PlayerInputComp.MoveState.Run => (0.7f, SubState.Move),
            PlayerInputComp.MoveState.Sprint => (1, SubState.Sprint),
            _ => (0, landsFast ? (SubState)FootInFront(SubStateTrigger.RunStopLeft) : SubState.Idle),
        };
        subFsm.Start(phase);
    }

    /// <summary>
    /// With the left foot in front the trigger stays as it is, otherwise the next number is taken:
    /// RunStopLeft is 5, so 6 gives RunStopRight.
    /// </summary>
    SubStateTrigger FootInFront(SubStateTrigger left) => Animation.IsLeftFootInFront ? left : left + 1;

    void Fire(SubStateTrigger trigger)
    {
        // Callbacks and updates may still arrive after another player state has taken over. They
        // must not move the phases then.
        if (States.CurrentState == this)
            subFsm.Fire(trigger);
    }

    /// <summary>Plays an animation. Returns false if it is missing, so that the caller can go on with the next step.</summary>
    bool Play(Key key)
    {
        if (Animation.Play(key) == null)
            return false;
        Animation.SetSpeed(key, MoveAnimationSpeed);
        return true;
    }

    void EnterIdle()
    {
        TellSteadiness(DiffusionState.Stand);
        Play(Key.BaseMove);
        Animation.SetParameter(Key.BaseMove, default);
    }

    void UpdateIdle(float deltaTime)
    {
        if (IsBlocked)
            return;
        // Push is a squared length, so the limits 0.64 and 0.16 mean stick deflections of 0.8 and
        // 0.4. A hindered player fails the first two checks and starts with Move, however strong
        // the input is.
        if (Push > RunBand && !IsHindered)
            Fire(SubStateTrigger.Sprint);
        else if (Push > WalkBand && !IsHindered)
            Fire(FootInFront(SubStateTrigger.RunStartLeft));
        else if (Push > Still)
            Fire(SubStateTrigger.Move);
        SetBodyIncline();
    }

    void EnterMove()
    {
        Play(Key.BaseMove);
        Animation.SetParameter(Key.BaseMove, new Vector2(velocity, 0));
        Animation.SetNormalizedTime(Key.BaseMove, PhaseOf(Key.Sprint));
    }

    void UpdateMove(float deltaTime)
    {
        // The blend value shows how fast the legs really move, whatever the input was. At 0.3 the
        // walking stop fits, at 0.5 already the running stop.
        var blend = Animation.GetParameter(Key.BaseMove).X;
        if (Push < Still)
            Fire(FootInFront(blend <= 0.3f + Slack ? SubStateTrigger.WalkStopLeft : SubStateTrigger.RunStopLeft));
        else if (IsBlocked)
            Fire(SubStateTrigger.Idle);
        else if (Push > RunBand && !IsHindered)
            Fire(SubStateTrigger.Sprint);
        else
        {
            // Eases the legs towards the field velocity, which OnUpdate has already adapted to
            // input and obstacles.
            Animation.SetParameter(Key.BaseMove, new Vector2(AnimationComp.Ease(blend, velocity, 0.3f, deltaTime), 0));
            SetBodyIncline();
        }
    }

    void EnterRunStart(Key key)
    {
        TellSteadiness(DiffusionState.Run);
        moveStartTime = 0;
        if (!Play(key))
            Fire(SubStateTrigger.Move);
        Animation.SetTransitionEndEvent(key, () => Fire(SubStateTrigger.Move));
    }

    void UpdateRunStart(Key key, float deltaTime)
    {
        moveStartTime += deltaTime;
        if (IsBlocked)
            Fire(SubStateTrigger.Idle);
        // The first tenth of the clip is always shown, even if the input is released at once.
        if (Animation.GetNormalizedTime(key) < 0.1f)
            return;
        // Letting go within half a second returns to Idle, since the player has hardly gained
        // speed. Later a stop clip brakes the run.
        if (Push <= Still)
            Fire(moveStartTime < 0.5f ? SubStateTrigger.Idle : FootInFront(SubStateTrigger.RunStopLeft));
        else if (Push <= WalkBand)
            Fire(SubStateTrigger.Move);
        else
            SetBodyIncline();
    }

    void EnterStop(Key key)
    {
        TellSteadiness(DiffusionState.Stand);
        // Takes away the lean, which would otherwise stay on top of the stop clip.
        Animation.SetLayerWeight(AnimLayers.AdditiveBodyDefault, 0);
        // Must come before Play, because it reads the gait that is still playing.
        var landed = SecondsSinceLanding(key);
        if (!Play(key))
        {
            Fire(SubStateTrigger.Idle);
            return;
        }
        // Skips the part of the stop clip that the gait has already shown. With 0.12 s since
        // landing and a clip of 1.2 s, it starts at 0.1. A clip that is already under way keeps
        // its time.
        if (Animation.GetNormalizedTime(key) == 0)
            Animation.SetNormalizedTime(key, landed / Animation.GetLength(key));
        Animation.SetTransitionEndEvent(key, () => Fire(SubStateTrigger.Idle));
    }

    /// <summary>
    /// Returns the seconds since the foot has landed, because the animations for stopping start at that moment. 0 if no foot has just
    /// landed.
    /// </summary>
    float SecondsSinceLanding(Key stop)
    {
        var gait = Animation.IsPlaying(Key.Sprint) ? Key.Sprint : Key.BaseMove;
        if (!Animation.IsPlaying(gait))
            return 0;
        // Shifts the cycle so that 0 is the landing of the foot in question. For a left stop, time
        // 2.6 becomes 2.1 and then 0.1, which in a cycle of 1 s means 0.1 s. Time 0.4 becomes -0.1
        // and then 0.9, which is past the limit of 0.3 and gives 0.
        var phase = Animation.GetNormalizedTime(gait) - (stop is Key.BaseRunStopLeft or Key.BaseWalkStopLeft ? LeftFoot : 0);
        phase -= MathF.Floor(phase);
        return phase < 0.3f ? phase * Animation.GetLength(gait) : 0;
    }

    void UpdateStop(Key key)
    {
        // New input can break off the stop, but not in its first tenth. Walking goes directly to
        // Move, anything faster through a run start.
        if (Animation.GetNormalizedTime(key) >= 0.1f && Push > Still && !IsBlocked)
            Fire(Push <= WalkBand ? SubStateTrigger.Move : FootInFront(SubStateTrigger.RunStartLeft));
    }

    /// <summary>
    /// Returns the start time for an animation, so that the feet continue their current step. A standing player starts with the leading
    /// foot.
    /// </summary>
    float PhaseOf(Key gait) =>
        Animation.IsPlaying(gait) && wantedSpeed > 1 ? Animation.GetNormalizedTime(gait) % 1 : Animation.IsLeftFootInFront ? LeftFoot : 0;

    void EnterSprint()
    {
        TellSteadiness(DiffusionState.Sprint);
        Play(Key.Sprint);
        // Continues the step of the walk or run, so that the feet don't jump when the clip
        // changes.
        Animation.SetNormalizedTime(Key.Sprint, PhaseOf(Key.BaseMove));
        continuousSprintTime = 0;
        needCheckSprint = true;
    }

    void UpdateSprint(float deltaTime)
    {
        if (Push < Still)
            Fire(FootInFront(SubStateTrigger.RunStopLeft));
        else if (IsBlocked)
            Fire(SubStateTrigger.Idle);
        else if (Push <= RunBand || IsHindered)
        {
            // Reported here because EnterMove doesn't report anything, and the gun would otherwise
            // keep the spread of sprinting.
            TellSteadiness(DiffusionState.Run);
            Fire(SubStateTrigger.Move);
        }
        else
        {
            SetBodyIncline();
            continuousSprintTime += deltaTime;
            // Both conditions are needed: the first ends the check after the event, the second
            // waits for the 1.5 seconds.
            if (!needCheckSprint || continuousSprintTime < ContinuousSprintCheckTime)
                return;
            needCheckSprint = false;
            Owner.EventComp.SendEvent(EntityEventId.CheckPlayerSprint, true);
        }
    }
}
