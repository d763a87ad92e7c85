/*
 * Handles the ride on a passenger's seat and the two special ways to leave it: onto the roof, or
 * to the wheel. OnEnter subscribes the inputs and OnExit removes them again. PushDriverOut asks
 * the server to pull the driver out, and only after its consent does TakeTheWheel switch the seat,
 * once the attack clip has ended.
 */
using Veyra.Protocol;
using Key = Veyra.Config.ConfigEnum.TransitionKey;

namespace Veyra.World.Player;

/// <summary>The player sits on a passenger's seat.</summary>
public sealed class PassengerCarState : SeatedStateBase
{
    /// <summary>
    /// Kept in fields so that OnExit unsubscribes the same delegates that OnEnter subscribed. A new
    /// lambda there would not match.
    /// </summary>
    readonly Action push, surf;
    readonly Action<Engine.Input.InputAction> surfByKey;
    double satDownAt;

    public PassengerCarState() => (push, surf, surfByKey) = (() => PushDriverOut().Forget(), Surf, _ => Surf());

    /// <summary>Climbs onto the roof if the car has one. Uses the key of the horn, which passengers don't need.</summary>
    void Surf()
    {
        // The pause after sitting down keeps a key press that is still going on from sending the
        // player straight up to the roof.
        if (Time.Now - satDownAt > SurfCarState.Pause && Car.Alive() is { } car && SurfCarState.RoofOf(car) != null)
            States.ChangeState<SurfCarState>();
    }

    public override void OnEnter()
    {
        base.OnEnter();
        // The base may already have moved on to another state. Subscribing then would leave
        // handlers behind, since OnExit has already run.
        if (States.CurrentState != this)
            return;
        satDownAt = Time.Now;
        InputManager.InputEvent.Subscribe(InputEventId.AttackDriver, push);
        InputManager.InputEvent.Subscribe(InputEventId.SurfVehicleOnKeyPerformed, surf);
        InputManager.PlayerControls.Vehicle.Horn.Performed += surfByKey;
        EventManager.SendEvent(DrivingEvents.GetOnCarRide, Kind);
        EventManager.SendEvent(DrivingEvents.EnterPassengerCar);
    }

    public override void OnExit()
    {
        base.OnExit();
        InputManager.InputEvent.Unsubscribe(InputEventId.AttackDriver, push);
        InputManager.InputEvent.Unsubscribe(InputEventId.SurfVehicleOnKeyPerformed, surf);
        InputManager.PlayerControls.Vehicle.Horn.Performed -= surfByKey;
        // Leaving during the attack clip must not lead to TakeTheWheel later.
        Animation.SetTransitionEndEvent(Key.AttackDriver, null);
        EventManager.SendEvent(DrivingEvents.ExitPassengerCar);
    }

    protected override void GetOff() => States.ChangeState<PassengerGetOffCarState>();

    /// <summary>
    /// Pushes the driver out and takes the wheel. Only possible from the front passenger's seat, and only with NPC drivers.
    /// </summary>
    async Task PushDriverOut()
    {
        // Players at the wheel count as BasePlayerController and can't be pushed out.
        if (Car.Alive() is not { Driver: { } driver } car || driver is BasePlayerController
            || Driving.SittingPosition != CarDoor.DoorPosition.FR)
            return;
        // Stops the car before asking, so that it doesn't drive on while the answer is awaited. A
        // refusal lets it continue.
        NetCmd.TrafficVehicleStop(new TrafficVehicleStopReq { VehicleEntity = car.NetId });
        var answer = await NetCmd.PullFromVehicle(new PullFromVehicleReq { VehicleEntity = car.NetId, SelfEntity = Owner.NetId });
        if (!answer.IsOk())
            NetCmd.TrafficVehicleContinue(new TrafficVehicleContinueReq { VehicleEntity = car.NetId });
        // During the wait the player may have left the seat or changed the car, so the answer may
        // no longer apply.
        if (!answer.IsOk() || States.CurrentState != this || Car != car)
            return;
        if (Animation.Play(Key.AttackDriver) != null)
            Animation.SetTransitionEndEvent(Key.AttackDriver, TakeTheWheel);
        else
            TakeTheWheel();
    }

    void TakeTheWheel()
    {
        NetCmd.SwitchVehicleSeat(new SwitchVehicleSeatReq { SelfEntity = Owner.NetId });
        // Seat 0 is the driver's. The server is told of the switch even if that seat can't be
        // found.
        if (SeatAt(0) is { } seat)
            MoveTo(seat);
    }
}
