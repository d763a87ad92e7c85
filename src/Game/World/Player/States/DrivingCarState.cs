/*
 * Covers the time at the wheel. Entry gives the driver control and puts both hands on the wheel,
 * OnUpdate pulls an open door shut, and OnLateUpdate makes the hands follow. While the door
 * animation plays, the left hand follows the door instead of the wheel. Getting off leads to
 * DriverGetOffCarState, and OnExit releases both hands.
 */
using Veyra.Protocol;
using Key = Veyra.Config.ConfigEnum.TransitionKey;

namespace Veyra.World.Player;

/// <summary>The player drives a vehicle with both hands on the wheel. Weapons are put away. The vehicle reads the keys itself.</summary>
public sealed class DrivingCarState : SeatedStateBase
{
    readonly HandsOnWheel hands = new();
    readonly HandOnDoor doorHand = new();
    /// <summary>
    /// Stays true until the next entry, so the door is pulled shut at most once per drive.
    /// </summary>
    bool isPullingShut;

    public override void OnEnter()
    {
        isPullingShut = false;
        base.OnEnter();
        // The base may already have changed to another state, in which case this one must not take
        // control of the vehicle.
        if (States.CurrentState != this)
            return;
        // The request isn't awaited, so driving starts without waiting for the server's answer.
        if (Owner.GetComp<WeaponComp>()?.InHandWeapon is { IsFreeHand: false })
            NetCmd.UnEquipWeapon(new UnEquipWeaponReq()).Forget();
        Car!.VehicleEngineComp.DriverContinueControl(SeatIndex);
        hands.Take(Animation.FullBodyIk, Car.SteeringWheel);
        EventManager.SendEvent(DrivingEvents.GetOnCar, Kind);
        EventManager.SendEvent(DrivingEvents.EnterDrivingCar);
    }

    public override void OnUpdate(float deltaTime)
    {
        base.OnUpdate(deltaTime);
        // The base update may have ended this state; pulling the door then would start an
        // animation over the next state's.
        if (States.CurrentState != this)
            return;
        if (!isPullingShut && Door?.VehicleDoorStatus == VehicleDoorStatus.Open)
            PullShut();
        // The flag alone would keep the hand busy for good, so the animation decides when it
        // returns to the wheel.
        hands.IsLeftBusy = isPullingShut && Animation.IsPlaying(Key.CloseVehicleDoorInside);
    }

    public override void OnLateUpdate()
    {
        base.OnLateUpdate();
        hands.Follow();
        if (hands.IsLeftBusy)
            doorHand.Follow(holds: true);
    }

    public override void OnExit()
    {
        base.OnExit();
        doorHand.LetGo();
        hands.LetGo();
        // Otherwise the end of the animation could put a player who has left back into the sitting
        // pose.
        Animation.SetTransitionEndEvent(Key.CloseVehicleDoorInside, null);
        EventManager.SendEvent(DrivingEvents.ExitDrivingCar);
    }

    protected override void GetOff() => States.ChangeState<DriverGetOffCarState>();

    /// <summary>Pulls the door shut, while the engine is already starting.</summary>
    void PullShut()
    {
        isPullingShut = true;
        doorHand.Take(Animation.FullBodyIk, Door, isRight: false, isInside: true);
        Animation.Play(Key.CloseVehicleDoorInside);
        Animation.SetNormalizedTime(Key.CloseVehicleDoorInside, 0);
        // The door closes at the event within the animation, when the hand has pulled it, not at
        // the start. Shut removes itself, so a later playback doesn't call it again.
        Animation.AddTransitionEventCallback(Key.CloseVehicleDoorInside, "CloseDoor", Shut);
        Animation.SetTransitionEndEvent(Key.CloseVehicleDoorInside, () => Animation.Play(Key.SitInVehicle));

        void Shut()
        {
            Animation.RemoveTransitionEventCallback(Key.CloseVehicleDoorInside, "CloseDoor", Shut);
            CloseDoor();
        }
    }
}
