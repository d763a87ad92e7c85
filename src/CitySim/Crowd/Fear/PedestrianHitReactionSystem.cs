using CitySim.Damage;

namespace CitySim.Crowd.Fear;

/// <summary>Lets people who were hurt but survived flinch. Pedestrians then run away; officers don't.</summary>
[UpdateIn<FrameStartGroup>, After<PedestrianNodeSystem>]
public sealed class PedestrianHitReactionSystem : GameSystem
{
    const double Wincing = 0.6;

    Query hurt = null!;

    protected override void OnCreate()
    {
        Require<PavementsReference>();
        Require(hurt = Query()
            .All<AnimationStateComponent, LocalTransform>().All<HealthComponent, AliveTag, ProcessHitReactionTag>());
    }

    protected override void OnUpdate()
    {
        var nodes = World.System<PedestrianNodeSystem>();
        foreach (var rows in hurt)
        {
            var animations = rows.Write<AnimationStateComponent>();
            foreach (var i in rows)
            {
                animations[i].FlinchesUntil = Time.Now + Wincing;
                rows.Switch<ProcessHitReactionTag>(i, false);
                if (!rows.Has<StateComponent>())
                    continue;
                nodes.Flee(rows.Entities[i], rows.Read<LocalTransform>()[i].Position - rows.Read<HealthComponent>()[i].HitDirection,
                    Time.Now + Wincing + World.Config<ScaryTriggerConfig>().ImpactDuration);
            }
        }
    }
}
