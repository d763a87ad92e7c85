using CitySim.Damage;
using Engine.Sound;
using Engine.Sound.Mixing;

namespace CitySim.Crowd.Fear;

/// <summary>Lets some people scream when they start to run in view of the player, and everybody cry out who is hurt.</summary>
[UpdateIn<PresentationGroup>, Manual]
public sealed class ScreamSystem : GameSystem
{
    readonly List<Scream> screams = [];
    AreaTriggerSystem fear = null!;
    EntityDamageEventConsumerSystem damage = null!;

    /// <summary>Scream for each figure of the crowd.</summary>
    public SoundClip?[] Clips { get; set; } = [];

    /// <summary>Cries of hurt people for each figure of the crowd.</summary>
    public SoundClip[][] Cries { get; set; } = [];

    protected override void OnCreate()
    {
        Require<PavementsReference>();
        fear = World.System<AreaTriggerSystem>();
        damage = World.System<EntityDamageEventConsumerSystem>();
    }

    protected override void OnUpdate()
    {
        var config = World.Config<ScaryTriggerConfig>();
        foreach (var person in fear.Frightened)
            if (screams.Count < config.ScreamEntityLimit && World.Exists(person) && World.Random.NextSingle() < config.ChanceToScream
                && PoolEntitySystem.IsSeen(World.Read<LocalTransform>(person).Position))
                screams.Add(new Scream(person, Time.Now + World.Random.NextSingle() * config.ScreamDelay));
        foreach (var person in damage.Hurt)
            if (World.Has<PedestrianSkinComponent>(person)
                && Cries.ElementAtOrDefault(World.Read<PedestrianSkinComponent>(person).Figure) is { Length: > 0 } cries)
                Call(cries[Random.Shared.Next(cries.Length)], person, heardWithin: 30);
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
            scream.Sound.MoveTo(MouthOf(scream.Person));
        else if (Clips.ElementAtOrDefault(World.Read<PedestrianSkinComponent>(scream.Person).Figure) is { } clip)
            return Call(clip, scream.Person, heardWithin: 60);
        return scream.Sound;
    }

    PlayingSound Call(SoundClip clip, Entity person, float heardWithin) => Sounds.Play(clip, new SoundSettings
    {
        Position = MouthOf(person), FullWithin = 4, HeardWithin = heardWithin, Pitch = TalkSoundSystem.PitchOf(person),
        Group = Mixer.GroupOf("Voice"),
    });

    Vector3 MouthOf(Entity person) => World.Read<LocalTransform>(person).Position + new Vector3(0, 1.5f, 0);

    readonly record struct Scream(Entity Person, double From, PlayingSound Sound = default, bool HasBegun = false);
}
