using CitySim.Crowd.Bodies;
using CitySim.Damage;

namespace CitySim.Crowd.Fear;

/// <summary>Makes people run away from certain places, for example where a person has died or a shot was fired.</summary>
[UpdateIn<FrameStartGroup>, After<PedestrianDeathSystem>]
public sealed class AreaTriggerSystem : GameSystem
{
    /// <summary>Distance in metres within which a new trigger replaces an old one.</summary>
    const float Same = 1;

    /// <summary>Longest reaction time in seconds. It differs between people, so that they don't all turn at once.</summary>
    const float Slowest = 0.5f;

    readonly List<(Vector3 Place, float Distance, double From, double Until)> triggers = [];
    Query people = null!;

    /// <summary>People who have started to run in this frame.</summary>
    internal List<Entity> Frightened { get; } = [];

    /// <summary>
    /// Makes everybody within the distance run away, also people who come near during the given seconds. 0 uses the general settings.
    /// </summary>
    public void CreateScaryTrigger(Vector3 place, float distance = 0, float duration = 0)
    {
        // Worlds without people have no settings.
        if (World.CountOf<Config<ScaryTriggerConfig>>() == 0)
            return;
        var config = World.Config<ScaryTriggerConfig>();
        distance = distance > 0 ? distance : config.Distance;
        var (from, until) = (Time.Now, Time.Now + MathF.Max(duration > 0 ? duration : config.Duration, Slowest));
        // A smaller trigger doesn't replace a larger one that is still active.
        for (var i = triggers.Count - 1; i >= 0; i--)
            if (Vector3.Distance(triggers[i].Place, place) < Same)
            {
                if (triggers[i].Distance > distance && triggers[i].Until > Time.Now)
                    return;
                from = triggers[i].From;
                triggers.RemoveAt(i);
            }
        triggers.Add((place, distance, from, until));
    }

    public void HearShot(Vector3 muzzle)
    {
        if (World.CountOf<Config<ScaryTriggerConfig>>() > 0)
            CreateScaryTrigger(muzzle, World.Config<ScaryTriggerConfig>().ShotDistance);
    }

    protected override void OnCreate()
    {
        Require<PavementsReference>();
        people = Query().All<StateComponent, DestinationComponent, LocalTransform, AliveTag>().None<CustomMovementTag>();
    }

    protected override void OnUpdate()
    {
        Frightened.Clear();
        if (triggers.Count == 0)
            return;
        var flight = World.Config<ScaryTriggerConfig>().ImpactDuration;
        var nodes = World.System<PedestrianNodeSystem>();
        foreach (var rows in people)
        {
            var transforms = rows.Read<LocalTransform>();
            var states = rows.Read<StateComponent>();
            foreach (var i in rows)
                foreach (var (place, distance, from, _) in triggers)
                    // A person who is getting into a car drives off instead.
                    if (states[i].ActionState is not (ActionState.ScaryRunning or ActionState.Driving)
                        && Vector3.DistanceSquared(transforms[i].Position, place) < distance * distance
                        && Time.Now - from >= Slowest * (rows.Entities[i].Index * 0.618f % 1))
                    {
                        nodes.Flee(rows.Entities[i], place, Time.Now + flight);
                        Frightened.Add(rows.Entities[i]);
                    }
        }
        triggers.RemoveAll(static trigger => Time.Now >= trigger.Until);
    }
}
