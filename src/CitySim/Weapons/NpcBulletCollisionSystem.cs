/*
 * Tests the way that each bullet covered in this frame against people, and switches on
 * PooledEventTag for bullets that hit or whose time is over. It runs after
 * TrafficBulletCollisionSystem, so bullets that ended at a car no longer match the query. TryToHit
 * passes damage on for targets with health and notes the others in playerHits. Both lists are sent
 * as events after the loop.
 */
using CitySim.Bridge;
using CitySim.Damage;

namespace CitySim.Weapons;

/// Which bullets hit somebody on foot, and ends those that hit nobody any more. The player's health is the game's affair.
[UpdateIn<FrameEndGroup>, After<TrafficBulletCollisionSystem>]
public sealed class NpcBulletCollisionSystem : GameSystem
{
    /// Metres from his middle, and up to his head.
    const float Radius = 0.35f, Height = 1.9f;

    /// Against the blow of a car.
    const float Push = 0.5f;

    readonly List<(Vector3 Muzzle, Vector3 Place)> playerHits = [], landed = [];
    Query bullets = null!, people = null!;

    protected override void OnCreate()
    {
        Require(bullets = Query().All<BulletComponent, BulletStatsComponent, LocalTransform>().Disabled<PooledEventTag>());
        people = Query().All<NpcTypeComponent, LocalTransform>().Any<AliveTag, PlayerTag>();
    }

    protected override void OnUpdate()
    {
        foreach (var rows in bullets)
            foreach (var i in rows)
            {
                var (bullet, stats) = (rows.Read<BulletComponent>()[i], rows.Read<BulletStatsComponent>()[i]);
                var now = rows.Read<LocalTransform>()[i];
                var hits = TryToHit(bullet, stats.Damage, now);
                // LifeTime is also used up when a wall stopped the bullet, so that case ends here
                // too.
                if (!hits && stats.LifeTime > 0)
                    continue;
                rows.Switch<PooledEventTag>(i, true);
                if (!hits)
                    landed.Add((bullet.Muzzle, now.Position));
            }
        // The events wait until the enumeration is over, because entities mustn't be created
        // during it.
        Tell(CityEvents.PlayerShot, playerHits);
        Tell(CityEvents.BulletLands, landed);
    }

    static void Tell(Event<Vector3, Vector3> what, List<(Vector3 Muzzle, Vector3 Place)> bullets)
    {
        foreach (var (muzzle, place) in bullets)
            MetrovaEvent.SendEvent(what, muzzle, place);
        bullets.Clear();
    }

    bool TryToHit(in BulletComponent bullet, int damage, in LocalTransform now)
    {
        var (found, nearest) = (Entity.None, float.PositiveInfinity);
        var way = now.Position - bullet.Before;
        foreach (var rows in people)
        {
            var transforms = rows.Read<LocalTransform>();
            var hasFaction = rows.Has<FactionTypeComponent>();
            foreach (var i in rows)
            {
                // People without a faction count as City.
                if (!bullet.Hits(hasFaction ? rows.Read<FactionTypeComponent>()[i].Value : FactionType.City))
                    continue;
                var away = transforms[i].Position - bullet.Before;
                // Share of the way, seen from above, at which the bullet is closest to the person.
                // The lower limit avoids division by zero when it flies straight up or down. With
                // way (0, 0, 4) and away (0.2, -1, 3) it is 12 / 16 = 0.75, so past is (-0.2, 1,
                // 0): 0.2 metres aside and 1 metre above the feet, a hit.
                var share = Math.Clamp((away.X * way.X + away.Z * way.Z) / MathF.Max(way.X * way.X + way.Z * way.Z, 1e-6f), 0, 1);
                var past = way * share - away;
                if (share < nearest && past.X * past.X + past.Z * past.Z <= Radius * Radius && past.Y > 0 && past.Y < Height)
                    (found, nearest) = (rows.Entities[i], share);
            }
        }
        if (found.IsNone)
            return false;
        var place = bullet.Before + way * nearest;
        // A target without health is taken for the player, and only reported.
        if (!World.Has<HealthComponent>(found))
            playerHits.Add((bullet.Muzzle, place));
        else
            World.System<EntityDamageEventConsumerSystem>()
                .Add(new DamageHitData(found, damage, Vector3.Transform(Vector3.UnitZ, now.Rotation), place, Push));
        return true;
    }
}
