/*
 * Keeps each car as a pair: a scene object that physics moves, and an entity through which other
 * systems see it. The scene object leads, and its pose and speed are copied to the entity on each
 * update. Lifetime runs the other way: destroying the entity makes the next update destroy the
 * scene object. Stopping the system only deactivates the scene objects.
 */
using CitySim.Core;
using CitySim.Damage;
using CitySim.Traffic;
using CitySim.Traffic.Wrecks;
using Engine.Drawing;
using Engine.Physics;

namespace CitySim.Police;

/// <summary>
/// Updates the cars that drive as scene objects before each physics step: controls, damage and the place of their entities. A car is
/// removed when its entity no longer exists.
/// </summary>
[UpdateIn<PhysicsSimGroup>]
public sealed class ArcadeVehicleManager : GameSystem
{
    readonly List<(Entity Entity, ArcadeVehicleController Car)> cars = [];
    /// <summary>
    /// Scratch list shared by all cars, empty between two calls of Drive.
    /// </summary>
    readonly List<Contact> contacts = [];

    internal IReadOnlyList<(Entity Entity, ArcadeVehicleController Car)> Cars => cars;

    /// <summary>Creates a car of the same kind as the template.</summary>
    internal (Entity Entity, ArcadeVehicleController Car) Add(Entity template, in LocalTransform place, Vector3 velocity, Color32 paint,
        int health, FactionType faction)
    {
        // The template must carry the kind, model and traffic type, which are read from it here.
        var kind = World.Read<TrafficTemplate>(template).Kind;
        var car = ArcadeVehicleController.Make(kind, place.Position, place.Rotation);
        car.Body.Velocity = velocity;
        car.Object.Add<CarMarker>().Faction = faction;
        var entity = World.Create();
        World.Add(entity, place);
        World.Add<TrafficMovementComponent>(entity);
        World.Add<SpeedComponent>(entity);
        // Bounds hold half the size: a car 4 m long extends 2 m from its centre.
        World.Add(entity, new BoundsComponent(kind.Center, kind.Size / 2));
        World.Add(entity, new CarModelComponent(World.Read<CarModelComponent>(template).Value, paint));
        World.Add(entity, World.Read<TrafficTypeComponent>(template));
        World.Add(entity, new HealthComponent(health));
        World.Add<CarHitReactionData>(entity);
        World.Add<HasDriverTag>(entity);
        World.Add<AliveTag>(entity);
        cars.Add((entity, car));
        return (entity, car);
    }

    protected override void OnUpdate()
    {
        // Runs backwards because RemoveAt shifts later entries: removing index 2 of 5 moves only 3
        // and 4, which are already done.
        for (var i = cars.Count - 1; i >= 0; i--)
        {
            var (entity, car) = cars[i];
            if (World.Exists(entity))
            {
                Drive(entity, car);
                continue;
            }
            car.Object.DestroyNow();
            cars.RemoveAt(i);
        }
    }

    protected override void OnStartRunning() => SetThere(true);

    protected override void OnStopRunning() => SetThere(false);

    protected override void OnDestroy()
    {
        // Scene objects may already be gone here, so only living ones are destroyed.
        foreach (var (_, car) in cars)
            car.Object.Alive()?.DestroyNow();
    }

    void SetThere(bool isThere)
    {
        foreach (var (_, car) in cars)
            if (car.Object.Alive() is { } there)
                there.IsActive = isThere;
    }

    void Drive(Entity entity, ArcadeVehicleController car)
    {
        // The entity receives the state before this step's controls are applied, since TickFixed
        // changes the velocity afterwards.
        World.Write<LocalTransform>(entity) = new LocalTransform(car.Transform.Position, car.Transform.Rotation);
        World.Write<TrafficMovementComponent>(entity).LinearVelocity = car.Body.Velocity;
        // Stored without sign, so reversing at -3 m/s counts as 3.
        World.Write<SpeedComponent>(entity).Value = MathF.Abs(car.Speed);
        car.TickFixed(Time.StepLength);
        car.TakeContacts(contacts);
        foreach (var contact in contacts)
            CarHits.Crash(World, entity, contact);
        // TakeContacts appends, so without this the next car would also suffer this car's crashes.
        contacts.Clear();
    }
}
