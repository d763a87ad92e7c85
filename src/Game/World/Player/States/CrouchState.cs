/*
 * Shrinks the player's collider on entry, restores it on exit and moves the player slowly in
 * between. UpdateInputs turns a released crouch key, a roll or a tap of the sprint key into a
 * change of state, and a jump press makes the player stand up instead of jumping. All of these
 * first ask HasRoomToStand; entering water doesn't.
 */
using System.Numerics;
using Engine.Physics;

using Key = Veyra.Config.ConfigEnum.TransitionKey;

namespace Veyra.World.Player;

/// <summary>The player crouches. Standing up is only possible where there is enough room.</summary>
public sealed class CrouchState : PlayerStateBase
{
    /// <summary>Radius of the player's collider in metres.</summary>
    const float Radius = 0.3f;

    /// <summary>Height of the standing player's collider in metres.</summary>
    const float StandingHeight = 1.8f;

    /// <summary>Height of the crouching player's collider in metres.</summary>
    const float CrouchingHeight = 0.9f;

    /// <summary>Acceleration in metres per second squared.</summary>
    const float Grip = 20;

    /// <summary>Longest press of the sprint key, in seconds, that counts as a tap and starts a roll.</summary>
    const float LongestTap = 0.25f;

    /// <summary>
    /// Reused by each overlap test to avoid allocating. Only the number of hits matters, so its
    /// size doesn't limit the result.
    /// </summary>
    readonly Collider[] probedColliders = new Collider[8];
    Vector2 moveDirection;
    /// <summary>
    /// Whether the sprint key was down when last examined; comparing it with the key now reveals a
    /// press or a release.
    /// </summary>
    bool isPressedSprint;
    /// <summary>
    /// Time at which the current press of the sprint key began.
    /// </summary>
    float lastSprintTime;

    public override void OnEnter()
    {
        SetHeight(CrouchingHeight);
        moveDirection = default;
        Animation.Play(Key.BaseCrouchMove);
        Animation.SetSpeed(Key.BaseCrouchMove, MoveAnimationSpeed);
        Owner.EventComp.Subscribe(EntityEventId.PlayerJumpInput, OnJumpInput);
        EventManager.SendEvent(PlayerEvents.CrouchState, true);
    }

    public override void OnUpdate(float deltaTime)
    {
        // The animation gets only a forward value, 0 or 0.5, since the body turns towards the
        // movement. Easing avoids a jump between the two.
        var target = Push >= Still ? new Vector2(0, 0.5f) : default;
        moveDirection = new Vector2(0, AnimationComp.Ease(moveDirection.Y, target.Y, 0.2f, deltaTime));
        Animation.SetParameter(Key.BaseCrouchMove, moveDirection);
        TellSteadiness(Push >= Still ? DiffusionState.CrouchWalk : DiffusionState.Crouch);
        UpdateInputs();
        if (IsInWater)
            States.ChangeState<SwimmingState>();
    }

    public override void OnFixedUpdate() => TryChangeFallingState();

    public override void OnExit()
    {
        base.OnExit();
        // Restored whatever ends the state, so that later states find the collider at standing
        // height.
        SetHeight(StandingHeight);
        Owner.EventComp.Unsubscribe(EntityEventId.PlayerJumpInput, OnJumpInput);
        EventManager.SendEvent(PlayerEvents.CrouchState, false);
        // Also sent when a jump press or water ended the crouch, not the crouch key.
        InputManager.InputEvent.SendEvent(InputEventId.Crouch, false);
    }

    public override void UpdateVelocity(PlayerMoveComp comp, ref Vector3 velocity, float deltaTime)
    {
        // In the air the velocity stays untouched. On the ground a step of 0.02 s allows a change
        // of 0.4 m/s.
        if (Owner.Motor.GroundingStatus.IsStableOnGround)
            velocity = Approach(velocity, Push < Still ? default : comp.ToWorld(Input.MovementXy) * (Owner.crouchSpeed * Owner.MoveSpeed),
                Grip * deltaTime);
    }

    public override void UpdateRotation(PlayerMoveComp comp, ref Quaternion rotation, float deltaTime)
    {
        // In a fight the body faces the aim point, even while walking another way.
        if (Owner.GunFightComp.IsFighting)
            rotation = TurnTowards(rotation, Flat(CrossHairTarget.AimPoint - Owner.Transform.Position), 0.2f);
        else if (Push > Still)
            rotation = TurnTowards(rotation, comp.ToWorld(Input.MovementXy), 0.2f);
    }

    void UpdateInputs()
    {
        // The first match wins. If a ceiling blocks standing up, the test is repeated on each
        // update, so the player rises as soon as there is room.
        if (!Input.IsCrouch && HasRoomToStand())
            States.ChangeState<MoveState>();
        else if (Input.IsRoll && HasRoomToStand())
            States.ChangeState<RollState>();
        else if (isPressedSprint && !Input.IsSprintHeld)
        {
            isPressedSprint = false;
            // Decided on release: a press from 10.0 to 10.2 s starts a roll, one until 10.3 s does
            // nothing.
            if ((float)Time.Now - lastSprintTime < LongestTap && HasRoomToStand())
                States.ChangeState<RollState>();
        }
        else if (!isPressedSprint && Input.IsSprintHeld)
        {
            isPressedSprint = true;
            lastSprintTime = (float)Time.Now;
        }
    }

    void OnJumpInput()
    {
        if (!Input.OpeningPhone && Move.IsGrounded && HasRoomToStand())
            States.ChangeState<MoveState>();
    }

    /// <summary>
    /// Tests the standing size at the player's feet, although the collider itself is still low. A
    /// single hit is enough to refuse.
    /// </summary>
    bool HasRoomToStand() => Owner.Motor.Overlap(Owner.Motor.TransientPosition, Radius, StandingHeight, StandingHeight / 2, probedColliders)
        == 0;

    /// <summary>
    /// The motor and the capsule must get the same size. A centre at half the height, 0.45 m when
    /// crouching and 0.9 m when standing, keeps the bottom at the feet.
    /// </summary>
    void SetHeight(float height)
    {
        Owner.Motor.SetCapsuleDimensions(Radius, height, height / 2);
        Owner.Capsule.Height = height;
        Owner.Capsule.Center = new Vector3(0, height / 2, 0);
    }
}
