using Engine.Sound;
using Engine.Sound.Mixing;

namespace CitySim.Crowd.Fear;

/// <summary>Lets some people scream when they start to run in view of the player.</summary>
[UpdateIn<PresentationGroup>, Manual]
public sealed class ScreamSystem : GameSystem
{
    readonly List<Scream> screams = [];
    AreaTriggerSystem fear = null!;

    /// <summary>Scream for each figure of the crowd.</summary>
    public SoundClip?[] Clips { get; set; } = [];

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
            if (!World.Exists(screams[i].Person) || screams[i].HasBegun && !screams[i].Sound.IsPlaying)
                screams.RemoveAt(i);
            else if (Time.Now >= screams[i].From)
                screams[i] = screams[i] with { Sound = Play(screams[i]), HasBegun = true };
    }

    /// <summary>Starts the scream, or moves it along with the running person.</summary>
    PlayingSound Play(in Scream scream)
    {
        var mouth = World.Read<LocalTransform>(scream.Person).Position + new Vector3(0, 1.5f, 0);
        if (scream.HasBegun)
            scream.Sound.MoveTo(mouth);
        else if (Clips.ElementAtOrDefault(World.Read<PedestrianSkinComponent>(scream.Person).Figure) is { } clip)
            return Sounds.Play(clip,
                new SoundSettings
                {
                    Position = mouth, FullWithin = 4, HeardWithin = 60, Pitch = TalkSoundSystem.PitchOf(scream.Person),
                    Group = Mixer.GroupOf("Voice"),
                });
        return scream.Sound;
    }

    readonly record struct Scream(Entity Person, double From, PlayingSound Sound = default, bool HasBegun = false);
}
