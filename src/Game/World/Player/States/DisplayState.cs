/*
 * Holds the player in place while a derived state shows something, until a push or an action key
 * leads to MoveState or a jump to ActionJumpState. Overrides of OnEnter and OnExit have to call
 * these versions, which add and remove the jump handler.
 */
using Veyra.Base.Authored;

namespace Veyra.World.Player;

/// <summary>Base of states in which the player stands and shows something. Any movement or action ends them.</summary>
public abstract class DisplayState : PlayerStateBase
{
    public override bool LeavesHandsFree => false;

    public override void OnEnter()
    {
        Animation.SetLayerWeight(AnimLayers.AdditiveBodyDefault, 0);
        Owner.EventComp.Subscribe(EntityEventId.PlayerJumpInput, OnJumpInput);
    }

    public override void OnUpdate(float deltaTime)
    {
        // In the air these inputs are ignored, and OnFixedUpdate handles the fall.
        if (!Move.IsGrounded)
            return;
        // Only aiming depends on a gun; the other inputs end the state by themselves.
        if (Push >= Still || Input.IsReload || Input.IsCrouch || Input.IsRoll || Input.IsSprint || Input.IsAttack
            || Input.IsAim && Owner.WeaponComp.Gun != null)
            States.ChangeState<MoveState>();
    }

    public override void OnFixedUpdate() => TryChangeFallingState();

    public override void UpdateVelocity(PlayerMoveComp comp, ref Vector3 velocity, float deltaTime)
    {
        // Stops sliding at once, but leaves a fall its speed.
        if (Owner.Motor.GroundingStatus.IsStableOnGround)
            velocity = default;
    }

    public override void OnExit()
    {
        base.OnExit();
        Owner.EventComp.Unsubscribe(EntityEventId.PlayerJumpInput, OnJumpInput);
    }

    void OnJumpInput()
    {
        if (Move.IsGrounded)
            States.ChangeState<ActionJumpState>();
    }
}
