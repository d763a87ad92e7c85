using CitySim.Core;
using Engine.Sound;
using Engine.Sound.Mixing;

namespace CitySim.Traffic.Collisions;

/// Lets one hear when cars of the traffic run into something.
[UpdateIn<PresentationGroup>, Manual]
public sealed class CrashSoundSystem : GameSystem
{
    /// Metres a second of the loudest, and how loud the softest is.
    const float Loudest = 12, Softest = 0.15f;

    /// One blow has several contacts.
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
