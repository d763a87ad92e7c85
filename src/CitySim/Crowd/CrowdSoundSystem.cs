/*
 * Turns the number of people around the player into the volume of one looping sound. Each update
 * counts them in two circles, eases the volume towards the result of CrowdSoundData.VolumeFor, and
 * lets Play start, adjust or fade out the sound. The volume and the playing sound carry over
 * between updates.
 */
using CitySim.Bridge;
using Engine.Sound;
using Engine.Sound.Mixing;

namespace CitySim.Crowd;

/// <summary>Plays the murmur of a crowd: one sound around the player, louder the more people are near.</summary>
[UpdateIn<PresentationGroup>, Manual]
public sealed class CrowdSoundSystem : GameSystem
{
    /// <summary>Volume below which the sound is stopped.</summary>
    const float Silence = 0.01f;

    Query people = null!;
    PlayingSound murmur;
    float volume;

    public SoundClip? Clip { get; set; }

    protected override void OnCreate()
    {
        Require<PlayerTag>();
        Require<PavementsReference>();
        people = Query().All<StateComponent, LocalTransform>();
        World.AddConfig(new CrowdSoundData());
    }

    protected override void OnUpdate()
    {
        var data = World.Config<CrowdSoundData>();
        var player = World.Read<LocalTransform>(World.EntityOf<PlayerTag>()).Position;
        var (inner, outer) = (0, 0);
        foreach (var rows in people)
        {
            var places = rows.Read<LocalTransform>();
            foreach (var i in rows)
            {
                var distance = Vector3.DistanceSquared(places[i].Position, player);
                // Squares are compared to avoid a root. With the default distances, a person 5 m
                // away counts in both circles (25 < 64 and 25 < 625).
                inner += distance < data.InnerDistance * data.InnerDistance ? 1 : 0;
                outer += distance < data.OuterDistance * data.OuterDistance ? 1 : 0;
            }
        }
        // Closes a share of the gap: at rate 2, a frame of 0.05 s covers a tenth. The cap of 1
        // prevents overshooting after a long frame.
        volume += (data.VolumeFor(inner, outer, player.Y) - volume) * MathF.Min(data.LerpVolumeSpeed * Time.Delta, 1);
        Play();
    }

    protected override void OnStopRunning()
    {
        murmur.Stop(0.5f);
        volume = 0;
    }

    void Play()
    {
        if (Clip == null)
            return;
        if (volume < Silence)
        {
            // This branch runs in every quiet frame, so a sound that is already ending isn't
            // stopped again.
            if (!murmur.IsEnding)
                murmur.Stop(0.5f);
            return;
        }
        var settings = new SoundSettings { Volume = volume, IsLooping = true, FadeIn = 0.5f, Group = Mixer.GroupOf("Ambient") };
        if (murmur.IsPlaying)
            murmur.Settings = settings;
        else
            murmur = Sounds.Play(Clip, settings);
    }
}
