/*
 * Advances each bullet by one step per frame and leaves the way it covered, from Before to the new
 * position, for the systems that look for hits afterwards. A bullet drops out of the query once
 * its PooledEventTag is switched on, which those systems do.
 */
using CitySim.Crowd;
using Engine.Physics;

namespace CitySim.Weapons;

/// <summary>Moves bullets straight ahead until they meet a wall or their time is over.</summary>
[UpdateIn<FrameEndGroup>, After<PedestrianMovementSystem>]
public sealed class BulletMovementSystem : GameSystem
{
    static readonly int solid = Layers.Mask("Grounds", "Bridges", "Default", "SmallBuildings", "Sundries");

    Query bullets = null!;

    protected override void OnCreate() =>
        Require(bullets = Query().All<BulletComponent, BulletStatsComponent, LocalTransform>().Disabled<PooledEventTag>());

    protected override void OnUpdate()
    {
        foreach (var rows in bullets)
        {
            var flights = rows.Write<BulletComponent>();
            var stats = rows.Write<BulletStatsComponent>();
            var transforms = rows.Write<LocalTransform>();
            foreach (var i in rows)
            {
                var (from, step) = (transforms[i].Position, stats[i].FlySpeed * Time.Delta);
                var ahead = Vector3.Transform(Vector3.UnitZ, transforms[i].Rotation);
                // The ray is only as long as this step, 2.6 metres at 130 m/s and 0.02 seconds.
                var isStopped = PhysicsWorld.Ray(from, ahead, out var hit, step, solid, TriggerRule.Ignore);
                flights[i].Before = from;
                transforms[i].Position = isStopped ? hit.Point : from + ahead * step;
                // Zero tells the hit systems to end the bullet at the wall.
                stats[i].LifeTime = isStopped ? 0 : stats[i].LifeTime - Time.Delta;
            }
        }
    }
}
