/*
 * Builds the entity that serves as the pattern for one car kind and model. Make attaches the
 * components that the traffic systems read, write or switch, and turns off those that stand for a
 * passing condition, such as parking or being off the path. TrafficSpawnerSystem finds the result
 * through its TrafficTemplate, draws by the weight of the kind, and overwrites pose, paint, path
 * and driving style in each copy.
 */
using CitySim.Core;
using CitySim.Damage;
using CitySim.Traffic.Avoidance;
using CitySim.Traffic.Collisions;
using CitySim.Traffic.Lanes;
using CitySim.Traffic.Parking;
using CitySim.Traffic.Wheels;
using CitySim.Traffic.Wrecks;

namespace CitySim.Traffic;

/// <summary>Marks the template entity from which all cars of a kind are copied.</summary>
public readonly struct TrafficTemplate(CarKind kind) : IComponent
{
    public readonly CarKind Kind = kind;

    public static Entity Make(EntityWorld world, CarKind kind, int model, TrafficCarSettingsConfig config)
    {
        var car = world.Create();
        world.Add<TemplateTag>(car);
        world.Add(car, new TrafficTemplate(kind));
        world.Add<TrafficTag>(car);
        world.Add<HasDriverTag>(car);
        // Not switched off like the other request and event tags below.
        world.Add<TrafficNextTrafficNodeRequestTag>(car);
        world.Add<LocalTransform>(car);
        world.Add<PreviousTransform>(car);
        world.Add<TrafficPathComponent>(car);
        world.Add<SpeedComponent>(car);
        world.Add<TrafficStateComponent>(car);
        world.Add<TrafficMovementComponent>(car);
        world.Add<TrafficIdleNodeProcessComponent>(car);
        world.Switch<TrafficIdleNodeProcessComponent>(car, false);
        world.Add<VehicleLightComponent>(car);
        world.Add<AliveTag>(car);
        world.Add(car, new HealthComponent(config.Health));
        world.Add<CarHitReactionData>(car);
        // Vehicles on rails have no steering.
        if (kind.Bogie == 0)
        {
            world.Add<VehicleInput>(car);
            world.Add<VehicleEngine>(car);
            world.Add<VehicleOutput>(car);
            world.Switch<VehicleOutput>(car, false);
        }
        world.Add<TrafficParkingComponent>(car);
        world.Switch<TrafficParkingComponent>(car, false);
        world.Add<TrafficObstacleComponent>(car);
        world.Add<TrafficNpcObstacleComponent>(car);
        world.Add<TrafficRaycastObstacleComponent>(car);
        world.Add<TrafficAvoidanceComponent>(car);
        world.Add<TrafficStuckInfoComponent>(car);
        world.Add<CarHornComponent>(car);
        world.Add<CarCollisionComponent>(car);
        world.Switch<CarCollisionComponent>(car, false);
        // Path indices start at 0, so -1 is needed to say that no lane change is under way; a
        // default of 0 would make TrafficTargetSystem shift the steering point.
        world.Add(car, new TrafficChangeLaneComponent { SourcePath = -1 });
        world.Add<TrafficChangingLaneEventTag>(car);
        world.Switch<TrafficChangingLaneEventTag>(car, false);
        world.Add<TrafficOutOfPathTag>(car);
        world.Switch<TrafficOutOfPathTag>(car, false);
        world.Add(car, new TrafficCrossingComponent { Allowed = -1 });
        world.Add(car, new CarModelComponent(model, default));
        world.Add(car, new TrafficTypeComponent(kind.Group));
        // Kinds without a positive id get no such component, so its presence can't be taken for
        // granted.
        if (kind.ConfigId > 0)
            world.Add(car, new CarConfigIdComponent(kind.ConfigId));
        world.Add(car, new BoundsComponent(kind.Center, kind.Size / 2));
        // Haste and Acceleration are neutral here. The spawner draws Haste per car and multiplies
        // Acceleration by its square, so 0.86 leaves about 74 percent. Wheelbase is first axle
        // minus last, which needs axles listed from front to rear: 1.4 and -1.3 give 2.7.
        world.Add(car, new TrafficSettingsComponent
        {
            MaxSpeed = config.MaxSpeed,
            Haste = 1,
            Acceleration = config.Acceleration,
            Wheelbase = kind.Axles[0] - kind.Axles[^1],
        });
        CalcCullingSystem.AddComponents(world, car);
        world.Add<PooledEventTag>(car);
        world.Switch<PooledEventTag>(car, false);
        return car;
    }
}
