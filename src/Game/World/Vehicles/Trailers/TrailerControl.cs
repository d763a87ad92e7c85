using Engine.Physics;

namespace Veyra.World.Vehicles;

/// <summary>
/// Controls a trailer. It attaches itself to the player's vehicle when that backs up to it, uses its brakes and lights, and is released
/// with a key.
/// </summary>
public sealed class TrailerControl : IVehicleControl
{
    /// <summary>Distance in metres to the tow bar within which the trailer attaches.</summary>
    const float Catches = 0.7f;

    /// <summary>Maximum speed of the vehicle in kilometres per hour for attaching.</summary>
    const float Slow = 25;

    /// <summary>Distance in metres that the vehicle must leave before the trailer can attach again.</summary>
    const float Leaves = 1.6f;

    /// <summary>Cosine of the largest angle between vehicle and trailer for attaching.</summary>
    const float Aligned = 0.3f;

    Vehicle vehicle = null!;
    TruckTrailer parts = null!;
    Action? letGo;
    float turned;
    bool mayCatch = true, isOnBall;

    /// <summary>The vehicle that the trailer is attached to; null if none. Not set for vehicles of other clients.</summary>
    public Vehicle? truckVehicle { get; private set; }

    /// <summary>True if the local player pulls the trailer. This client then moves it.</summary>
    internal bool IsPulledHere => truckVehicle is { IsDisposed: false, Driver: PlayerController };

    bool IsTowed => truckVehicle is not null || vehicle.Data?.NetProxyInfo is { HostEntity: not 0 };

    public void Init(VehicleEngineComp owner)
    {
        vehicle = owner.OwnerVehicle;
        parts = vehicle.Get<TruckTrailer>()!;
        letGo = () => DetachTrailer();
    }

    public void OnUpdate(float deltaTime)
    {
        var way = Vector3.Dot(vehicle.rb.Velocity, vehicle.rb.Forward) * deltaTime;
        turned = (turned + way / parts.wheels[0].Radius * Angles.ToDegrees) % 360;
        foreach (var wheel in parts.wheelModels)
            wheel.LocalRotation = Angles.ToRotation(new Vector3(turned, 0, 0));
        if (parts.legs is { } legs && legs.Object.IsActive == IsTowed)
            legs.Object.IsActive = !IsTowed;
        if (truckVehicle is not null)
            Follow(truckVehicle);
        else if (PlayerManager.Controller.Alive() is
            { InteractCompNew.DrivingComp.DrivingVehicle: { VehiclePrefabConfig.Hitch: { } hitch } truck } player
            && truck.Driver == player)
            LookFor(truck, hitch);
    }

    public void OnFixedUpdate()
    {
        var brake = truckVehicle is { VehicleEngineComp: var engine } ? engine.brakeInput : IsTowed ? 0 : 1;
        foreach (var wheel in parts.wheels)
            wheel.BrakeTorque = parts.brakeForce * brake;
        if (truckVehicle is { IsDisposed: false } truck && parts.joint.Connected == null)
            Join(truck);
    }

    public void OnVehicleDestroyed() => DetachTrailer();

    public void OnClear() => DetachTrailer();

    public bool IsALLWheelGrounded() => Array.TrueForAll(parts.wheels, static wheel => wheel.IsGrounded);

    public bool IsAllWheelUnGrounded() => !IsAleastOneWheelGrounded();

    public bool IsAleastOneWheelGrounded() => Array.Exists(parts.wheels, static wheel => wheel.IsGrounded);

    public bool IsForwardMove() => Vector3.Dot(vehicle.rb.Velocity, vehicle.rb.Forward) > -0.01f;

    public Vector2 GetVehicleSize() => default;

    public Vector3 GetAverageWheelGroundedUpDirection() => Vector3.UnitY;

    public Transform GetVehicleRotator() => vehicle.Transform;

    /// <summary>Returns another player's vehicle that pulls the trailer; null if there is none nearby.</summary>
    internal Vehicle? FindPuller()
    {
        if (vehicle.Data?.NetProxyInfo is not { HostEntity: not 0 and var host })
            return null;
        foreach (var other in VehicleManager.VehiclesList.Values)
            if (other.VehiclePrefabConfig.Hitch is { } hitch
                && other.Data?.VehicleStatus?.SeatList is [{ PassengerId: var driver }, ..] && driver == host
                && Vector3.Distance(hitch.Position, vehicle.Transform.Position) < Leaves)
                return other;
        return null;
    }

    void LookFor(Vehicle truck, Transform hitch)
    {
        var away = Vector3.Distance(hitch.Position, vehicle.Transform.Position);
        mayCatch |= away > Leaves;
        if (mayCatch && away < Catches && truck.speed < Slow && !vehicle.VehicleNetTransformComp.IsProxy()
            && !vehicle.VehicleStatusComp.IsDead
            && Vector3.Dot(truck.Transform.Forward, vehicle.Transform.Forward) > Aligned)
            AttachTrailer(truck);
    }

    void AttachTrailer(Vehicle truck)
    {
        truckVehicle = truck;
        InputManager.InputEvent.Subscribe(InputEventId.AttackDriver, letGo!);
        EventManager.SendEvent(VehicleEvents.TrailerHitched, true);
        AudioManager.Play3DAudioAt("Car_Door_Close", vehicle.Object);
    }

    /// <summary>
    /// Connects the joint. The joint keeps the current distance, so the trailer is first moved onto the tow bar, which takes one step.
    /// </summary>
    void Join(Vehicle truck)
    {
        var ball = truck.rb.Position + Vector3.Transform(truck.VehiclePrefabConfig.Hitch!.LocalPosition, truck.rb.Rotation);
        isOnBall = !isOnBall;
        if (isOnBall)
        {
            vehicle.rb.Velocity = truck.rb.VelocityAt(ball);
            var next = ball + vehicle.rb.Velocity * Time.StepLength;
            vehicle.Transform.SetPose(next with { Y = vehicle.rb.Position.Y }, vehicle.rb.Rotation);
            return;
        }
        parts.joint.Connected = truck.rb;
        parts.joint.Refresh();
    }

    /// <summary>Copies the vehicle's lights. Releases the trailer if the vehicle is gone or another player drives it.</summary>
    void Follow(Vehicle truck)
    {
        if (truck.IsDisposed || truck.VehicleStatusComp.IsDead || truck.Driver is not (null or PlayerController))
        {
            DetachTrailer();
            return;
        }
        var (own, engine) = (vehicle.VehicleEngineComp, truck.VehicleEngineComp);
        (own.brakeInput, own.engineRunning, own.direction) = (engine.brakeInput, engine.engineRunning, engine.direction);
        vehicle.lowBeamHeadLightsOn = truck.lowBeamHeadLightsOn;
    }

    /// <summary>Releases the trailer. It can attach again after the vehicle has moved away or is gone.</summary>
    public void DetachTrailer()
    {
        if (truckVehicle is null)
            return;
        mayCatch = truckVehicle.IsDisposed;
        truckVehicle = null;
        InputManager.InputEvent.Unsubscribe(InputEventId.AttackDriver, letGo!);
        if (parts.Alive() != null)
        {
            parts.joint.Connected = null;
            parts.joint.Refresh();
        }
        EventManager.SendEvent(VehicleEvents.TrailerHitched, false);
    }
}
