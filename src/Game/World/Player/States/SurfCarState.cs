using Engine.Physics;
using Key = Veyra.Config.ConfigEnum.TransitionKey;

namespace Veyra.World.Player;

/// <summary>The player stands on the roof of a moving car and has to keep the balance. The seat in the car stays reserved.</summary>
public sealed class SurfCarState : VehicleStateBase
{
    /// <summary>Share of the dial's angle by which the body leans.</summary>
    const float Lean = 0.5f;

    /// <summary>Minimum number of seconds between climbing out and climbing in.</summary>
    internal const float Pause = 0.3f;

    readonly EventListener listener = new() { IsListening = false };
    Vector3 velocity;
    Vector3 roof;

    public SurfCarState()
    {
        listener.ListenInput(InputEventId.SurfVehicleOffKeyPerformed, ClimbIn);
        listener.Listen(PlayerEvents.ForceExitVehicle, () => StandUp());
    }

    public RoofBalance Balance { get; } = new();

    /// <summary>Returns the centre of the roof in the vehicle's local space; null if the vehicle has none.</summary>
    public static Vector3? RoofOf(Vehicle vehicle) => vehicle is { Kind.HasDoors: true }
        && vehicle.Transform.Find("Collider/Upper")?.Object.Get<BoxCollider>() is { } upper
        ? upper.Center + new Vector3(0, upper.Size.Y / 2, 0) : null;

    public override void OnEnter()
    {
        base.OnEnter();
        if (Car is not { } car || RoofOf(car) is not { } place)
        {
            States.ChangeState<MoveState>();
            return;
        }
        (roof, velocity) = (place, car.rb.Velocity);
        Balance.Begin();
        Owner.Motor.IsEnabled = false;
        Owner.Transform.SetParent(car.Transform, keepWorldPose: false);
        Animation.Play(Key.BaseCrouchMove);
        InputManager.EnterMode<CarSurfMode>();
        listener.IsListening = true;
        FilmVehicle();
        Stay();
    }

    public override void OnUpdate(float deltaTime)
    {
        if (Car.Alive() is not { VehicleStatusComp.IsDead: false } car)
        {
            Fall(default);
            return;
        }
        // The car's sideways acceleration affects the balance.
        var change = (car.rb.Velocity - velocity) / MathF.Max(deltaTime, 0.001f);
        velocity = car.rb.Velocity;
        Balance.Step(deltaTime, InputManager.GetSurfTilt(), Vector3.Dot(change, car.Transform.Right));
        if (Balance.HasFallen)
            Fall(velocity + car.Transform.Right * (Balance.Angle > 0 ? 2.5f : -2.5f) + Vector3.UnitY);
        else
            Stay();
    }

    public override void OnLateUpdate()
    {
        if (States.CurrentState == this)
            Stay();
    }

    public override void OnExit()
    {
        base.OnExit();
        listener.IsListening = false;
        InputManager.ExitMode<CarSurfMode>();
    }

    /// <summary>Returns to the seat. Ignores the key press that has led to the roof.</summary>
    void ClimbIn()
    {
        if (Balance.Seconds > Pause)
            States.ChangeState<PassengerCarState>();
    }

    void Stay()
    {
        Owner.Transform.LocalPosition = roof;
        Owner.Transform.LocalRotation = Angles.ToRotation(new Vector3(0, 0, -Balance.Angle * Lean));
    }

    void Fall(Vector3 flight)
    {
        LeaveVehicle();
        TellServerOfLeaving();
        CollectDamage(flight.Length() * 3.6f);
        FilmPlayer();
        States.GetState<FallOffSurfCarState>()!.Flight = flight;
        States.ChangeState<FallOffSurfCarState>();
        Driving.ExitCarFinish();
    }
}
