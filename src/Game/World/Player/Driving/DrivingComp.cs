using System.Diagnostics.CodeAnalysis;
using System.Numerics;

namespace Veyra.World.Player;

/// <summary>
/// Keeps the vehicle and seat that the local player uses or is about to enter. All changes of seat go through this component.
/// </summary>
public sealed class DrivingComp : Comp, IUpdate
{
    /// <summary>Seconds that must pass between entering and leaving a vehicle.</summary>
    float transitionCooldownSeconds = 1;

    float transitionCooldownRemaining;
    Vehicle? drivingVehicle;
    bool isDriving;

    public PlayerController Controller { get; private set; } = null!;

    public CarDoor.DoorPosition SittingPosition { get; private set; }

    /// <summary>True if the player enters through the passenger's door and then moves to the driver's seat.</summary>
    public bool SlidesToWheel { get; private set; }

    /// <summary>The player's vehicle; null if none. Without a local one, the vehicle in the server's record is used.</summary>
    public Vehicle? DrivingVehicle => drivingVehicle.Alive()
        ?? (DataManager.Player?.PersonStatus is { IsDriving: true } && TryGetCurrentDrivingVehicleFromNetData(out var vehicle)
            ? vehicle : null);

    public bool IsDriving => isDriving && DrivingVehicle != null;

    /// <summary>True while the player walks, crouches or swims.</summary>
    public bool CanEnterCar => Controller.FsmComp.CurrentState is MoveState or CrouchState or SwimmingState;

    /// <summary>Speed in kilometres per hour at which the player was last thrown off a motorcycle.</summary>
    public float FellOffCarSpeed { get; private set; } = 40;

    bool IsCooling => transitionCooldownRemaining > 0;

    public static bool TryGetCurrentDrivingVehicleFromNetData([NotNullWhen(true)] out Vehicle? vehicle) =>
        VehicleManager.TryQuery(DataManager.Player?.PersonStatus?.DriveVehicleId ?? 0, out vehicle);

    /// <summary>Returns a seat that the player can take now, as driver or as passenger; null if none.</summary>
    public Seat? FindSeat(Vehicle vehicle, bool ride)
    {
        if (IsDriving || !CanEnterCar || IsCooling || vehicle.Data?.BaseStatus is { IsDead: true })
            return null;
        if (vehicle.Kind.MakeControl == null || Controller.FsmComp.CurrentState is SwimmingState && !vehicle.Kind.Floats)
            return null;
        if (ride ? !vehicle.Kind.TakesRiders : vehicle.Driver is BasePlayerController || !MayDrive(vehicle))
            return null;
        foreach (var seat in vehicle.seats)
            if (seat.seatIndex > 0 == ride && IsFree(seat))
                return seat;
        return null;
    }

    /// <summary>
    /// Lets the player enter at this door. With <paramref name="slidesToWheel"/>, the player moves on to the driver's seat.
    /// </summary>
    public void EnterCar(Vehicle vehicle, CarDoor.DoorPosition door, bool slidesToWheel = false)
    {
        if (IsDriving || !CanEnterCar || IsCooling || !IsFree(vehicle, door))
        {
            MLog.Debug?.Log(LogModule.Player + " DrivingComp EnterCar失败：正在驾驶或不能上车");
            return;
        }
        Take(vehicle, door);
        SlidesToWheel = slidesToWheel;
        if (Controller.FsmComp.CurrentState is not GetOnCarState)
            Controller.FsmComp.ChangeState<GetOnCarState>();
    }

    /// <summary>Starts leaving the vehicle. The state that plays it calls <see cref="ExitCarFinish"/> at the end.</summary>
    public void ExitCar()
    {
        if (Controller.FsmComp.CurrentState is not (DrivingCarState or PassengerCarState) || IsCooling)
            return;
        transitionCooldownRemaining = transitionCooldownSeconds;
        Controller.EventComp.SendEvent(EntityEventId.PlayerExitVehicle);
    }

    public void ExitCarFinish()
    {
        drivingVehicle = null;
        SittingPosition = CarDoor.DoorPosition.FL;
        SetIsDriving(false);
    }

    /// <summary>Blocks entering and leaving for this time. A value of 0 or less keeps the last duration.</summary>
    public void BeginTransitionCooldown(float seconds)
    {
        if (seconds > 0)
            transitionCooldownSeconds = seconds;
        transitionCooldownRemaining = transitionCooldownSeconds;
    }

    /// <summary>Sets vehicle and seat without any checks, for example when the server has already placed the player there.</summary>
    public void Take(Vehicle vehicle, CarDoor.DoorPosition door)
    {
        drivingVehicle = vehicle;
        SittingPosition = door;
        SetIsDriving(true);
    }

    public void SetSittingPosition(CarDoor.DoorPosition value) => SittingPosition = value;

    public void ResetStatus() => ExitCarFinish();

    public void OnUpdate(float dt)
    {
        transitionCooldownRemaining = Math.Max(transitionCooldownRemaining - dt, 0);
        if (Controller.FsmComp.CurrentState is VehicleStateBase)
            return;
        // On the roof, the player is attached to the vehicle itself.
        var carrier = Controller.Transform.Parent?.Object;
        if ((carrier?.Get<Seat>() ?? carrier?.Get<Vehicle>()?.seats[(int)SittingPosition]) is { } seat)
            SetDown(seat);
        else if (isDriving)
            EndRide();
    }

    protected override void OnAdd(ICompOwner owner)
    {
        Controller = ((InteractCompNew)owner).Owner;
        Controller.EventComp.Subscribe(EntityEventId.PlayerGetOffCarInput, ExitCar);
        Controller.EventComp.Subscribe(EntityEventId.MotorcycleCollisionEvent, FellOffCar);
    }

    protected override void OnClear()
    {
        ExitCarFinish();
        transitionCooldownRemaining = 0;
    }

    /// <summary>Puts the player on the street when another state, such as death, has interrupted the ride.</summary>
    void SetDown(Seat seat)
    {
        var place = seat.EnterPoint.Alive() ?? seat.Transform;
        Controller.Transform.SetParent(null);
        Controller.Motor.IsEnabled = true;
        Controller.Motor.SetPositionAndRotation(place.Position, Angles.ToRotation(new Vector3(0, place.WorldAngles.Y, 0)));
        NetCmd.OffVehicle(new Protocol.OffVehicleReq { SelfEntity = Controller.NetId });
        EndRide();
    }

    /// <summary>Forgets the vehicle and returns the camera to the player, also if a teleport interrupts getting in.</summary>
    void EndRide()
    {
        FilmedPlayer.Vehicle = null;
        ExitCarFinish();
        CameraManager.SwitchCameraMode(CameraMode.ThirdPerson);
        CameraManager.SwitchTarget(Controller.Transform, true, false);
    }

    bool IsFree(Vehicle vehicle, CarDoor.DoorPosition door) => (int)door >= vehicle.seats.Length || IsFree(vehicle.seats[(int)door]);

    /// <summary>Returns true if the seat is empty or reserved for this player. A driver who is an NPC can be pulled out.</summary>
    bool IsFree(Seat seat) => seat is { seatIndex: 0, User: MonsterController } ||
        seat.seatStatus == SeatStatus.Empty || seat.seatStatus == SeatStatus.Registered && seat.registerId == Controller.NetId;

    /// <summary>Returns true if the vehicle has no owner or belongs to the player.</summary>
    bool MayDrive(Vehicle vehicle) =>
        vehicle.Data?.VehicleOwner is not { OwnerId: not 0 and var owner } || owner == Controller.Data?.BaseInfo?.RoleId;

    void FellOffCar(float collisionSpeed)
    {
        if (!IsDriving)
            return;
        FellOffCarSpeed = collisionSpeed;
        Controller.EventComp.SendEvent(EntityEventId.PlayerFellOffMotorcycle);
    }

    void SetIsDriving(bool value)
    {
        isDriving = value;
        InputManager.IsDriving = value;
        ((InteractCompNew)Owner!).SetIsInteracting(value);
    }
}
