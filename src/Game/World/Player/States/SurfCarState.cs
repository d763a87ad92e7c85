using Engine.Physics;
using Key = Veyra.Config.ConfigEnum.TransitionKey;

namespace Veyra.World.Player;

/// On the roof of a car that somebody else drives, as long as he keeps his balance. His seat stays his: he can go back to it.
public sealed class SurfCarState : VehicleStateBase
{
    /// Of the tilt of the game, how far he leans.
    const float Lean = 0.5f;

    /// Seconds from one way through the window to the next.
    internal const float Pause = 0.3f;

    readonly Action climbIn;
    Vector3 velocity;
    Vector3 roof;

    public SurfCarState() => climbIn = ClimbIn;

    public RoofBalance Balance { get; } = new();

    /// Null for what has no roof.
    public static Vector3? RoofOf(Vehicle vehicle) => vehicle is { Kind.HasDoors: true } && vehicle.Transform.Find("Collider/Upper")?.Object.Get<BoxCollider>() is { } upper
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
        InputManager.InputEvent.Subscribe(InputEventId.SurfVehicleOffKeyPerformed, climbIn);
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
        // What the car does sideways pulls at him.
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
        InputManager.InputEvent.Unsubscribe(InputEventId.SurfVehicleOffKeyPerformed, climbIn);
        InputManager.ExitMode<CarSurfMode>();
    }

    /// Not by the press that has brought him here.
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
