using CitySim.Damage;
using CitySim.Transit;
using Engine.Physics;

namespace CitySim.Traffic.Wrecks;

/// <summary>Applies the damage of hits to cars of the traffic.</summary>
public static class CarHits
{
    /// <summary>Speed in metres per second up to which a crash does no damage.</summary>
    const float Harmless = 2.8f;

    /// <summary>Health points that a car loses for each metre per second above the harmless speed.</summary>
    const float Harm = 5;

    /// <summary>Least mass in kilograms of an object that can damage a car.</summary>
    const float LeastMass = 300;

    /// <summary>Greatest share of the full health that a car loses in one crash, so that it smokes before it burns.</summary>
    const float Most = 0.5f;

    /// <summary>Applies the damage of a collision with another body.</summary>
    internal static void Crash(EntityWorld world, Entity car, in Contact contact)
    {
        var speed = MathF.Abs(Vector3.Dot(contact.Velocity, contact.Normal));
        if (speed > Harmless && contact.Other.Alive()?.Body.Alive() is { } other && (other.IsKinematic || other.Mass > LeastMass)
            && world.Has<CarHitReactionData>(car) && world.Write<CarHitReactionData>(car).Blow.IsNew(contact.Other))
        {
            var damage = (int)MathF.Min((speed - Harmless) * Harm, world.Read<HealthComponent>(car).MaxValue * Most);
            Hit(world, car, damage, contact.Point, Vector3.Normalize(contact.Velocity),
                other.Get<CarMarker>()?.Faction ?? FactionType.None);
        }
    }

    /// <summary>Damages a car of the traffic and lets it shake. Does nothing if the entity is no longer a car. Main thread only.</summary>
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
