/*
 * Moves the player with a raised gun, keeping direction of travel and facing apart. OnUpdate feeds
 * smoothed input to the MoveWithGun animation, UpdateVelocity takes its speed from the root
 * motion, and UpdateRotation turns the body to the aim. OnUpdate also leaves the state for water,
 * the end of the fight, a roll or a crouch, while falling is checked in OnFixedUpdate and a jump
 * arrives as an event.
 */
using System.Numerics;
using Veyra.Base.Authored;
using Veyra.Config;
using Key = Veyra.Config.ConfigEnum.TransitionKey;

namespace Veyra.World.Player;

/// <summary>The player moves with a raised gun and faces the target, whatever the direction of movement.</summary>
public sealed class GunFightState : PlayerStateBase
{
    const float Grip = 40;

    Vector2 moveDirection;
    bool isPressedSprint;

    public override void OnEnter()
    {
        moveDirection = default;
        Animation.SetBodyIKWeight(1);
        Animation.Play(Key.MoveWithGun);
        isPressedSprint = false;
        TryShowLanding();
        Owner.EventComp.Subscribe(EntityEventId.PlayerJumpInput, OnJumpInput);
        EventManager.SendEvent(CombatEvents.EnterGunFight);
    }

    public override void OnUpdate(float deltaTime)
    {
        // Only the direction of the input counts: (0.3, 0.4) becomes (0.6, 0.8), or (0.3, 0.4)
        // while aiming. Below Still the target is zero and nothing is normalized, since a zero
        // vector would give NaN.
        var wanted = Push >= Still ? Vector2.Normalize(Input.MovementXy) * (Owner.GunFightComp.Aiming ? 0.5f : 1) : default;
        moveDirection += (wanted - moveDirection) * Smooth.Share(12, deltaTime);
        Animation.SetParameter(Key.MoveWithGun, moveDirection);
        TellSteadiness(Push >= Still ? DiffusionState.Run : DiffusionState.Stand);
        if (IsInWater)
            States.ChangeState<SwimmingState>();
        else if (!Owner.GunFightComp.IsFighting)
            States.ChangeState<MoveState>();
        else if (WantsToRoll(ref isPressedSprint))
            States.ChangeState<RollState>();
        else if (Input.IsCrouch)
            States.ChangeState<CrouchState>();
    }

    public override void OnFixedUpdate() => TryChangeFallingState();

    public override void OnExit()
    {
        base.OnExit();
        Animation.SetLayerWeight(AnimLayers.AdditiveBodyDefault, 0);
        Owner.EventComp.Unsubscribe(EntityEventId.PlayerJumpInput, OnJumpInput);
        EventManager.SendEvent(CombatEvents.ExitGunFight);
    }

    public override void UpdateVelocity(PlayerMoveComp comp, ref Vector3 velocity, float deltaTime)
    {
        // Off stable ground the velocity stays as it is. On it, the step passed to Approach grows
        // with the frame time: 0.8 for 0.02 seconds.
        if (Owner.Motor.GroundingStatus.IsStableOnGround)
            velocity = Approach(velocity, Push < Still ? default
                : comp.ToWorld(Input.MovementXy) * (Animation.LayerPlayer.RootVelocity.Length() * Owner.MoveSpeed), Grip * deltaTime);
    }

    public override void UpdateRotation(PlayerMoveComp comp, ref Quaternion rotation, float deltaTime) =>
        rotation = TurnToAim(comp, rotation, deltaTime);

    void OnJumpInput()
    {
        if (!Input.OpeningPhone && Move.IsGrounded)
            States.ChangeState<ActionJumpState>();
    }
}
