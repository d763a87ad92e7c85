/*
 * Runs the way out of a vehicle as a small state machine: an optional slide to another seat, the
 * exit movement, then shutting the door from outside. A deriving state calls TryGetOut, which
 * picks the first step or bypasses the machine and puts the player straight on a shore or transfer
 * point. Animation end events advance the steps, and OnEndExitCar marks the moment at which the
 * player counts as out and the server is told. End hands over to MoveState, and OnExit removes the
 * animation callbacks.
 */
using System.Numerics;
using Veyra.Protocol;
using Key = Veyra.Config.ConfigEnum.TransitionKey;

namespace Veyra.World.Player;

/// <summary>
/// Base of states for getting out of a vehicle. The player uses the door at the seat, otherwise the door on the other side, otherwise any
/// free place nearby.
/// </summary>
public abstract class GetOffStateBase : VehicleStateBase
{
    /// <summary>Height in metres of a vehicle's body above which the player's camera would show only the back of the vehicle.</summary>
    const float High = 1.9f;

    readonly FastFsm<SubState, SubStateTrigger> subFsm = new();
    readonly HandOnDoor hand = new();

    public enum SubState { ChangeSeat, ExitVehicle, CloseVehicleDoor }

    public enum SubStateTrigger { Exit, CloseDoor }

    /// <summary>True once the player stands on the street.</summary>
    public bool IsOut { get; private set; }

    /// <summary>
    /// Also 0 before the machine has started, the same value as ChangeSeat, so 0 alone does not
    /// prove that a slide is running.
    /// </summary>
    public override int GetSubStateId() => subFsm.IsStarted ? (int)subFsm.CurrentState : 0;

    public override void OnInit()
    {
        subFsm.Configure(SubState.ChangeSeat).OnEnter(() => SlideOver(() => subFsm.Fire(SubStateTrigger.Exit)))
            .Permit(SubState.ExitVehicle, SubStateTrigger.Exit);
        subFsm.Configure(SubState.ExitVehicle).OnEnter(Exit).Permit(SubState.CloseVehicleDoor, SubStateTrigger.CloseDoor);
        subFsm.Configure(SubState.CloseVehicleDoor).OnEnter(PushShut);
    }

    public override void OnEnter()
    {
        base.OnEnter();
        IsOut = false;
        if (Car == null || Seat == null)
            End();
    }

    public override void OnUpdate(float deltaTime)
    {
        // Once IsOut is true, losing the vehicle no longer matters here, because the player is
        // already detached from it.
        if (Car.Alive() == null && !IsOut)
        {
            LeaveVehicle();
            End();
        }
        else if (!IsOut)
            RideAlong(deltaTime);
    }

    public override void OnLateUpdate() => hand.Follow(subFsm.CurrentState == SubState.CloseVehicleDoor);

    public override void OnExit()
    {
        hand.LetGo();
        foreach (var key in new[] { Key.ExitVehicle, Key.CloseVehicleDoorOutside })
            Animation.SetTransitionEndEvent(key, null);
        Animation.RemoveTransitionEventCallback(Key.CloseVehicleDoorOutside, "CloseDoor", CloseDoor);
        Animation.StopTimeline();
        base.OnExit();
        MetrovaEvent.SendEvent(CityEvents.PlayerLeaveCar);
    }

    /// <summary>
    /// RideAlong moves the body through its transform, so the motor must not add a velocity of its
    /// own.
    /// </summary>
    public override void UpdateVelocity(PlayerMoveComp comp, ref Vector3 velocity, float deltaTime) => velocity = default;

    /// <summary>Switches to the player's camera. For high vehicles this happens later, when the player stands on the street.</summary>
    protected void FilmGettingOff()
    {
        // The top of the body is the collider's centre plus half its height. A centre at 1 and a
        // height of 1.6 give 1.8, so the camera switches now; a height of 2 gives 2.0, and
        // FilmAtLast switches later. Without a collider it switches now.
        if (Car!.CoverCollider is not { } cover || cover.Center.Y + cover.Size.Y / 2 < High)
            FilmPlayer();
    }

    /// <summary>Starts to get out. Returns false if there is no free place.</summary>
    protected bool TryGetOut()
    {
        if (Seat is not { } seat)
            return false;
        // The shore and the transfer point involve no exit animation, so these branches must tell
        // the server and end the state themselves; OnEndExitCar does not run for them.
        if (Car!.Kind.Floats && Car.VehicleMemberRescueTransferPointComp.FindShore(Owner.Transform.Position) is { } shore)
        {
            Stand(shore);
            TellServerOfLeaving();
            End();
        }
        else if (!seat.IsEnterPointBlocked())
            subFsm.Start(SubState.ExitVehicle);
        else if (CanLeaveAcross())
            subFsm.Start(SubState.ChangeSeat);
        else if (Car!.VehicleMemberRescueTransferPointComp.GetTransferPoint() is { } point)
        {
            PutTo(point);
            TellServerOfLeaving();
            End();
        }
        else
            return false;
        return true;
    }

    /// <summary>Moves the body by its root motion, relative to the moving vehicle.</summary>
    void RideAlong(float deltaTime)
    {
        var transform = Owner.Transform;
        // The conjugate turns the root velocity from world space into the seat's space. With the
        // seat turned 90 degrees about Y, (1, 0, 0) becomes (0, 0, 1).
        if (subFsm.IsStarted && subFsm.CurrentState == SubState.ExitVehicle && transform.Parent is { } seat)
            transform.LocalPosition += Vector3.Transform(Animation.LayerPlayer.RootVelocity,
                Quaternion.Conjugate(seat.Rotation)) * deltaTime;
        transform.LocalRotation = Quaternion.Identity;
    }

    void Exit()
    {
        EventManager.SendEvent(DrivingEvents.GetEixtCar, Kind);
        // Without an animation no end event would come, so the player counts as out immediately.
        if (Car is { Kind.BoardsAtOnce: true } || Animation.Play(Key.ExitVehicle) == null)
        {
            OnEndExitCar();
            return;
        }
        OpenDoor();
        Animation.SetNormalizedTime(Key.ExitVehicle, 0);
        Animation.SetTransitionEndEvent(Key.ExitVehicle, OnEndExitCar);
    }

    void OnEndExitCar()
    {
        if (States.CurrentState != this)
            return;
        IsOut = true;
        FilmAtLast();
        // Up to 1 metre from the enter point the player stays where the animation ended and is
        // only detached. An end 1.4 metres away is corrected by PutTo.
        if (Seat?.EnterPoint.Alive() is { } place && Vector3.Distance(place.Position, Owner.Transform.Position) > 1)
            PutTo(place);
        else
            LeaveVehicle();
        TellServerOfLeaving();
        if (Push >= WalkOff || !HasDoors || Door == null)
            End();
        else
            subFsm.Fire(SubStateTrigger.CloseDoor);
    }

    void PushShut()
    {
        // No animation means no "CloseDoor" event either, so the door is shut here directly.
        if (Animation.Play(Key.CloseVehicleDoorOutside) == null)
        {
            CloseDoor();
            End();
            return;
        }
        // Seat 0 shuts with the right hand and seat 1 with the left, the reverse of the hand that
        // opens the same door from outside in GetOnCarState.
        hand.Take(Animation.FullBodyIk, Door, isRight: SeatIndex % 2 == 0, isInside: false);
        Animation.SetNormalizedTime(Key.CloseVehicleDoorOutside, 0);
        Animation.AddTransitionEventCallback(Key.CloseVehicleDoorOutside, "CloseDoor", CloseDoor);
        Animation.SetTransitionEndEvent(Key.CloseVehicleDoorOutside, End);
    }

    void FilmAtLast()
    {
        if (FilmedPlayer.Vehicle != null)
            FilmPlayer();
    }

    void End()
    {
        // Several events can lead here. The check keeps a late one from pulling the player out of
        // a newer state.
        if (States.CurrentState != this)
            return;
        FilmAtLast();
        States.ChangeState<MoveState>();
        Driving.ExitCarFinish();
    }
}
