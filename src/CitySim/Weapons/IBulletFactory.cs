/*
 * Separates shooting from bullet creation; heading precedes place, both being Vector3.
 */
using CitySim.Damage;

namespace CitySim.Weapons;

public interface IBulletFactory
{
    void SpawnBullet(FactionType faction, Vector3 heading, Vector3 place);
}
