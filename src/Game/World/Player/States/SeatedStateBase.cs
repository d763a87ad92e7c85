/*
 * Keeps the player on a vehicle's seat and handles the ways of leaving it. OnEnter needs a car and
 * a seat, or it goes to MoveState; it then turns on the listeners and calls Sit. OnUpdate and
 * OnLateUpdate hold the player on the seat. Exit requests go through OnExitCar, while a forced
 * exit, a sunk car or a wreck leads straight to StandUp.
 */
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.World.Player;

/// <summary>Base of states on a vehicle's seat.</summary>
public abstract class SeatedStateBase : VehicleStateBase
{
    readonly LimbsOnSeat limbs = new();
    /// <summary>
    /// Silent until OnEnter, because the constructor registers the handlers before the state is
    /// active.
    /// </summary>
    readonly EventListener listener = new() { IsListening = false };

    protected SeatedStateBase()
    {
        listener.Listen(PlayerEvents.ForceExitVehicle, () => StandUp());
        listener.Listen(SceneCmd.LetEntityParkingOffVehicle, told =>
        {
            // The command names an entity, so those for others are ignored.
            if (told.EntityId == DataManager.PlayerEntityId)
                OnExitCar();
        });
    }

    public override void OnEnter()
    {
        base.OnEnter();
        if (Car == null || Seat is not { } seat)
        {
            States.ChangeState<MoveState>();
            return;
        }
        Driving.BeginTransitionCooldown(-1);
        listener.IsListening = true;
        Owner.EventComp.Subscribe(EntityEventId.PlayerExitVehicle, OnExitCar);
        Owner.EventComp.Subscribe(EntityEventId.PlayerFellOffMotorcycle, OnFellOffMotorcycle);
        InputManager.EnterMode<Base.Input.VehicleMode>();
        Input.ResetInput();
        Sit(seat);
        FilmVehicle();
    }

    public override void OnUpdate(float deltaTime)
    {
        if (Car.Alive() is not { VehicleStatusComp.HasSunk: false } || IsAtWreck)
            StandUp();
        else
            StayOnSeat();
    }

    /// <summary>Moves the player to the seat again, because the car has moved since <see cref="OnUpdate"/>.</summary>
    public override void OnLateUpdate() => StayOnSeat();

    public override void OnExit()
    {
        base.OnExit();
        limbs.LetGo();
        listener.IsListening = false;
        Owner.EventComp.Unsubscribe(EntityEventId.PlayerExitVehicle, OnExitCar);
        Owner.EventComp.Unsubscribe(EntityEventId.PlayerFellOffMotorcycle, OnFellOffMotorcycle);
        InputManager.ExitMode<Base.Input.VehicleMode>();
    }

    /// <summary>Moves the player to another seat, as the server demands.</summary>
    public void MoveTo(Seat seat)
    {
        Driving.SetSittingPosition((CarDoor.DoorPosition)seat.seatIndex);
        // Seat 0 belongs to DrivingCarState and the others to PassengerCarState. Moving from seat
        // 1 to 2 as a passenger keeps the state and calls Sit; from 1 to 0 changes it.
        if (seat.seatIndex == 0 && this is not DrivingCarState)
            States.ChangeState<DrivingCarState>();
        else if (seat.seatIndex != 0 && this is not PassengerCarState)
            States.ChangeState<PassengerCarState>();
        else
            Sit(seat);
    }

    /// <summary>Starts to get out of a slow vehicle.</summary>
    protected abstract void GetOff();

    void Sit(Seat seat)
    {
        SitOn(seat);
        Animation.ChangeAnimationsBySeatIndex(seat.seatIndex, seat.seatHeight);
        Animation.Play(ConfigEnum.TransitionKey.SitInVehicle);
        limbs.Take(Animation.FullBodyIk, seat);
    }

    /// <summary>
    /// The order of the checks matters: an airborne vehicle refuses the exit before the speed is
    /// looked at. The absolute speed makes fast reversing lead to a jump too.
    /// </summary>
    void OnExitCar()
    {
        if (Seat?.EnterPoint == null)
            StandUp();
        else if (Car is { Kind.Flies: true } && !Car.VehicleEngineComp.IsAleastOneWheelGrounded())
            HudMsg.Show("先降落再离开", 3);
        else if (Math.Abs(Car!.speed) >= JumpOutSpeed)
            States.ChangeState<JumpOutOfCarState>();
        else
            GetOff();
    }

    void OnFellOffMotorcycle()
    {
        LeaveVehicle();
        TellServerOfLeaving();
        CollectDamage(Driving.FellOffCarSpeed);
        FilmPlayer();
        // Set before the change of state, because RagdollState.OnEnter reads it unless Flight is
        // set: 40 gives 40 * 0.12 = 4.8 m/s forward, with 60 * 0.12 = 7.2 m/s up.
        States.GetState<RagdollState>()!.FellOffCarSpeed = Driving.FellOffCarSpeed;
        States.ChangeState<RagdollState>();
        Driving.ExitCarFinish();
    }
}
