namespace CitySim.Damage;

/// Takes all blows, and gives them to those whom they meet at the start of the next frame, in their order.
[UpdateIn<MainThreadInitGroup>(Place.Last)]
public sealed class EntityDamageEventConsumerSystem : GameSystem
{
    readonly List<DamageHitData> hits = [];

    /// Main thread only. What has no health isn't hurt.
    public void Add(in DamageHitData hit) => hits.Add(hit);

    protected override void OnUpdate()
    {
        foreach (var hit in hits)
        {
            if (!World.Has<HealthComponent>(hit.DamagedEntity))
                continue;
            ref var health = ref World.Write<HealthComponent>(hit.DamagedEntity);
            // The dead stay with what killed them.
            if (!health.IsAlive)
                continue;
            health.Value = Math.Max(health.Value - hit.Damage, 0);
            health.HitDirection = hit.HitDirection;
            health.HitPosition = hit.HitPosition;
            health.ForceMultiplier = hit.ForceMultiplier;
            health.DamageDealerID = hit.DamageDealerID;
            health.IsShot = hit.IsShot;
            if (!health.IsAlive)
                World.Switch<AliveTag>(hit.DamagedEntity, false);
            else if (World.Has<ProcessHitReactionTag>(hit.DamagedEntity))
                World.Switch<ProcessHitReactionTag>(hit.DamagedEntity, true);
        }
        hits.Clear();
    }
}
