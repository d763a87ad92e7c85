namespace Veyra.World.Vehicles;

public partial class CarControl
{
    /// <summary>Soot on body and roof. It is warm, because paint also mirrors the sky: black would look navy blue.</summary>
    static readonly List<Vector3> burnt = [new(0.19f, 0.14f, 0.05f), new(0.19f, 0.14f, 0.05f)];

    /// <summary>The driver who has sat down but hasn't started the engine yet; null if none.</summary>
    Controller? driver;

    public void EnterTheVehicle(Controller driver, int seatIndex)
    {
        if (vehicle.IsSeatDriverSeat(seatIndex))
            this.driver = driver;
    }

    /// <summary>Starts the car without a driver, for tests.</summary>
    public void EnterVehicleTest() => Start();

    public void DriverDontControlAnymore(int seatIndex)
    {
        isBrakedByForce = true;
        if (!vehicle.IsSeatDriverSeat(seatIndex))
            return;
        CanControlThisEngine = false;
        handbrakeInput = 1;
    }

    public void DriverContinueControl(int seatIndex)
    {
        isBrakedByForce = false;
        if (!vehicle.IsSeatDriverSeat(seatIndex))
            return;
        CanControlThisEngine = true;
        handbrakeInput = 0;
    }

    /// <summary>Stops the engine. The car rolls until it stands, and is parked there.</summary>
    public void ExitTheVehicle(int seatIndex)
    {
        if (!vehicle.IsSeatDriverSeat(seatIndex))
            return;
        driver = null;
        CanControlThisEngine = engineRunning = false;
        throttleInput = brakeInput = steerInput = 0;
        vehicle.VehicleVFXComp.TurnOffSpeedLine();
        vehicle.rb.IsContinuous = false;
        if (vehicle.VehicleNetTransformComp.IsProxy())
            Park();
    }

    public void TurnOnWheelSupport() => SetOnWheels(false);

    public void TurnOffWheelSupport() => SetOnWheels(true);

    public void OnVehicleDestroyed()
    {
        const float wheelsLie = 10, burns = 3;
        var isOld = vehicle.VehicleStatusComp.WasFoundDead;
        engineRunning = false;
        throttleInput = brakeInput = boostInput = 0;
        Publish();
        FallSilent();
        vehicle.rb.IsContinuous = false;
        if (vehicle.VehicleStatusComp.HasSunk)
            return;
        vehicle.VehicleAppearanceComp.ChangeVehicleColorGradually(burnt, isOld ? 0 : burns);
        foreach (var wheel in wheels)
            wheel.LooseWheel(isOld ? 0 : wheelsLie);
        if (isOld)
            return;
        vehicle.SeatComp.doorController.BreakAllDoors();
        ExplosionComp.CreateExplosion(vehicle.Transform.Position, 3);
    }

    /// <summary>Starts the car once its driver is ready. The local player must have shut the door first.</summary>
    void StartWhenSeated()
    {
        if (driver == null)
            return;
        if (!ReferenceEquals(driver, vehicle.Driver))
            driver = null;
        else if (driver is not PlayerController { InteractCompNew.playerInteractWithVehicleComp: var player }
            || player.IsPlayerInDrivingState() && !player.IsStartingVehicleEngine())
        {
            if (driver.EntityType == EntityType.Player)
                vehicle.VehicleStatusComp.OnEnterCar();
            driver = null;
            Start();
        }
    }

    void Start()
    {
        SetOnWheels(true);
        isBrakedByForce = false;
        CanControlThisEngine = engineRunning = true;
        vehicle.rb.IsContinuous = true;
    }

    /// <summary>Places the car on the boxes below its wheels, so that its physics can sleep.</summary>
    void Park()
    {
        SetOnWheels(false);
        foreach (var wheel in wheels)
            wheel.ShowModel();
    }

    void SetOnWheels(bool value)
    {
        isOnWheels = value;
        foreach (var wheel in wheels)
            wheel.SetCarries(value);
    }
}
