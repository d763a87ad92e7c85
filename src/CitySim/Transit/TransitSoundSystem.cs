/*
 * Turns the state of stopping vehicles into sound once per frame. A change of StationState plays
 * doors and bell once through Serve, and Heard keeps the state already dealt with. Near cars with
 * a TrainComponent go to Drive, which adjusts three looping sounds per car to speed and turning
 * and keeps them in the trams list. Trams that Drive didn't reach in a frame are silenced and
 * dropped at its end.
 */
using CitySim.Core;
using CitySim.Traffic;
using Engine.Sound;
using Engine.Sound.Mixing;

namespace CitySim.Transit;

/// <summary>
/// Plays the sounds of trams (motor, wheels, squeal in bends, bell) and of the doors of buses and trams. Missing sounds are skipped.
/// </summary>
[UpdateIn<PresentationGroup>, Manual]
public sealed class TransitSoundSystem : GameSystem
{
    /// <summary>Distance in metres within which trams are heard.</summary>
    const float Near = 80;

    /// <summary>Distance in metres within which doors are heard.</summary>
    const float NearDoors = 30;

    /// <summary>Speed in metres per second at which the wheels are loudest.</summary>
    const float Fast = 9;

    /// <summary>Speed in metres per second at which the sounds were recorded.</summary>
    const float Usual = 7;

    /// <summary>Turning rate in radians per second from which the wheels squeal.</summary>
    const float Bend = 0.12f;

    /// <summary>Turning rate in radians per second at which the wheels squeal loudest.</summary>
    const float SharpBend = 0.45f;

    readonly List<Tram> trams = [];
    Query vehicles = null!;

    public TransitClips Clips { get; set; } = new();

    sealed class Tram(Entity car)
    {
        internal Entity Car => car;

        internal PlayingSound Roll, Motor, Squeal;

        /// <summary>
        /// Direction in the last frame, or default before the first, which Drive takes as no turn.
        /// </summary>
        internal Vector3 Ahead;

        internal float Turning;

        internal bool IsNear;
    }

    protected override void OnCreate()
    {
        Require<CullPointTag>();
        Require(vehicles = Query().All<TrafficPublicIdleComponent, SpeedComponent, LocalTransform>());
    }

    protected override void OnUpdate()
    {
        var ear = World.CullPoint;
        // Drive sets the mark again, so a tram that keeps false is too far away or no longer
        // matches the query.
        foreach (var tram in trams)
            tram.IsNear = false;
        foreach (var rows in vehicles)
        {
            var idles = rows.Write<TrafficPublicIdleComponent>();
            var transforms = rows.Read<LocalTransform>();
            var speeds = rows.Read<SpeedComponent>();
            var isOnRails = rows.Has<TrainComponent>();
            foreach (var i in rows)
            {
                var distance = Vector3.Distance(transforms[i].Position, ear);
                if (idles[i].Heard != idles[i].StationState)
                {
                    // The bell carries this far; the doors have their own shorter reach in Serve.
                    if (distance < Near)
                        Serve(transforms[i].Position, idles[i].StationState, isOnRails);
                    // Noted for distant vehicles too, or an old change would sound once they come
                    // near.
                    idles[i].Heard = idles[i].StationState;
                }
                if (isOnRails && distance < Near)
                    Drive(rows.Entities[i], transforms[i], speeds[i].Value);
            }
        }
        // Backwards, because RemoveAt moves the later items down.
        for (var i = trams.Count - 1; i >= 0; i--)
            if (!trams[i].IsNear)
            {
                Silence(trams[i]);
                trams.RemoveAt(i);
            }
    }

    /// <summary>
    /// The loops would play on otherwise, since only updates end them.
    /// </summary>
    protected override void OnStopRunning()
    {
        foreach (var tram in trams)
            Silence(tram);
        trams.Clear();
    }

    static void Silence(Tram tram)
    {
        tram.Roll.Stop(0.5f);
        tram.Motor.Stop(0.5f);
        tram.Squeal.Stop(0.5f);
    }

    void Serve(Vector3 place, StationState state, bool isOnRails)
    {
        if (state == StationState.IdleAfterStop)
            return;
        // Any state but Proccesing closes the doors here, since IdleAfterStop has already
        // returned.
        Call(state == StationState.Proccesing ? Clips.DoorsOpen : Clips.DoorsClose, place, NearDoors, 0.7f);
        if (isOnRails && state == StationState.Default)
            Call(Clips.Bell, place, Near, 0.8f);
    }

    static void Call(SoundClip? clip, Vector3 place, float reach, float volume)
    {
        if (clip != null)
            Sounds.Play(clip, new SoundSettings { Position = place, FullWithin = 5, HeardWithin = reach,
                Volume = volume, Group = Mixer.GroupOf("Vehicles") });
    }

    void Drive(Entity car, in LocalTransform place, float speed)
    {
        var tram = TramOf(car);
        var ahead = Vector3.Transform(Vector3.UnitZ, place.Rotation);
        // The turning rate is smoothed, because it varies between frames.
        var turn = tram.Ahead == default || Time.Delta == 0 ? 0 : Vector3.Distance(ahead, tram.Ahead) / Time.Delta;
        // Closes a share of the gap, 6% at a Delta of 0.02 seconds. The limit of 1 prevents
        // overshooting in frames longer than a third of a second.
        tram.Turning += (MathF.Min(turn, SharpBend) - tram.Turning) * MathF.Min(Time.Delta * 3, 1);
        (tram.Ahead, tram.IsNear) = (ahead, true);
        // At 4.5 m/s this is 0.5: the wheels get volume 0.71 and pitch 0.84, the motor 0.63 and
        // 0.82. At a standstill the wheels fall silent, but the motor goes on at 0.25. Pitch uses
        // the uncapped speed.
        var rolling = MathF.Min(speed / Fast, 1);
        Sound(ref tram.Roll, Clips.Roll, place.Position, MathF.Sqrt(rolling), 0.55f + 0.45f * speed / Usual);
        Sound(ref tram.Motor, Clips.Motor, place.Position, 0.25f + 0.75f * rolling, 0.5f + 0.5f * speed / Usual);
        // A rate of 0.285 lies halfway between Bend and SharpBend and gives volume 0.5.
        Sound(ref tram.Squeal, Clips.Squeal, place.Position,
            Math.Clamp((tram.Turning - Bend) / (SharpBend - Bend), 0, 1), 0.9f + 0.1f * rolling);
    }

    Tram TramOf(Entity car)
    {
        foreach (var tram in trams)
            if (tram.Car == car)
                return tram;
        trams.Add(new Tram(car));
        return trams[^1];
    }

    /// <summary>
    /// Takes the sound by reference, so that a newly started one is stored in the Tram.
    /// </summary>
    static void Sound(ref PlayingSound sound, SoundClip? clip, Vector3 place, float volume, float pitch)
    {
        const float silence = 0.02f;
        if (clip == null)
            return;
        if (volume < silence)
        {
            if (!sound.IsEnding)
                sound.Stop(0.3f);
            return;
        }
        var settings = new SoundSettings
        {
            Position = place, Volume = volume, Pitch = pitch, IsLooping = true, FadeIn = 0.4f, FullWithin = 6, HeardWithin = Near,
            Group = Mixer.GroupOf("Vehicles"),
        };
        // A sound that is fading out isn't revived; a new one fades in instead.
        if (sound.IsPlaying && !sound.IsEnding)
            sound.Settings = settings;
        else
            sound = Sounds.Play(clip, settings);
    }
}
