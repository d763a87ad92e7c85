namespace CitySim.Police;

/// Drives the patrol cars before the bodies of each physics step move.
[UpdateIn<PhysicsSimGroup>]
public sealed class ChaserMovementSystem : GameSystem
{
    ChaserController chase = null!;

    protected override void OnCreate() => chase = World.System<ChaserController>();

    protected override void OnUpdate()
    {
        foreach (var car in chase.Cars)
            car.Car.TickFixed(Time.StepLength);
    }
}
