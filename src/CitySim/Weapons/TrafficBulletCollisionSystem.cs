/*
 * Tests the way that each bullet covered in this frame against the boxes of cars. Bullets whose
 * side doesn't hit City skip the test and fly on. A hit switches on PooledEventTag, so
 * NpcBulletCollisionSystem, which runs later, doesn't see the bullet again. The damage is
 * collected in hits and dealt after the loop.
 */
using CitySim.Damage;
using CitySim.Traffic;
using CitySim.Traffic.Wrecks;

namespace CitySim.Weapons;

/// Which bullets hit cars of the traffic.
[UpdateIn<FrameEndGroup>, After<BulletMovementSystem>]
public sealed class TrafficBulletCollisionSystem : GameSystem
{
    readonly List<(Entity Car, int Damage, Vector3 Place, Vector3 Direction)> hits = [];
    Query bullets = null!, cars = null!;

    protected override void OnCreate()
    {
        Require(bullets = Query().All<BulletComponent, BulletStatsComponent, LocalTransform>().Disabled<PooledEventTag>());
        cars = Query().All<CarHitReactionData, BoundsComponent, LocalTransform, AliveTag>();
    }

    protected override void OnUpdate()
    {
        foreach (var rows in bullets)
            foreach (var i in rows)
                if (rows.Read<BulletComponent>()[i] is var bullet && bullet.Hits(FactionType.City)
                    && FindHit(bullet.Before, rows.Read<LocalTransform>()[i].Position) is { IsNone: false } car)
                {
                    rows.Switch<PooledEventTag>(i, true);
                    hits.Add((car, rows.Read<BulletStatsComponent>()[i].Damage, rows.Read<LocalTransform>()[i].Position,
                        Vector3.Transform(Vector3.UnitZ, rows.Read<LocalTransform>()[i].Rotation)));
                }
        // Dealt only now, so that nothing CarHits.Hit changes can disturb the enumeration.
        foreach (var (car, damage, place, direction) in hits)
            CarHits.Hit(World, car, damage, place, direction, FactionType.None);
        hits.Clear();
    }

    /// The one that it comes to first.
    Entity FindHit(Vector3 from, Vector3 to)
    {
        var (found, nearest) = (Entity.None, float.PositiveInfinity);
        foreach (var rows in cars)
        {
            var transforms = rows.Read<LocalTransform>();
            var bounds = rows.Read<BoundsComponent>();
            foreach (var i in rows)
            {
                // Cars are ranked by the distance of their position from the start of the way, not
                // by where the bullet enters the box.
                var away = Vector3.DistanceSquared(transforms[i].Position, from);
                // Coarse limit before the box test. Extents are half sizes: (1, 0.75, 2) has
                // length 2.36, which with a step of 2.6 metres gives 7.3 metres.
                var reach = Vector3.Distance(from, to) + bounds[i].Extents.Length() * 2;
                // Only the height at the start of the way counts, measured from the car's position
                // up to its full height.
                var height = from.Y - transforms[i].Position.Y;
                if (away < nearest && away < reach * reach && height > 0 && height < bounds[i].Extents.Y * 2
                    && new GroundBox(transforms[i], bounds[i]).IsOnWay(from, to))
                    (found, nearest) = (rows.Entities[i], away);
            }
        }
        return found;
    }
}
