using CitySim.Core;
using Engine.Sound;
using Engine.Sound.Mixing;

namespace CitySim.Crowd;

/// <summary>Plays the voices of people who talk near the player. They speak no words, but each has a pitch of their own.</summary>
[UpdateIn<PresentationGroup>, Manual]
public sealed class TalkSoundSystem : GameSystem
{
    /// <summary>Most voices that are heard at the same time.</summary>
    const int Most = 4;

    /// <summary>Distance in metres within which voices are heard.</summary>
    const float Near = 14;

    /// <summary>Seconds between two searches for people who talk nearby.</summary>
    const float Look = 0.25f;

    /// <summary>Longest pause in seconds between two lines of a person.</summary>
    const float Breath = 1.5f;

    /// <summary>People who speak, with their lines and the game time until which they don't begin another one.</summary>
    readonly List<(Entity Person, PlayingSound Line, double Until)> speakers = [];
    Query people = null!;
    double nextLook;

    /// <summary>Recorded lines for each figure of the crowd.</summary>
    public SoundClip[][] Lines { get; set; } = [];

    /// <summary>Returns the pitch of a person's voice, also for screams.</summary>
    internal static float PitchOf(Entity person) => 0.88f + 0.24f * (person.Index * 0.618f % 1);

    protected override void OnCreate()
    {
        Require<CullPointTag>();
        Require(people = Query().All<AnimationStateComponent, PedestrianSkinComponent, LocalTransform>());
    }

    protected override void OnUpdate()
    {
        for (var i = speakers.Count - 1; i >= 0; i--)
            if (Time.Now >= speakers[i].Until || !IsInTalk(speakers[i].Person))
            {
                speakers[i].Line.Stop(0.1f);
                speakers.RemoveAt(i);
            }
        if (Time.Now < nextLook)
            return;
        nextLook = Time.Now + Look;
        var ear = World.CullPoint;
        foreach (var rows in people)
        {
            var moves = rows.Read<AnimationStateComponent>();
            var places = rows.Read<LocalTransform>();
            foreach (var i in rows)
                if (moves[i].Move == CrowdMove.Talk && speakers.Count < Most
                    && Vector3.DistanceSquared(places[i].Position, ear) < Near * Near && !Speaks(rows.Entities[i]))
                    Say(rows.Entities[i], places[i].Position, rows.Read<PedestrianSkinComponent>()[i].Figure);
        }
    }

    protected override void OnStopRunning()
    {
        foreach (var (_, line, _) in speakers)
            line.Stop(0.1f);
        speakers.Clear();
    }

    void Say(Entity person, Vector3 place, int figure)
    {
        if (figure >= Lines.Length || Lines[figure].Length == 0)
            return;
        var line = Lines[figure][Random.Shared.Next(Lines[figure].Length)];
        var pitch = PitchOf(person);
        var sound = Sounds.Play(line, new SoundSettings
        {
            Position = place + new Vector3(0, 1.5f, 0), Pitch = pitch, FullWithin = 2, HeardWithin = Near + 6,
            Group = Mixer.GroupOf("Voice"),
        });
        speakers.Add((person, sound, Time.Now + line.Duration / pitch + Breath * Random.Shared.NextSingle()));
    }

    /// <summary>Returns whether the person still talks with others, and hasn't run away or died.</summary>
    bool IsInTalk(Entity person) => World.TryRead<AnimationStateComponent>(person, out var animation)
        && animation.Move is CrowdMove.Talk or CrowdMove.Listen or CrowdMove.Laugh;

    bool Speaks(Entity person)
    {
        foreach (var speaker in speakers)
            if (speaker.Person == person)
                return true;
        return false;
    }
}
