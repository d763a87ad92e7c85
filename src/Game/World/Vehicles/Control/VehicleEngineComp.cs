namespace Veyra.World.Vehicles;

/// <summary>Owns the controller for the vehicle's type, and holds its state for other components.</summary>
public sealed class VehicleEngineComp : VehicleComp, IUpdate, IFixedUpdate
{
    public IVehicleControl? CurrentVehicleControl { get; private set; }

    public DoorController? doorController { get; set; }

    /// <summary>Centre of mass.</summary>
    public Transform? COM { get; set; }

    public bool CanControlThisEngine { get; set; } = true;

    /// <summary>True if an NPC drives the vehicle and this client simulates it.</summary>
    public bool ExternalController { get; set; }

    /// <summary>Maximum speed in kilometres per hour.</summary>
    public float maxspeed { get; set; } = 60;

    public float throttleInput { get; set; }

    /// <summary>Brightness of the brake lights from 0 to 1.</summary>
    public float brakeInput { get; set; }

    public float boostInput { get; set; }

    /// <summary>Maximum steering angle in degrees.</summary>
    public float maxSteerAngle { get; set; } = 40;

    public float maxEngineRPM { get; set; } = 7000;

    public float engineRPM { get; set; }

    public bool useExhaustFlame { get; set; } = true;

    public bool engineRunning { get; set; }

    /// <summary>Index of the gear; 0 is the first.</summary>
    public int currentGear { get; set; }

    /// <summary>Direction of travel: 1 for forwards, -1 for backwards, 0 for neutral.</summary>
    public int direction { get; set; } = 1;

    IVehicleControlInteractExtend? Seating => CurrentVehicleControl as IVehicleControlInteractExtend;

    void IUpdate.OnUpdate(float dt) => CurrentVehicleControl?.OnUpdate(dt);

    /// <summary>Runs the controller's physics, but only on the client that moves the vehicle.</summary>
    void IFixedUpdate.OnFixedUpdate()
    {
        if (OwnerVehicle.VehicleNetTransformComp is
            { MarkerState: VehicleNetMarkerState.Player or VehicleNetMarkerState.LocalNoDriver or VehicleNetMarkerState.LocalNpc }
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
