using CitySim.Traffic.Wrecks;
using Engine.Physics;

namespace CitySim.Police;

/// Drives the patrol cars before the bodies of each physics step move, and lets them feel what they have hit.
[UpdateIn<PhysicsSimGroup>]
public sealed class ChaserMovementSystem : GameSystem
{
    readonly List<Contact> contacts = [];
    ChaserController chase = null!;

    protected override void OnCreate() => chase = World.System<ChaserController>();

    protected override void OnUpdate()
    {
        foreach (var car in chase.Cars)
        {
            car.Car.TickFixed(Time.StepLength);
            car.Car.TakeContacts(contacts);
            foreach (var contact in contacts)
                CarHits.Crash(World, car.Entity, contact);
            contacts.Clear();
        }
    }
}
