using CitySim.Damage;

namespace CitySim.Traffic.Wrecks;

/// What happens to cars of the traffic that are hit, by whatever.
public static class CarHits
{
    /// Main thread only. Who isn't of the traffic any more feels nothing.
    public static void Hit(EntityWorld world, Entity car, int damage, Vector3 place, Vector3 direction, FactionType dealer)
    {
        if (!world.Exists(car) || !world.Has<CarHitReactionData>(car))
            return;
        world.Write<CarHitReactionData>(car).ActivateTime = Time.Now + CarHitReactionData.EffectDuration;
        world.System<EntityDamageEventConsumerSystem>().Add(new DamageHitData(car, damage, direction, place, 1, (int)dealer));
        world.System<CarHealthSystem>().Watch(car);
    }
}
