using CitySim.Core;
using Engine.Sound;
using Engine.Sound.Mixing;

namespace CitySim.Traffic.Collisions;

/// <summary>Plays the sounds of crashes in the traffic.</summary>
[UpdateIn<PresentationGroup>, Manual]
public sealed class CrashSoundSystem : GameSystem
{
    /// <summary>Speed in metres per second at which a crash has full volume.</summary>
    const float Loudest = 12;

    /// <summary>Lowest volume of a crash.</summary>
    const float Softest = 0.15f;

    /// <summary>Seconds between two sounds, because one crash causes several contacts.</summary>
    const double Pause = 0.3;

    double heard;

    public SoundClip?[] Clips { get; set; } = [];

    protected override void OnUpdate()
    {
        var crash = World.System<TrafficCollisionSystem>().LastCrash;
        if (crash.Time < heard + Pause || Clips.Length == 0 || Clips[World.Random.Next(Clips.Length)] is not { } clip)
            return;
        heard = crash.Time;
        Sounds.Play(clip, new SoundSettings
        {
            Position = crash.Place, Volume = Math.Clamp(crash.Speed / Loudest, Softest, 1), FullWithin = 5, HeardWithin = 80,
            Pitch = 0.9f + 0.2f * Random.Shared.NextSingle(), Group = Mixer.GroupOf("Vehicles"),
        });
    }
}
