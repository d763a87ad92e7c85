/*
 * Carries out the leap from a moving vehicle. OnEnter tries the near door, then sliding across to
 * another door, then a transfer point, and otherwise sends the player back to a seated state. Jump
 * plays the clip, and OnExitCar ends the ride when the clip raises its event, at once if there is
 * no clip, or from OnUpdate if the car disappears.
 */
using System.Numerics;
using Veyra.Config;
using Key = Veyra.Config.ConfigEnum.TransitionKey;

namespace Veyra.World.Player;

/// <summary>The player jumps out of a vehicle that is too fast for getting out.</summary>
public sealed class JumpOutOfCarState : VehicleStateBase
{
    /// <summary>Sideways speed of the jump in metres per second.</summary>
    const float Aside = 3;

    /// <summary>Upward speed of the jump in metres per second.</summary>
    const float Lift = 1.5f;

    float speed;

    public override void OnEnter()
    {
        base.OnEnter();
        if (Car.Alive() is not { } car || Seat is not { } seat)
        {
            States.ChangeState<MoveState>();
            return;
        }
        // Kept from the start, because OnExitCar needs it for the damage when the car may already
        // be gone.
        speed = Math.Abs(car.speed);
        if (!seat.IsEnterPointBlocked())
            Jump();
        else if (CanLeaveAcross())
            SlideOver(Jump);
        else if (car.VehicleMemberRescueTransferPointComp.GetTransferPoint() is { } point)
        {
            // This way out goes straight to MoveState, without ragdoll and without CollectDamage.
            PutTo(point);
            TellServerOfLeaving();
            FilmPlayer();
            States.ChangeState<MoveState>();
            Driving.ExitCarFinish();
        }
        else
        {
            EventManager.SendEvent(DrivingEvents.CannotGetOff);
            if (SeatIndex == 0)
                States.ChangeState<DrivingCarState>();
            else
                States.ChangeState<PassengerCarState>();
        }
    }

    void Jump()
    {
        OpenDoor();
        if (Animation.Play(Key.JumpOutOfVechicle) == null)
        {
            OnExitCar();
            return;
        }
        Animation.SetNormalizedTime(Key.JumpOutOfVechicle, 0);
        Animation.AddTransitionEventCallback(Key.JumpOutOfVechicle, "ExitCar", OnExitCar);
    }

    public override void OnUpdate(float deltaTime)
    {
        if (Car.Alive() == null)
            OnExitCar();
        else
            StayOnSeat();
    }

    public override void OnLateUpdate() => StayOnSeat();

    public override void OnExit()
    {
        Animation.RemoveTransitionEventCallback(Key.JumpOutOfVechicle, "ExitCar", OnExitCar);
        base.OnExit();
    }

    void OnExitCar()
    {
        // Both the clip's event and OnUpdate can call this. After the first call has changed the
        // state, a later one must do nothing.
        if (States.CurrentState != this)
            return;
        EventManager.SendEvent(DrivingEvents.GetEixtCar, Kind);
        // Even seats leave to the left, odd seats to the right. Seat 0 gets -1, so 3 m/s to the
        // left on top of the car's own velocity.
        var aside = Owner.Transform.Right * (SeatIndex % 2 == 0 ? -1 : 1);
        var flight = (Car.Alive()?.rb.Velocity ?? default) + aside * Aside + Vector3.UnitY * Lift;
        LeaveVehicle();
        TellServerOfLeaving();
        FilmPlayer();
        CollectDamage(speed);
        // Flight is set before the change, so that the ragdoll state already has it when it is
        // entered.
        States.GetState<RagdollState>()!.Flight = flight;
        States.ChangeState<RagdollState>();
        Driving.ExitCarFinish();
    }
}
