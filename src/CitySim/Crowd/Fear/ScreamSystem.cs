using CitySim.Damage;
using Engine.Sound;
using Engine.Sound.Mixing;

namespace CitySim.Crowd.Fear;

/// <summary>Lets people cry out when they are hit, and some scream when they start to run in view of the player.</summary>
[UpdateIn<PresentationGroup>, Manual]
public sealed class ScreamSystem : GameSystem
{
    /// <summary>Shortest time in seconds between two cries, because an explosion hits many people at once.</summary>
    const double Pause = 0.15;

    static readonly Vector3 mouth = new(0, 1.5f, 0);

    readonly List<Scream> screams = [];
    AreaTriggerSystem fear = null!;
    double criedAt;

    /// <summary>Scream for each figure of the crowd.</summary>
    public SoundClip?[] Clips { get; set; } = [];

    /// <summary>Cries of pain for each figure of the crowd.</summary>
    public SoundClip[][] Cries { get; set; } = [];

    internal void Cry(Entity person)
    {
        if (Time.Now < criedAt + Pause
            || Cries.ElementAtOrDefault(World.Read<PedestrianSkinComponent>(person).Figure) is not { Length: > 0 } cries)
            return;
        criedAt = Time.Now;
        Sounds.Play(cries[Random.Shared.Next(cries.Length)], Voice(person, 40));
    }

    protected override void OnCreate()
    {
        Require<PavementsReference>();
        fear = World.System<AreaTriggerSystem>();
    }

    protected override void OnUpdate()
    {
        var config = World.Config<ScaryTriggerConfig>();
        foreach (var person in fear.Frightened)
            if (screams.Count < config.ScreamEntityLimit && World.Exists(person) && World.Random.NextSingle() < config.ChanceToScream
                && PoolEntitySystem.IsSeen(World.Read<LocalTransform>(person).Position))
                screams.Add(new Scream(person, Time.Now + World.Random.NextSingle() * config.ScreamDelay));
        for (var i = screams.Count - 1; i >= 0; i--)
            if (!World.IsOn<AliveTag>(screams[i].Person) || screams[i].HasBegun && !screams[i].Sound.IsPlaying)
            {
                screams[i].Sound.Stop(0.1f);
                screams.RemoveAt(i);
            }
            else if (Time.Now >= screams[i].From)
                screams[i] = screams[i] with { Sound = Play(screams[i]), HasBegun = true };
    }

    /// <summary>Starts the scream, or moves it along with the running person.</summary>
    PlayingSound Play(in Scream scream)
    {
        if (scream.HasBegun)
            scream.Sound.MoveTo(World.Read<LocalTransform>(scream.Person).Position + mouth);
        else if (Clips.ElementAtOrDefault(World.Read<PedestrianSkinComponent>(scream.Person).Figure) is { } clip)
            return Sounds.Play(clip, Voice(scream.Person, 60));
        return scream.Sound;
    }

    SoundSettings Voice(Entity person, float reach) => new()
    {
        Position = World.Read<LocalTransform>(person).Position + mouth, FullWithin = 4, HeardWithin = reach,
        Pitch = TalkSoundSystem.PitchOf(person), Group = Mixer.GroupOf("Voice"),
    };

    readonly record struct Scream(Entity Person, double From, PlayingSound Sound = default, bool HasBegun = false);
}
