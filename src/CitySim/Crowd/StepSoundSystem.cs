using CitySim.Core;
using Engine.Sound;
using Engine.Sound.Mixing;

namespace CitySim.Crowd;

/// <summary>Plays the footsteps of the people nearest to the player.</summary>
[UpdateIn<PresentationGroup>, Manual]
public sealed class StepSoundSystem : GameSystem
{
    /// <summary>Most people whose steps are heard at the same time.</summary>
    const int Most = 3;

    /// <summary>Distance in metres within which steps are heard.</summary>
    const float Near = 10;

    /// <summary>Volume of walking steps.</summary>
    const float Walking = 0.5f;

    /// <summary>Volume of running steps.</summary>
    const float Running = 0.8f;

    readonly List<(float Distance, Entity Person, float Share, CrowdMove Move, Vector3 Place)> nearest = [];

    /// <summary>People who were nearest in the last frame, with the progress of their movement.</summary>
    readonly List<(Entity Person, float Share)> known = [];
    Query people = null!;

    public SoundClip[] Steps { get; set; } = [];

    protected override void OnCreate()
    {
        Require<CullPointTag>();
        Require(people = Query().All<AnimationStateComponent, PedestrianSkinComponent, LocalTransform>());
    }

    protected override void OnUpdate()
    {
        var ear = World.CullPoint;
        nearest.Clear();
        foreach (var rows in people)
        {
            var moves = rows.Read<AnimationStateComponent>();
            var places = rows.Read<LocalTransform>();
            foreach (var i in rows)
                if (moves[i].Move is CrowdMove.Walk or CrowdMove.Run or CrowdMove.Flee
                    && Vector3.Distance(places[i].Position, ear) is var distance and < Near)
                    nearest.Add((distance, rows.Entities[i], moves[i].Share, moves[i].Move, places[i].Position));
        }
        nearest.Sort(static (a, b) => a.Distance.CompareTo(b.Distance));
        if (nearest.Count > Most)
            nearest.RemoveRange(Most, nearest.Count - Most);
        foreach (var (_, person, share, move, place) in nearest)
            if (HasStepped(person, share))
                Step(person, move, place);
        known.Clear();
        foreach (var (_, person, share, _, _) in nearest)
            known.Add((person, share));
    }

    protected override void OnStopRunning() => known.Clear();

    /// <summary>
    /// Returns whether a foot has touched the ground since the last frame, which happens at the start and in the middle of the clip.
    /// </summary>
    bool HasStepped(Entity person, float share)
    {
        foreach (var (other, before) in known)
            if (other == person)
                return (int)(before * 2) != (int)(share * 2);
        return false;
    }

    void Step(Entity person, CrowdMove move, Vector3 place)
    {
        if (Steps.Length > 0)
            Sounds.Play(Steps[Random.Shared.Next(Steps.Length)], new SoundSettings
            {
                Position = place, Pitch = TalkSoundSystem.PitchOf(person), Volume = move == CrowdMove.Walk ? Walking : Running,
                FullWithin = 2, HeardWithin = Near + 4, Group = Mixer.GroupOf("Steps"),
            });
    }
}
