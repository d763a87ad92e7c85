/*
 * Moves the player through water on two tracks that both start from the input. On each frame Steer
 * turns it into a trigger for _subFsm, whose substates choose the clips and feed their parameters.
 * In the physics callbacks UpdateVelocity and UpdateRotation read the input themselves and don't
 * look at the substate. The water component tells where the surface is, which decides how he
 * floats and when he may jump out or must go back to MoveState.
 */
using System.Numerics;
using Engine;
using Veyra.Framework.Lib;
using Veyra.Framework.Manager;
using Veyra.Framework.UI;
using Veyra.Gameplay.Modules.UI;
using Veyra.MLogRuntime;

namespace Veyra.Gameplay.Modules.BigWorld.PlayerFsm;

/// In water, in all directions.
[StandIn("weapons in hand")]
public sealed class SwimmingState : PlayerStateBase
{
    const string Clips = "Animation/Transitions/Player/Swimming/anim_chr_swimming_";
    const string StartClip = Clips + "start.asset", IdleClip = Clips + "idle.asset", MoveClip = Clips + "run.asset", SprintClip = Clips + "sprint.asset";

    const float _swimSpeed = 3, _swimSprintSpeed = 5, _waterResistance = 0.8f;

    /// How deep his feet are when he swims at the surface.
    const float FloatingDepth = 1.35f;

    /// Metres a second by which he comes up when he doesn't dive.
    const float Buoyancy = 1.4f;

    /// Share of a fall that the water takes in each physics step.
    const float Drag = 0.25f;

    readonly FastFsm<SubState, SubStateTrigger> _subFsm = new();

    /// How hard he pulls.
    float _velocity;

    /// <summary>
    /// Either the stick's way in X and Y, or up or down in Y alone. It feeds the clip parameters
    /// and not the movement.
    /// </summary>
    Vector3 _swimDirection;

    public enum SubState { SwimmingIdle, SwimmingMove, SwimmingSprint, SwimmingStart, SwimmingStop }

    public enum SubStateTrigger { Idle, Move, Sprint, Start, Stop }

    public SubState CurrentSubState => _subFsm.CurrentState;

    public override void OnInit()
    {
        // Steer fires on each frame, so a substate that is already on gets its own trigger again,
        // for which no transition is listed in these chains.
        _subFsm.Configure(SubState.SwimmingStart).OnEnter(EnterStart)
            .Permit(SubState.SwimmingIdle, SubStateTrigger.Idle).Permit(SubState.SwimmingMove, SubStateTrigger.Move).Permit(SubState.SwimmingSprint, SubStateTrigger.Sprint);
        _subFsm.Configure(SubState.SwimmingIdle).OnEnter(() => Animation.Play(IdleClip))
            .Permit(SubState.SwimmingMove, SubStateTrigger.Move).Permit(SubState.SwimmingSprint, SubStateTrigger.Sprint);
        _subFsm.Configure(SubState.SwimmingMove).OnEnter(() => Animation.Play(MoveClip)).OnUpdate(_ => Animation.SetParameter(MoveClip, Stroke))
            .Permit(SubState.SwimmingIdle, SubStateTrigger.Idle).Permit(SubState.SwimmingSprint, SubStateTrigger.Sprint);
        _subFsm.Configure(SubState.SwimmingSprint).OnEnter(() => Animation.Play(SprintClip)).OnUpdate(_ => Animation.SetParameter(SprintClip, new Vector2(_swimDirection.X, _swimDirection.Y)))
            .Permit(SubState.SwimmingIdle, SubStateTrigger.Idle).Permit(SubState.SwimmingMove, SubStateTrigger.Move);
    }

    public override void OnEnter()
    {
        Animation.SetBodyIKWeight(0);
        States.SetCanOccupyHandsState(true);
        HideRollAndCrouchButtons();
        _subFsm.Start(SubState.SwimmingStart);
        Owner.Motor.SetGroundSolvingActivation(false);
    }

    public override void OnUpdate(float deltaTime)
    {
        // With input locked the last substate and its clip stay on, while UpdateVelocity takes the
        // input as none and lets him float up.
        if (Input.CanInput)
            Steer();
        _subFsm.Update(deltaTime);
        if (!IsInWater)
            States.ChangeState<MoveState>();
        else if (Input.IsJump && IsAtSurface)
            States.ChangeState<ActionJumpState>();
    }

    /// <summary>
    /// Takes back what OnEnter changed: the body IK weight, the two buttons and the ground solving.
    /// A new change in OnEnter that must not outlast the swim belongs here too.
    /// </summary>
    public override void OnExit()
    {
        base.OnExit();
        Animation.SetBodyIKWeight(1);
        ShowRollAndCrouchButtons();
        Owner.Motor.SetGroundSolvingActivation(true);
    }

    public override void UpdateVelocity(PlayerMoveComp comp, ref Vector3 velocity, float deltaTime)
    {
        var up = !Input.CanInput ? 0 : Input.SwimOn ? 1 : Input.SwimDown ? -1 : 0;
        var direction = (Input.CanInput && Push >= Still ? comp.ToWorld(Input.MovementXy) : default) + Vector3.UnitY * up;
        // 3 * 0.8 gives 2.4 metres a second, and 5 * 0.8 gives 4 in a sprint.
        var speed = (Input.SwimSprint ? _swimSprintSpeed : _swimSpeed) * _waterResistance;
        // Kept before it is overwritten, for the plunge below: a fall of -10 with a wanted 1.4
        // becomes -10 + 0.25 * 11.4 = -7.15 in the first step.
        var fall = velocity.Y;
        // Normalized, so that swimming ahead and up at once isn't faster than either alone. A zero
        // direction is taken out first, as normalizing it would give NaN.
        velocity = direction == default ? default : Vector3.Normalize(direction) * speed;
        // The surface holds him: he rises to it by and by, and not out of it.
        var rise = Owner.WaterDetectionComp.WaterSurfaceHeight - FloatingDepth - Owner.Motor.TransientPosition.Y;
        // Applies when he leaves his height alone or when this step would carry him past the
        // floating height. With 0.01 m left and a step of 0.02 s he gets 0.5 metres a second and
        // arrives exactly; above that height he sinks by 1 at most.
        if (up == 0 || velocity.Y * deltaTime > rise)
            velocity.Y = Math.Clamp(rise / deltaTime, -1, up == 0 ? Buoyancy : speed);
        // Who falls in goes under first.
        if (fall < -speed)
            velocity.Y = float.Lerp(fall, velocity.Y, Drag);
    }

    public override void UpdateRotation(PlayerMoveComp comp, ref Quaternion rotation, float deltaTime)
    {
        if (Input.CanInput && Push > Still)
            rotation = TurnTowards(rotation, comp.ToWorld(Input.MovementXy), 5 * deltaTime);
    }

    /// <summary>
    /// There may be no panel yet; ControlPanel.OnShow hides the buttons later if he is still
    /// swimming.
    /// </summary>
    static void HideRollAndCrouchButtons()
    {
        if (UIManager.TryGetPanel<ControlPanel>(PanelEnum.Control, out var panel))
            panel!.HideRollAndCrouchButtons();
        MLog.Debug?.Log(LogModule.Player + " SwimmingState 游泳状态：隐藏翻滚和蹲下按钮");
    }

    static void ShowRollAndCrouchButtons()
    {
        if (UIManager.TryGetPanel<ControlPanel>(PanelEnum.Control, out var panel))
            panel!.ShowRollAndCrouchButtons();
        MLog.Debug?.Log(LogModule.Player + " SwimmingState 退出游泳状态：显示翻滚和蹲下按钮");
    }

    /// <summary>
    /// True with his feet less than 1.55 m deep, which leaves 0.2 m around the floating depth.
    /// </summary>
    bool IsAtSurface => Owner.WaterDetectionComp.InWaterDepth < FloatingDepth + 0.2f;

    /// Up and down look like a gentle stroke ahead.
    Vector2 Stroke => _swimDirection.Y switch
    {
        > 0.5f => new Vector2(0, 0.1f),
        < -0.5f => new Vector2(0, -0.1f),
        _ => new Vector2(_swimDirection.X, _swimDirection.Y) * _velocity,
    };

    void Steer()
    {
        if (Push < Still && !Input.SwimOn && !Input.SwimDown)
        {
            (_velocity, _swimDirection) = (0, default);
            _subFsm.Fire(SubStateTrigger.Idle);
        }
        else if (Input.SwimOn || Input.SwimDown)
        {
            (_velocity, _swimDirection) = (1, Input.SwimOn ? Vector3.UnitY : -Vector3.UnitY);
            // Up and down go before the stick and play the ordinary stroke even in a sprint,
            // though UpdateVelocity still uses the sprint speed.
            _subFsm.Fire(SubStateTrigger.Move);
        }
        else
        {
            // The direction has length 1 and the strength is kept apart: a stick pushed to 0.6
            // gives 0.6, a sprint gives 1.
            var way = Vector2.Normalize(Input.MovementXy);
            (_velocity, _swimDirection) = (Input.SwimSprint ? 1 : Math.Min(Input.MovementXy.Length(), 1), new Vector3(way, 0));
            _subFsm.Fire(Input.SwimSprint ? SubStateTrigger.Sprint : SubStateTrigger.Move);
        }
    }

    void EnterStart()
    {
        if (Animation.Play(StartClip) == null)
            return;
        // While input is locked Steer doesn't run, and this event alone leads from the start to
        // idle.
        Animation.SetTransitionEndEvent(StartClip, () =>
        {
            Animation.SetTransitionEndEvent(StartClip, null);
            _subFsm.Fire(SubStateTrigger.Idle);
        });
    }
}
