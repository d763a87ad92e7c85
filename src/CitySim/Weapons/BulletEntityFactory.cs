using CitySim.Damage;

namespace CitySim.Weapons;

/// Bullets for those who shoot within the simulation. Not inside a loop over rows.
public sealed class BulletEntityFactory(EntityWorld world) : IBulletFactory
{
    public BulletStatsComponent Stats { get; init; } = new();

    /// Of whoever shoots, if he has one.
    public Entity Car { get; init; }

    public void SpawnBullet(FactionType faction, Vector3 heading, Vector3 place)
    {
        var bullet = world.Create();
        world.Add(bullet, new BulletComponent(faction, place) { Car = Car });
        world.Add(bullet, Stats);
        world.Add(bullet, new LocalTransform(place, Angles.Looking(heading, Vector3.UnitY)));
        world.Add<PooledEventTag>(bullet);
        world.Switch<PooledEventTag>(bullet, false);
    }
}
