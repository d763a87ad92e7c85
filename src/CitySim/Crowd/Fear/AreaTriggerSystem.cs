using CitySim.Crowd.Bodies;
using CitySim.Damage;

namespace CitySim.Crowd.Fear;

/// Places from which people run away: where somebody has died, where a shot fell, whatever the game says.
[UpdateIn<FrameStartGroup>, After<PedestrianDeathSystem>]
public sealed class AreaTriggerSystem : GameSystem
{
    /// Metres within which a trigger is the same one, heard again.
    const float Same = 1;

    /// Seconds after which the last one has understood: nobody turns in the same moment as all others.
    const float Slowest = 0.5f;

    readonly List<(Vector3 Place, float Distance, double From, double Until)> triggers = [];
    Query people = null!;

    /// Those who have begun to run in this frame.
    internal List<Entity> Frightened { get; } = [];

    /// For so many seconds everybody who is or comes so near runs away. 0 stands for what is usual.
    public void CreateScaryTrigger(Vector3 place, float distance = 0, float duration = 0)
    {
        // Nobody lives there.
        if (World.CountOf<Config<ScaryTriggerConfig>>() == 0)
            return;
        var config = World.Config<ScaryTriggerConfig>();
        distance = distance > 0 ? distance : config.Distance;
        var (from, until) = (Time.Now, Time.Now + MathF.Max(duration > 0 ? duration : config.Duration, Slowest));
        // A smaller one doesn't take the place of one that still reaches farther.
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
                    // Who sits down in his car drives off with it.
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
