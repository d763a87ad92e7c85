using System.Numerics;
using Veyra.Base.Authored;
using Veyra.Config;

namespace Veyra.World.Interaction;

/// <summary>The player carries an object overhead. An attack throws it; any other end of the state drops it.</summary>
public sealed class HoldUpState : PlayerStateBase
{
    const string HoldUp = "Animation/Transitions/Player/HoldUp/anim_chr_hold_up_loop.asset";

    /// <summary>Walking speed in metres per second while carrying.</summary>
    const float Pace = 1.9f;

    /// <summary>Acceleration in metres per second squared.</summary>
    const float Grip = 14;

    /// <summary>Seconds after lifting during which an attack is ignored, since the key that lifted the object may still be down.</summary>
    const float Pause = 0.4f;

    HeavyBox? carried;
    float time;

    public override bool LeavesHandsFree => false;

    /// <summary>Sets the object. Call it before entering the state.</summary>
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
            // Turns the player to the view direction, so that the object flies there.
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
        // If the animation weren't stopped, the arms would be raised again as soon as another state uses the layer.
        Animation.Stop(AnimLayers.Arms);
        Animation.SetLayerWeight(AnimLayers.Arms, 0);
        InputManager.ExitMode<HoldUpModel>();
        carried.Alive()?.Drop(Owner);
        carried = null;
    }
}
