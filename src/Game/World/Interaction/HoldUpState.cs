using System.Numerics;
using Veyra.Base.Authored;
using Veyra.Config;

namespace Veyra.World.Interaction;

/// The player carries something over his head. An attack throws it; whatever else ends it lets it fall before him.
public sealed class HoldUpState : PlayerStateBase
{
    const string HoldUp = "Animation/Transitions/Player/HoldUp/anim_chr_hold_up_loop.asset";

    /// Metres a second, and how quickly he gets going.
    const float Pace = 1.9f, Grip = 14;

    /// Seconds in which the press that has lifted it may end.
    const float Pause = 0.4f;

    HeavyBox? carried;
    float time;

    public override bool LeavesHandsFree => false;

    /// Before he begins.
    internal void Prepare(HeavyBox carried) => this.carried = carried;

    public override void OnEnter()
    {
        time = 0;
        Input.SetCanOpenPhone(false);
        InputManager.EnterMode<HoldUpModel>();
        Animation.SetLayerWeight(AnimLayers.Arms, 1);
        Animation.Play(HoldUp, AnimLayers.Arms);
        Animation.Play(ConfigEnum.TransitionKey.BaseMove);
    }

    public override void OnUpdate(float deltaTime)
    {
        time += deltaTime;
        Animation.SetParameter(ConfigEnum.TransitionKey.BaseMove, Push >= Still ? new Vector2(0, PlayerInputComp.WalkLength) : default);
        if (carried is { IsDestroyed: true })
            States.ChangeState<MoveState>();
        else if (carried is { } thrown && Input.IsAttack && time > Pause)
        {
            carried = null;
            // Where the player looks.
            Owner.SetRotation(Angles.Looking(Flat(Move.MoveForward), Vector3.UnitY));
            thrown.Throw(Owner);
            States.ChangeState<MoveState>();
        }
    }

    public override void OnFixedUpdate() => TryChangeFallingState();

    public override void UpdateVelocity(PlayerMoveComp comp, ref Vector3 velocity, float deltaTime)
    {
        var height = velocity.Y;
        velocity = Approach(velocity, Push >= Still ? comp.ToWorld(Input.MovementXy) * Pace : default, Grip * deltaTime);
        velocity.Y = height + (Owner.Motor.GroundingStatus.IsStableOnGround ? 0 : comp.Gravity.Y * deltaTime);
    }

    public override void UpdateRotation(PlayerMoveComp comp, ref Quaternion rotation, float deltaTime)
    {
        if (Push >= Still)
            rotation = TurnTowards(rotation, comp.ToWorld(Input.MovementXy), 0.2f);
    }

    public override void OnExit()
    {
        base.OnExit();
        // Else they are up again when a later state gives the layer back its weight.
        Animation.Stop(AnimLayers.Arms);
        Animation.SetLayerWeight(AnimLayers.Arms, 0);
        InputManager.ExitMode<HoldUpModel>();
        carried.Alive()?.Drop(Owner);
        carried = null;
    }
}
