using Engine.Physics;

namespace Veyra.World.Vehicles;

/// <summary>Base of all controllers except the car's. Handles seats, the engine, and the stop while the driver gets out.</summary>
public abstract class VehicleControlBase : IVehicleControl, IVehicleControlInteractExtend
{
    /// <summary>Share of the forward speed that remains after one second of a forced stop.</summary>
    const float LeftByForce = 0.06f;

    /// <summary>Speed in kilometres per hour down to which a vehicle is forced to stop.</summary>
    const float Stopped = 2;

    const float ExplosionRadius = 3;

    /// <summary>Maximum revolutions per minute for the gauge and the engine sound.</summary>
    const float HighestRpm = 7000;

    bool isBrakedByForce;

    protected VehicleEngineComp Engine { get; private set; } = null!;
    protected Vehicle Vehicle { get; private set; } = null!;
    protected RigidBody Body => Vehicle.rb;

    /// <summary>The driver's input in this frame.</summary>
    protected VehicleInputs Inputs { get; private set; }

    public bool CanControlThisEngine { get; private set; }
    public bool engineRunning { get; private set; }

    /// <summary>Direction of travel: 1 for forwards, -1 for backwards, 0 at rest.</summary>
    public int direction { get; protected set; } = 1;

    /// <summary>Index of the gear; 0 is the first.</summary>
    public int currentGear { get; protected set; }

    public float engineRPM { get; protected set; }

    /// <summary>Forward speed in metres per second.</summary>
    protected float ForwardSpeed => Vector3.Dot(Body.Velocity, Body.Forward);

    /// <summary>Brightness of the brake lights from 0 to 1.</summary>
    protected virtual float BrakeLight => Inputs.brakeInput;

    /// <summary>Maximum speed in kilometres per hour.</summary>
    protected abstract float TopSpeed { get; }

    /// <summary>True if another client moves the vehicle.</summary>
    protected bool IsProxy => Vehicle.VehicleNetTransformComp?.IsProxy() ?? false;

    public void Init(VehicleEngineComp owner)
    {
        Engine = owner;
        Vehicle = owner.OwnerVehicle;
        OnInit();
        Publish();
    }

    public void OnUpdate(float deltaTime)
    {
        Inputs = CanControlThisEngine ? Vehicle.VehicleInputsComp.Wishes : default;
        if (!Vehicle.VehicleStatusComp.IsDead)
            Show(deltaTime);
        Publish();
    }

    public void OnFixedUpdate()
    {
        BrakeByForce(Time.StepLength);
        Move(Time.StepLength);
    }

    public virtual void OnVehicleDestroyed()
    {
        SetEngine(false);
        if (Vehicle.VehicleStatusComp is { HasSunk: false, WasFoundDead: false })
            ExplosionComp.CreateExplosion(Vehicle.Transform.Position, ExplosionRadius);
    }

    public virtual void OnClear()
    {
        CanControlThisEngine = engineRunning = isBrakedByForce = false;
        Inputs = default;
    }

    public virtual bool IsALLWheelGrounded() => false;
    public virtual bool IsAllWheelUnGrounded() => false;
    public virtual bool IsAleastOneWheelGrounded() => false;
    public virtual bool IsForwardMove() => ForwardSpeed > -0.01f;
    public virtual Vector2 GetVehicleSize() => default;
    public virtual Vector3 GetAverageWheelGroundedUpDirection() => Vector3.UnitY;
    public virtual Transform GetVehicleRotator() => Vehicle.Transform;

    public void EnterTheVehicle(Controller driver, int seatIndex)
    {
        if (!Vehicle.IsSeatDriverSeat(seatIndex))
            return;
        if (driver.EntityType == EntityType.Player)
            Vehicle.VehicleStatusComp.OnEnterCar();
        CanControlThisEngine = true;
        isBrakedByForce = false;
        SetEngine(true);
    }

    public void DriverDontControlAnymore(int seatIndex)
    {
        isBrakedByForce = true;
        if (Vehicle.IsSeatDriverSeat(seatIndex))
            CanControlThisEngine = false;
    }

    public void DriverContinueControl(int seatIndex)
    {
        isBrakedByForce = false;
        if (Vehicle.IsSeatDriverSeat(seatIndex))
            CanControlThisEngine = true;
    }

    public void ExitTheVehicle(int seatIndex)
    {
        if (!Vehicle.IsSeatDriverSeat(seatIndex))
            return;
        CanControlThisEngine = false;
        Vehicle.VehicleVFXComp.TurnOffSpeedLine();
        SetEngine(false);
    }

    public virtual void TurnOnWheelSupport() { }
    public virtual void TurnOffWheelSupport() { }

    protected abstract void OnInit();

    /// <summary>Updates everything visible and audible. Called each frame, even if another client moves the vehicle.</summary>
    protected abstract void Show(float deltaTime);

    /// <summary>Moves the vehicle. Called in each physics step in which this client moves it.</summary>
    protected abstract void Move(float length);

    protected virtual void OnEngineChanged() { }

    void SetEngine(bool runs)
    {
        engineRunning = runs;
        Body.IsContinuous = runs;
        if (!runs)
            engineRPM = 0;
        OnEngineChanged();
    }

    void BrakeByForce(float length)
    {
        if (!isBrakedByForce)
            return;
        if (Vehicle.speed > Stopped)
            Body.Velocity -= Body.Forward * (ForwardSpeed * (1 - MathF.Pow(LeftByForce, length)));
        else
            isBrakedByForce = false;
    }

    /// <summary>Copies the values that other components read to <see cref="VehicleEngineComp"/>.</summary>
    void Publish()
    {
        Engine.CanControlThisEngine = CanControlThisEngine;
        Engine.maxspeed = TopSpeed;
        Engine.throttleInput = Inputs.throttleInput;
        Engine.brakeInput = BrakeLight;
        Engine.maxEngineRPM = HighestRpm;
        Engine.engineRPM = engineRPM;
        Engine.useExhaustFlame = false;
        Engine.engineRunning = engineRunning;
        Engine.currentGear = currentGear;
        Engine.direction = direction;
        Engine.COM = Vehicle.Transform;
        Engine.doorController = Vehicle.SeatComp.doorController;
    }
}
