using CitySim.Bridge;
using CitySim.Damage;
using CitySim.Traffic;
using CitySim.Traffic.Wrecks;
using Engine.Drawing;

namespace CitySim.Weapons;

/// <summary>
/// Finds the people and cars that bullets hit and takes their health. The game handles the player's health, and calls <see cref="Find"/>
/// for the bullets that it fires itself.
/// </summary>
[UpdateIn<FrameEndGroup>, After<BulletMovementSystem>]
public sealed class BulletHitSystem : GameSystem
{
    /// <summary>Radius of a person in metres.</summary>
    const float Radius = 0.35f;

    /// <summary>Height of a person in metres.</summary>
    const float Height = 1.9f;

    /// <summary>Force of a bullet relative to that of a car.</summary>
    const float Push = 0.5f;

    readonly List<(Entity Target, int Damage, Vector3 Place, Vector3 Direction, FactionType Dealer)> hits = [];
    readonly List<(Vector3 Muzzle, Vector3 Place)> playerHits = [], landed = [];
    Query bullets = null!, people = null!, cars = null!;

    /// <summary>
    /// Returns the first person or car on the way, and the share of the way before the hit. Only bullets of the city hit the player.
    /// </summary>
    public Entity Find(Vector3 from, Vector3 to, FactionType faction, out float share, Entity ownCar = default)
    {
        share = float.PositiveInfinity;
        var found = FindPerson(from, to - from, faction, ref share);
        return FindCar(from, to, ownCar, ref share) is { IsNone: false } car ? car : found;
    }

    /// <summary>Takes health from a target that <see cref="Find"/> has returned. Main thread only.</summary>
    public void Hit(Entity target, int damage, Vector3 place, Vector3 direction, FactionType dealer)
    {
        if (World.Has<CarHitReactionData>(target))
            CarHits.Hit(World, target, damage, place, direction, dealer);
        else
            World.System<EntityDamageEventConsumerSystem>()
                .Add(new DamageHitData(target, damage, direction, place, Push, (int)dealer) { IsShot = true });
    }

    /// <summary>Takes health from everybody within this radius in metres; the damage decreases with the distance.</summary>
    public void HitAround(Vector3 place, float radius, int damage, FactionType dealer)
    {
        var found = new List<(Entity Target, Vector3 Place)>();
        foreach (var query in new[] { people, cars })
            foreach (var rows in query)
                foreach (var i in rows)
                    if (Vector3.Distance(rows.Read<LocalTransform>()[i].Position, place) < radius
                        && World.Has<HealthComponent>(rows.Entities[i]))
                        found.Add((rows.Entities[i], rows.Read<LocalTransform>()[i].Position));
        foreach (var (target, there) in found)
            Hit(target, (int)(damage * (1 - Vector3.Distance(there, place) / radius)) + 1, there,
                Vector3.Normalize(there - place + Vector3.UnitY * 0.1f), dealer);
    }

    /// <summary>Returns whether the target is a car. All other targets are people.</summary>
    public bool IsCar(Entity target) => World.Has<CarHitReactionData>(target);

    protected override void OnCreate()
    {
        bullets = Query().All<BulletComponent, BulletStatsComponent, LocalTransform>().Disabled<PooledEventTag>();
        people = Query().All<NpcTypeComponent, LocalTransform>().Any<AliveTag, PlayerTag>();
        cars = Query().All<CarHitReactionData, BoundsComponent, LocalTransform, AliveTag>();
    }

    protected override void OnUpdate()
    {
        if (bullets.IsEmpty)
            return;
        foreach (var rows in bullets)
            foreach (var i in rows)
            {
                var (bullet, stats) = (rows.Read<BulletComponent>()[i], rows.Read<BulletStatsComponent>()[i]);
                var now = rows.Read<LocalTransform>()[i];
                var target = Find(bullet.Before, now.Position, bullet.FactionType, out var share, bullet.Car);
                if (target.IsNone && stats.LifeTime > 0)
                    continue;
                rows.Switch<PooledEventTag>(i, true);
                var place = target.IsNone ? now.Position : Vector3.Lerp(bullet.Before, now.Position, share);
                // A car stops every bullet, but only those of other sides damage it.
                if (target.IsNone || IsCar(target))
                    landed.Add((bullet.Muzzle, place));
                else if (!World.Has<HealthComponent>(target))
                    playerHits.Add((bullet.Muzzle, place));
                if (!target.IsNone && World.Has<HealthComponent>(target)
                    && (!IsCar(target) || BulletComponent.Hits(bullet.FactionType, FactionType.City)))
                    hits.Add((target, stats.Damage, place, Vector3.Transform(Vector3.UnitZ, now.Rotation), bullet.FactionType));
            }
        foreach (var (target, damage, place, direction, dealer) in hits)
            Hit(target, damage, place, direction, dealer);
        hits.Clear();
        Tell(CityEvents.PlayerShot, playerHits);
        Tell(CityEvents.BulletLands, landed);
    }

    static void Tell(Event<Vector3, Vector3> what, List<(Vector3 Muzzle, Vector3 Place)> bullets)
    {
        foreach (var (muzzle, place) in bullets)
            MetrovaEvent.SendEvent(what, muzzle, place);
        bullets.Clear();
    }

    Entity FindPerson(Vector3 from, Vector3 way, FactionType faction, ref float nearest)
    {
        var found = Entity.None;
        foreach (var rows in people)
        {
            var transforms = rows.Read<LocalTransform>();
            var hasFaction = rows.Has<FactionTypeComponent>();
            foreach (var i in rows)
            {
                var away = transforms[i].Position - from;
                var share = Math.Clamp((away.X * way.X + away.Z * way.Z) / MathF.Max(way.X * way.X + way.Z * way.Z, 1e-6f), 0, 1);
                var past = way * share - away;
                if (share < nearest && past.X * past.X + past.Z * past.Z <= Radius * Radius && past.Y > 0 && past.Y < Height
                    && BulletComponent.Hits(faction, hasFaction ? rows.Read<FactionTypeComponent>()[i].Value : FactionType.City))
                    (found, nearest) = (rows.Entities[i], share);
            }
        }
        return found;
    }

    /// <summary>Finds the first car on the way, using its bounding box.</summary>
    Entity FindCar(Vector3 from, Vector3 to, Entity ownCar, ref float nearest)
    {
        var found = Entity.None;
        foreach (var rows in cars)
        {
            var transforms = rows.Read<LocalTransform>();
            var bounds = rows.Read<BoundsComponent>();
            foreach (var i in rows)
            {
                var reach = Vector3.Distance(from, to) + bounds[i].Extents.Length() * 2;
                if (rows.Entities[i] == ownCar || Vector3.DistanceSquared(transforms[i].Position, from) > reach * reach)
                    continue;
                var back = Quaternion.Conjugate(transforms[i].Rotation);
                if (Bounds.Around(bounds[i].Center, bounds[i].Extents * 2).MeetsAt(Vector3.Transform(from - transforms[i].Position, back),
                    Vector3.Transform(to - transforms[i].Position, back)) is { } share && share < nearest)
                    (found, nearest) = (rows.Entities[i], share);
            }
        }
        return found;
    }
}
