/*
 * Holds the player in place with the aid animation for as long as a revival or a vehicle repair
 * lasts. OnUpdate polls both and returns to MoveState once neither is going on, so the animation's
 * length doesn't decide the end. Meanwhile the velocity is held at zero, and the player turns to
 * the vehicle being operated, if there is one.
 */
using Veyra.Base.Authored;
using Veyra.Protocol;

namespace Veyra.World.Player;

/// <summary>The player revives another player or repairs a vehicle.</summary>
public sealed class RevivalState : PlayerStateBase
{
    public const string Clip = "Animation/Transitions/Player/Aid/anim_chr_aid_revive.asset";

    public override bool LeavesHandsFree => false;

    public override void OnEnter()
    {
        Input.SetCanOpenPhone(false);
        Animation.SetBodyIKWeight(0);
        Animation.SetLayerWeight(AnimLayers.AdditiveBodyDefault, 0);
        Animation.Play(Clip);
        InputManager.EnterMode<RevivalMode>();
    }

    public override void OnUpdate(float deltaTime)
    {
        // Missing player or revival data counts like the state None.
        if (DataManager.Player?.RevivalData is not { State: not RevivalStateProto.None }
            && !Owner.InteractCompNew.playerInteractWithVehicleComp.IsRepairing())
            States.ChangeState<MoveState>();
    }

    public override void UpdateVelocity(PlayerMoveComp comp, ref Vector3 velocity, float deltaTime) => velocity = default;

    public override void UpdateRotation(PlayerMoveComp comp, ref System.Numerics.Quaternion rotation, float deltaTime)
    {
        // Y is dropped so that a higher or lower vehicle doesn't tilt the player.
        if (Owner.InteractCompNew.playerInteractWithVehicleComp.OperatingVehicle.Alive() is { } vehicle)
            rotation = TurnTowards(rotation, (vehicle.Transform.Position - Owner.Transform.Position) with { Y = 0 }, 0.2f);
    }

    public override void OnExit()
    {
        base.OnExit();
        Animation.SetBodyIKWeight(1);
        InputManager.ExitMode<RevivalMode>();
    }
}
