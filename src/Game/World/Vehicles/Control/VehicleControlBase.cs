using Engine.Physics;

namespace Veyra.World.Vehicles;

/// What all but cars have in common: who steers, when the engine runs, and how the vehicle slows down while its driver gets off.
public abstract class VehicleControlBase : IVehicleControl, IVehicleControlInteractExtend
{
    /// Share of its forward speed that a forced stop leaves after a second, and the kilometres an hour at which it ends.
    const float LeftByForce = 0.06f, Stopped = 2;

    const float ExplosionRadius = 3;

    /// Revs a minute that the dial and the engine's sound know.
    const float HighestRpm = 7000;

    bool isBrakedByForce;

    protected VehicleEngineComp Engine { get; private set; } = null!;
    protected Vehicle Vehicle { get; private set; } = null!;
    protected RigidBody Body => Vehicle.rb;

    /// What the driver wants in this frame.
    protected VehicleInputs Inputs { get; private set; }

    public bool CanControlThisEngine { get; private set; }
    public bool engineRunning { get; private set; }

    /// 1 forwards, -1 backwards, 0 at rest.
    public int direction { get; protected set; } = 1;

    /// 0 is the first gear.
    public int currentGear { get; protected set; }

    public float engineRPM { get; protected set; }

    /// Metres a second, along its nose.
    protected float ForwardSpeed => Vector3.Dot(Body.Velocity, Body.Forward);

    /// As its lamps show it.
    protected virtual float BrakeLight => Inputs.brakeInput;

    /// Kilometres an hour.
    protected abstract float TopSpeed { get; }

    /// Others show only what their record says.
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

    /// What one sees of it, in each frame, whoever moves it.
    protected abstract void Show(float deltaTime);

    /// In each physics step in which this client moves it.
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

    /// What everybody else reads.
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
