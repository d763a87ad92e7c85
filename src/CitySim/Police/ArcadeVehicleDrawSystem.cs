/*
 * Hands every car of the vehicle manager to the shared car renderer, taking the pose and controls
 * from the scene object and the model, paint and hit reaction from the entity.
 */
using CitySim.Traffic;
using CitySim.Traffic.Wrecks;

namespace CitySim.Police;

/// <summary>Draws the cars that drive as scene objects.</summary>
[UpdateIn<PresentationGroup>, After<TrafficDrawSystem>, After<ChaserPresentationSystem>, Manual]
public sealed class ArcadeVehicleDrawSystem : GameSystem
{
    ArcadeVehicleManager vehicles = null!;

    /// <summary>
    /// While this is null, nothing is drawn.
    /// </summary>
    public DrawnCars? Drawn { get; set; }

    protected override void OnCreate() => vehicles = World.System<ArcadeVehicleManager>();

    protected override void OnUpdate()
    {
        // A destroyed entity stays listed until the manager's next update, hence the check before
        // its components are read.
        foreach (var (entity, car) in vehicles.Cars)
            if (World.Exists(entity) && World.Read<CarModelComponent>(entity) is var model)
                Drawn?.Add(model.Value, car.Transform.Position, car.Transform.Rotation, new CarLook(model.Paint, car.Steering, car.Rolled)
                {
                    Brakes = car.Throttle < 0 || car.Handbrake, HasBeacon = car.HasBeacon, IsWindowOpen = car.IsWindowOpen,
                    Hit = World.Read<CarHitReactionData>(entity).Now,
                });
    }
}
