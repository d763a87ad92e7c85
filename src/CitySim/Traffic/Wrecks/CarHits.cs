using CitySim.Damage;
using CitySim.Transit;
using Engine.Physics;

namespace CitySim.Traffic.Wrecks;

/// What happens to cars of the traffic that are hit, by whatever.
public static class CarHits
{
    /// Metres a second that do no harm, the harm of each beyond them, and kilograms of what is too light for any.
    const float Harmless = 2.8f, Harm = 5, LeastMass = 300;

    /// Of its health that one blow takes at most: a car smokes before it burns.
    const float Most = 0.5f;

    /// Something has driven into it.
    internal static void Crash(EntityWorld world, Entity car, in Contact contact)
    {
        var speed = MathF.Abs(Vector3.Dot(contact.Velocity, contact.Normal));
        if (speed > Harmless && contact.Other.Alive()?.Body.Alive() is { } other && (other.IsKinematic || other.Mass > LeastMass)
            && world.Has<CarHitReactionData>(car) && world.Write<CarHitReactionData>(car).Blow.IsNew(contact.Other))
            Hit(world, car, (int)MathF.Min((speed - Harmless) * Harm, world.Read<HealthComponent>(car).MaxValue * Most), contact.Point, Vector3.Normalize(contact.Velocity),
                other.Get<CarMarker>()?.Faction ?? FactionType.None);
    }

    /// Main thread only. Who isn't of the traffic any more feels nothing.
    public static void Hit(EntityWorld world, Entity car, int damage, Vector3 place, Vector3 direction, FactionType dealer)
    {
        if (!world.Exists(car) || !world.Has<CarHitReactionData>(car))
            return;
        world.Write<CarHitReactionData>(car).ActivateTime = Time.Now + CarHitReactionData.EffectDuration;
        // All cars of a train share the health of the first one.
        car = TrafficWagonComponent.FirstOf(world, car);
        world.System<EntityDamageEventConsumerSystem>().Add(new DamageHitData(car, damage, direction, place, 1, (int)dealer));
        world.System<CarHealthSystem>().Watch(car);
    }
}
