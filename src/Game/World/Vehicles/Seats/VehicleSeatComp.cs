/*
 * Carries the server's vehicle record over to the seats and doors, and turns the local player's
 * wish to change seats into a request. OnAdd links each seat with its door and boarding place by
 * index, which must happen before the first sync, because a door reads its status through those
 * links. Each sync then moves the doors, fills or empties the seats, and finally moves the local
 * player. A seat switch changes nothing here at once: it takes effect when a later record lists
 * the player on the new seat.
 */
using System.Diagnostics.CodeAnalysis;
using Veyra.Protocol;

namespace Veyra.World.Vehicles;

/// <summary>Manages the seats and doors of a vehicle according to the server's record.</summary>
public sealed class VehicleSeatComp : VehicleComp
{
    /// <summary>
    /// Last status seen in the record for each door, so that MoveDoors acts only on changes.
    /// </summary>
    VehicleDoorStatus[] doors = [];

    public DoorController doorController { get; private set; } = null!;

    public Seat[] seats => OwnerVehicle.seats;

    /// <summary>
    /// Seat 0 is the driver's. The result is also null while the seat is occupied by someone whose
    /// body hasn't loaded.
    /// </summary>
    public Controller? Driver => seats.Length > 0 ? seats[0].User.Alive() : null;

    /// <summary>Returns true if the character sits in the vehicle. Called each frame.</summary>
    public bool IsEntityAMemberOfVehicle(Controller entity)
    {
        foreach (var seat in seats)
            if (seat.seatStatus == SeatStatus.Occupied && ReferenceEquals(seat.User, entity))
                return true;
        return false;
    }

    /// <summary>Updates the seats. Called each frame, because a character's body may load later than the record.</summary>
    public void SyncVehicleSeatFromUpdateData(VehicleData netData)
    {
        // Comes before the check of the seat list, so that doors move even if the record has no
        // seats.
        MoveDoors();
        if (netData.VehicleStatus?.SeatList is not { } list)
            return;
        foreach (var info in list)
        {
            // The cast to uint turns a negative index into a huge one, so a single comparison
            // rejects both ends of the range.
            if ((uint)info.SeatIndex >= (uint)seats.Length || seats[(int)info.SeatIndex] is not { } seat)
                continue;
            // LeaveSeat ignores seats that aren't occupied, so a reservation by the local player
            // survives records that still show the seat as empty.
            if (info.PassengerId == 0)
                seat.LeaveSeat();
            else
            {
                // With null the seat counts as occupied but has no user. A later call that finds
                // the body then lets the character enter.
                seat.OccupySeat(NetEntityManager.TryQuery<Controller>(info.PassengerId, out var user) ? user : null);
                if (seat.User is PlayerController)
                    MovePlayer(seat);
            }
        }
    }

    /// <summary>
    /// Picks the lowest index. Registered seats don't count as available.
    /// </summary>
    public bool TryGetAvailableSeat([NotNullWhen(true)] out Seat? seat) =>
        (seat = Array.Find(seats, static seat => seat.seatStatus == SeatStatus.Empty)) != null;

    public bool IsSeatAvailable() => TryGetAvailableSeat(out _);

    protected override void OnAdd(ICompOwner owner)
    {
        base.OnAdd(owner);
        doorController = new DoorController(OwnerVehicle.VehiclePrefabConfig.doors);
        // The shorter length keeps the index valid for both seats and doors.
        doors = new VehicleDoorStatus[Math.Min(seats.Length, doorController.carDoors.Length)];
        var points = OwnerVehicle.vehicleEnterPoints;
        for (var i = 0; i < seats.Length; i++)
        {
            var seat = seats[i];
            seat.seatIndex = i;
            seat.ParentVehicle = OwnerVehicle;
            seat.EnterPoint = i < points.Length ? points[i] : null;
            if (i >= doorController.carDoors.Length)
                continue;
            seat.RelativeCarDoor = doorController.carDoors[i];
            seat.RelativeCarDoor.parentVehicle = OwnerVehicle;
            // The door takes its index in the record from this seat; without it, it would read the
            // status of door 0.
            seat.RelativeCarDoor.RelativeSeat = seat;
        }
        EventManager.Subscribe(VehicleKeyEvents.PassengerSwitchToSeat, PassengerSwitchToSeat);
        EventManager.Subscribe(VehicleKeyEvents.SwitchToNextSeat, SwitchToNextSeat);
    }

    /// <summary>Detaches all characters, so that they aren't destroyed with the vehicle.</summary>
    protected override void OnClear()
    {
        EventManager.Unsubscribe(VehicleKeyEvents.PassengerSwitchToSeat, PassengerSwitchToSeat);
        EventManager.Unsubscribe(VehicleKeyEvents.SwitchToNextSeat, SwitchToNextSeat);
        // Runs backwards because detaching a rider shortens the list of children. A seat that is
        // already destroyed gives -1 and is skipped.
        foreach (var seat in seats)
            for (var i = seat.Alive()?.Transform.Children.Count - 1 ?? -1; i >= 0; i--)
                if (seat.Transform.Children[i].Object.Get<Controller>() is { } rider)
                    rider.Transform.SetParent(null);
        base.OnClear();
    }

    /// <summary>Moves the local player if the server has assigned another seat.</summary>
    void MovePlayer(Seat seat)
    {
        if (PlayerManager.Controller.Alive() is { FsmComp.CurrentState: SeatedStateBase state } player
            && player.InteractCompNew.DrivingComp is { } driving && ReferenceEquals(driving.DrivingVehicle, OwnerVehicle)
            && (int)driving.SittingPosition != seat.seatIndex)
            state.MoveTo(seat);
    }

    /// <summary>Opens and closes the doors as the server reports. Doors that this client moved itself aren't affected.</summary>
    void MoveDoors()
    {
        for (var i = 0; i < doors.Length; i++)
        {
            var door = doorController.carDoors[i];
            var now = door.VehicleDoorStatus;
            if (now == doors[i])
                continue;
            // Stored before acting, so each change is handled once. A status other than Open or
            // Close is stored but moves nothing.
            doors[i] = now;
            if (now == VehicleDoorStatus.Open)
                door.OpenDoor(0, false);
            else if (now == VehicleDoorStatus.Close)
                door.CloseDoor(0, false);
        }
    }

    /// <summary>Moves the local player to the next free seat, if he is in this vehicle.</summary>
    void SwitchToNextSeat()
    {
        if (PlayerManager.Controller.Alive()?.InteractCompNew.DrivingComp is not { } driving
            || !ReferenceEquals(driving.DrivingVehicle, OwnerVehicle))
            return;
        // Wraps around and leaves out the current seat: from seat 2 of 4 it tries 3, 0 and 1.
        for (var i = 1; i < seats.Length; i++)
            if (((int)driving.SittingPosition + i) % seats.Length is var next && seats[next].seatStatus == SeatStatus.Empty)
            {
                PassengerSwitchToSeat(next);
                return;
            }
    }

    void PassengerSwitchToSeat(int targetSeatIndex)
    {
        // The event reaches the component of each subscribed vehicle, so only the one in which the
        // player sits may answer.
        if (PlayerManager.Controller.Alive() is not { FsmComp.CurrentState: SeatedStateBase } player || !IsEntityAMemberOfVehicle(player)
            || (uint)targetSeatIndex >= (uint)seats.Length)
            return;
        if (seats[targetSeatIndex].seatStatus == SeatStatus.Empty)
            NetCmd.SwitchVehicleSeat(new SwitchVehicleSeatReq { TargerSeatIndex = targetSeatIndex, SelfEntity = player.NetId });
        else
            MLog.Info?.Log(LogModule.Vehicle + " VehicleSeatComp PassengerSwitchToSeat: 目标座位" + targetSeatIndex + " 不可用");
    }
}
