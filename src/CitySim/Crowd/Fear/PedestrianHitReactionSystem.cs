using CitySim.Damage;

namespace CitySim.Crowd.Fear;

/// <summary>
/// Lets people who were hurt but survived flinch and cry out. Pedestrians also stagger back and then run away; officers don't.
/// </summary>
[UpdateIn<FrameStartGroup>, After<PedestrianNodeSystem>]
public sealed class PedestrianHitReactionSystem : GameSystem
{
    const double Wincing = 0.6;

    /// <summary>Speed in metres per second at which a person begins to stagger.</summary>
    const float Staggering = 1.5f;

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
        var voices = World.System<PedestrianDeathSystem>().Voices;
        foreach (var rows in hurt)
        {
            var animations = rows.Write<AnimationStateComponent>();
            foreach (var i in rows)
            {
                animations[i].FlinchesUntil = Time.Now + Wincing;
                rows.Switch<ProcessHitReactionTag>(i, false);
                voices?.Cry(rows.Entities[i]);
                if (!rows.Has<StateComponent>())
                    continue;
                var (place, blow) = (rows.Read<LocalTransform>()[i], rows.Read<HealthComponent>()[i].HitDirection);
                nodes.Flee(rows.Entities[i], place.Position - blow,
                    Time.Now + Wincing + World.Config<ScaryTriggerConfig>().ImpactDuration);
                rows.Write<PedestrianMovementSettings>()[i].CurrentMovementSpeed =
                    Staggering * Vector3.Dot(Vector3.Transform(Vector3.UnitZ, place.Rotation), blow);
            }
        }
    }
}
