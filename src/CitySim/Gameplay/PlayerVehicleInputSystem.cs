using CitySim.Police;

namespace CitySim.Gameplay;

/// <summary>Passes the player's input to the player's car. Empty cars have their handbrakes on.</summary>
[UpdateIn<PhysicsSimGroup>, Before<ArcadeVehicleManager>]
public sealed class PlayerVehicleInputSystem : GameSystem
{
    /// <summary>Greatest steering angle of the front wheels in radians.</summary>
    const float MostSteering = 0.6f;

    Query cars = null!;

    public ICarMotionInput Input { get; set; } = new EmptyInput();

    protected override void OnCreate() => Require(cars = Query().All<PlayerCar>());

    protected override void OnUpdate()
    {
        foreach (var rows in cars)
            foreach (var i in rows)
            {
                var (car, hasDriver) = (rows.Read<PlayerCar>()[i].Car, rows.Read<PlayerCar>()[i].HasDriver);
                var wanted = hasDriver ? Input.GetMovementInput(car.Transform.Forward) : default;
                (car.Steering, car.Throttle, car.Handbrake) = (wanted.X * MostSteering, wanted.Y, !hasDriver || Input.Brake);
            }
    }
}
