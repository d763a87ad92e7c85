using System.Diagnostics.CodeAnalysis;
using System.Numerics;

namespace Veyra.World.Player;

/// The vehicle in which the player sits or that he gets into, and which seat. Everybody who seats him goes through here.
public sealed class DrivingComp : Comp, IUpdate
{
    /// Seconds between getting in and getting out, and the other way round.
    float transitionCooldownSeconds = 1;

    float transitionCooldownRemaining;
    Vehicle? drivingVehicle;
    bool isDriving;

    public PlayerController Controller { get; private set; } = null!;

    public CarDoor.DoorPosition SittingPosition { get; private set; }

    /// He gets in by the door beside the driver's.
    public bool SlidesToWheel { get; private set; }

    /// As long as nothing else is known, the one that the server has him in.
    public Vehicle? DrivingVehicle => drivingVehicle.Alive()
        ?? (DataManager.Player?.PersonStatus is { IsDriving: true } && TryGetCurrentDrivingVehicleFromNetData(out var vehicle)
            ? vehicle : null);

    public bool IsDriving => isDriving && DrivingVehicle != null;

    /// On his feet, or swimming.
    public bool CanEnterCar => Controller.FsmComp.CurrentState is MoveState or CrouchState or SwimmingState;

    /// Kilometres an hour, when he was thrown off a motorcycle last.
    public float FellOffCarSpeed { get; private set; } = 40;

    bool IsCooling => transitionCooldownRemaining > 0;

    public static bool TryGetCurrentDrivingVehicleFromNetData([NotNullWhen(true)] out Vehicle? vehicle) =>
        VehicleManager.TryQuery(DataManager.Player?.PersonStatus?.DriveVehicleId ?? 0, out vehicle);

    /// The seat that he may take now, at the wheel or to ride along; null for none.
    public Seat? FindSeat(Vehicle vehicle, bool ride)
    {
        if (IsDriving || !CanEnterCar || vehicle.Data?.BaseStatus is { IsDead: true })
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

    /// He has reached the door and gets in. Who wants to drive slides over from the seat beside the wheel.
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

    /// He wants to get out. The state that shows it calls ExitCarFinish when he is.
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

    /// Without a length the usual one holds; another one stays.
    public void BeginTransitionCooldown(float seconds)
    {
        if (seconds > 0)
            transitionCooldownSeconds = seconds;
        transitionCooldownRemaining = transitionCooldownSeconds;
    }

    /// The server has him there already.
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
        if (Controller.Transform.Parent?.Object.Get<Seat>() is { } seat)
            SetDown(seat);
        else if (isDriving)
            ExitCarFinish();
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

    /// Something else has taken him over while he sat there, such as death: it needs him on the street.
    void SetDown(Seat seat)
    {
        var place = seat.EnterPoint.Alive() ?? seat.Transform;
        Controller.Transform.SetParent(null);
        Controller.Motor.IsEnabled = true;
        Controller.Motor.SetPositionAndRotation(place.Position, Angles.ToRotation(new Vector3(0, place.WorldAngles.Y, 0)));
        NetCmd.OffVehicle(new Protocol.OffVehicleReq { SelfEntity = Controller.NetId });
        FilmedPlayer.Vehicle = null;
        ExitCarFinish();
        CameraManager.SwitchCameraMode(CameraMode.ThirdPerson);
        CameraManager.SwitchTarget(Controller.Transform, true, false);
    }

    bool IsFree(Vehicle vehicle, CarDoor.DoorPosition door) => (int)door >= vehicle.seats.Length || IsFree(vehicle.seats[(int)door]);

    /// People of the city can be pulled from the wheel.
    bool IsFree(Seat seat) => seat is { seatIndex: 0, User: MonsterController } ||
        seat.seatStatus == SeatStatus.Empty || seat.seatStatus == SeatStatus.Registered && seat.registerId == Controller.NetId;

    /// An owned one drives only its owner.
    bool MayDrive(Vehicle vehicle) =>
        vehicle.Data?.VehicleOwner is not { } owner || owner.OwnerId == Controller.Data?.BaseInfo?.RoleId;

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
