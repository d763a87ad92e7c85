namespace Veyra.World.Vehicles;

/// Holds the controller of the vehicle's type, and what it tells everybody else.
public sealed class VehicleEngineComp : VehicleComp, IUpdate, IFixedUpdate
{
    public IVehicleControl? CurrentVehicleControl { get; private set; }

    public DoorController? doorController { get; set; }

    /// The centre of mass.
    public Transform? COM { get; set; }

    public bool CanControlThisEngine { get; set; } = true;

    /// Someone whom this client thinks for is at the wheel.
    public bool ExternalController { get; set; }

    /// Kilometres an hour.
    public float maxspeed { get; set; } = 60;

    public float throttleInput { get; set; }

    /// As its lamps show it.
    public float brakeInput { get; set; }

    public float boostInput { get; set; }

    /// Degrees.
    public float maxSteerAngle { get; set; } = 40;

    public float maxEngineRPM { get; set; } = 7000;

    public float engineRPM { get; set; }

    public bool useExhaustFlame { get; set; } = true;

    public bool engineRunning { get; set; }

    /// 0 is the first one.
    public int currentGear { get; set; }

    /// 1 forwards, -1 backwards, 0 neutral.
    public int direction { get; set; } = 1;

    IVehicleControlInteractExtend? Seating => CurrentVehicleControl as IVehicleControlInteractExtend;

    void IUpdate.OnUpdate(float dt) => CurrentVehicleControl?.OnUpdate(dt);

    /// Only here does it move by itself.
    void IFixedUpdate.OnFixedUpdate()
    {
        if (OwnerVehicle.VehicleNetTransformComp is { MarkerState: VehicleNetMarkerState.Player or VehicleNetMarkerState.LocalNoDriver or VehicleNetMarkerState.LocalNpc }
            or { CarriesWreck: true })
            CurrentVehicleControl?.OnFixedUpdate();
    }

    protected override void OnEnable()
    {
        CurrentVehicleControl = OwnerVehicle.Kind.MakeControl?.Invoke();
        CurrentVehicleControl?.Init(this);
    }

    protected override void OnClear()
    {
        CurrentVehicleControl?.OnClear();
        base.OnClear();
    }

    public void OnVehicleDestroyed() => CurrentVehicleControl?.OnVehicleDestroyed();

    public void EnterTheVehicle(Controller driver, int seatIndex) => Seating?.EnterTheVehicle(driver, seatIndex);

    public void DriverDontControlAnymore(int seatIndex) => Seating?.DriverDontControlAnymore(seatIndex);

    public void DriverContinueControl(int seatIndex) => Seating?.DriverContinueControl(seatIndex);

    public void ExitTheVehicle(int seatIndex) => Seating?.ExitTheVehicle(seatIndex);

    public void TurnOnWheelSupport() => Seating?.TurnOnWheelSupport();

    public void TurnOffWheelSupport() => Seating?.TurnOffWheelSupport();

    public bool IsALLWheelGrounded() => CurrentVehicleControl?.IsALLWheelGrounded() ?? false;

    public bool IsAllWheelUnGrounded() => CurrentVehicleControl?.IsAllWheelUnGrounded() ?? false;

    public bool IsAleastOneWheelGrounded() => CurrentVehicleControl?.IsAleastOneWheelGrounded() ?? false;

    public bool IsForwardMove() => CurrentVehicleControl?.IsForwardMove() ?? true;

    public Vector2 GetVehicleSize() => CurrentVehicleControl?.GetVehicleSize() ?? default;

    public Vector3 GetAverageWheelGroundedUpDirection() => CurrentVehicleControl?.GetAverageWheelGroundedUpDirection() ?? Vector3.UnitY;

    public Transform GetVehicleRotator() => CurrentVehicleControl?.GetVehicleRotator() ?? OwnerVehicle.Transform;
}
