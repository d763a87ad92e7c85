namespace CitySim.Damage;

/// <summary>Collects all hits and applies them in their order at the start of the next frame.</summary>
[UpdateIn<MainThreadInitGroup>(Place.Last)]
public sealed class EntityDamageEventConsumerSystem : GameSystem
{
    readonly List<DamageHitData> hits = [];

    /// <summary>Adds a hit. It has no effect on entities without health. Main thread only.</summary>
    public void Add(in DamageHitData hit) => hits.Add(hit);

    protected override void OnUpdate()
    {
        foreach (var hit in hits)
        {
            if (!World.Has<HealthComponent>(hit.DamagedEntity))
                continue;
            ref var health = ref World.Write<HealthComponent>(hit.DamagedEntity);
            // For dead entities, the hit that killed them is kept.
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
