using CitySim.Damage;

namespace CitySim.Weapons;

/// <summary>Creates bullets for characters of the simulation. Must not be used while rows of entities are enumerated.</summary>
public sealed class BulletEntityFactory(EntityWorld world) : IBulletFactory
{
    public BulletStatsComponent Stats { get; init; } = new();

    /// <summary>Car of the person who shoots, or none.</summary>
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
