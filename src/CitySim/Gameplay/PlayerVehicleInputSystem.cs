using CitySim.Police;

namespace CitySim.Gameplay;

/// Gives the player's wishes to the car that he drives. All others stand on their handbrakes.
[UpdateIn<PhysicsSimGroup>, Before<ArcadeVehicleManager>]
public sealed class PlayerVehicleInputSystem : GameSystem
{
    /// Of the front wheels, in radians.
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
