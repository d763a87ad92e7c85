using CitySim.Core;
using CitySim.Traffic.Parking;
using CitySim.Traffic.Wheels;
using CitySim.Transit;
using Engine.Sound;
using Engine.Sound.Mixing;

namespace CitySim.Traffic;

/// <summary>Plays the engine and tyre sounds of the nearest cars. Trams have sounds of their own.</summary>
[UpdateIn<PresentationGroup>, Manual]
public sealed class TrafficSoundSystem : GameSystem
{
    /// <summary>Most engines that are heard at the same time.</summary>
    const int MostEngines = 10;

    /// <summary>Distance in metres within which engines are heard.</summary>
    const float Near = 45;

    /// <summary>Pitch of the engine sound at the lowest revolutions.</summary>
    const float IdlePitch = 0.62f;

    /// <summary>Increase of the pitch from lowest to highest revolutions.</summary>
    const float PitchByRevs = 0.75f;

    /// <summary>Increase of the pitch per metre per second, for distant cars without simulated engines.</summary>
    const float PitchBySpeed = 0.04f;

    /// <summary>Volume of an idling engine.</summary>
    const float Idle = 0.32f;

    /// <summary>Increase of the volume up to the highest revolutions or speed.</summary>
    const float Roar = 0.3f;

    /// <summary>Speed in metres per second from which tyres are heard.</summary>
    const float Rolls = 1.5f;

    /// <summary>Speed in metres per second at which tyres reach their full volume.</summary>
    const float Fast = 15;

    /// <summary>Change of pitch per metre per second of approach: 1.4 times the real Doppler effect.</summary>
    internal const float Doppler = 1.4f / 343;

    /// <summary>Range of random pitch differences between cars.</summary>
    const float Variety = 0.16f;

    /// <summary>Decrease of the pitch per metre of half the car's length above 2 m.</summary>
    const float PitchByLength = 0.03f;

    /// <summary>Seconds after which the starter has started the engine.</summary>
    const float Fires = 0.9f;

    /// <summary>Seconds for which an engine runs fast after it has started.</summary>
    const float RunsUpFor = 0.4f;

    /// <summary>Pitch of an engine that has just started, relative to idling.</summary>
    const float RunsUp = 1.65f;

    /// <summary>Seconds until a stopping engine is silent.</summary>
    const float Dies = 1;

    /// <summary>Rate per second at which the pitch of a stopping engine falls.</summary>
    const float Falls = 4;

    /// <summary>Lowest pitch that a stopping engine approaches.</summary>
    const float Last = 0.1f;

    readonly List<(Entity Car, PlayingSound Engine, PlayingSound Tyres)> heard = [];
    readonly List<(float Distance, Entity Car, float Pitch, float Volume)> nearest = [];
    Query cars = null!, patrols = null!;

    public SoundClip? Engine { get; set; }

    /// <summary>Kinds of cars by model number, for their engine sounds. If empty, all cars use the common sound.</summary>
    public CarKind[] Kinds { get; set; } = [];

    public SoundClip? Tyres { get; set; }

    protected override void OnCreate()
    {
        Require<CullPointTag>();
        cars = Query().All<TrafficTag, SpeedComponent, LocalTransform, InViewOfCameraTag>().None<TrainComponent>();
        patrols = Query().All<CarModelComponent, SpeedComponent, LocalTransform>().None<TrafficTag>();
    }

    protected override void OnUpdate()
    {
        var ear = World.CullPoint;
        nearest.Clear();
        Find(cars, ear);
        Find(patrols, ear);
        nearest.Sort(static (a, b) => a.Distance.CompareTo(b.Distance));
        if (nearest.Count > MostEngines)
            nearest.RemoveRange(MostEngines, nearest.Count - MostEngines);
        Play(ear);
    }

    void Find(Query cars, Vector3 ear)
    {
        foreach (var rows in cars)
        {
            var transforms = rows.Read<LocalTransform>();
            foreach (var i in rows)
                if (Vector3.Distance(transforms[i].Position, ear) is var distance and < Near
                    && HowItRuns(rows, i) is (var pitch, > 0 and var volume))
                    nearest.Add((distance, rows.Entities[i], pitch, volume));
        }
    }

    protected override void OnStopRunning() => Silence();

    /// <summary>
    /// Returns factors for pitch and volume while the engine starts, runs or stops. The volume is 0 if the engine is off.
    /// </summary>
    static (float Pitch, float Volume) HowItRuns(in Rows rows, int row)
    {
        var parking = rows.IsOn<TrafficParkingComponent>(row) ? rows.Read<TrafficParkingComponent>()[row] : default;
        var since = (float)(Time.Now - parking.MovedAt);
        return parking.State switch
        {
            ParkingState.StoppingEngine when since < Dies => (float.Lerp(Last, 1, MathF.Exp(-since * Falls)), 1 - since / Dies),
            ParkingState.StartingEngine when since > Fires => (float.Lerp(RunsUp, 1, MathF.Min((since - Fires) / RunsUpFor, 1)), 1),
            not ParkingState.StartingEngine when rows.IsOn<HasDriverTag>(row) => (1, 1),
            _ => default,
        };
    }

    protected override void OnDestroy() => Silence();

    void Silence()
    {
        for (var i = heard.Count - 1; i >= 0; i--)
            Leave(i);
    }

    void Leave(int index)
    {
        heard[index].Engine.Stop(0.3f);
        heard[index].Tyres.Stop(0.3f);
        heard.RemoveAt(index);
    }

    void Play(Vector3 ear)
    {
        if (Engine == null)
            return;
        for (var i = heard.Count - 1; i >= 0; i--)
            if (!heard[i].Engine.IsPlaying || !IsNear(heard[i].Car))
                Leave(i);
        foreach (var (distance, car, pitch, volume) in nearest)
        {
            var place = World.Read<LocalTransform>(car);
            var speed = World.Read<SpeedComponent>(car).Value;
            var comes = Vector3.Dot(Vector3.Transform(Vector3.UnitZ, place.Rotation), ear - place.Position)
                / MathF.Max(distance, 1) * speed;
            var bend = 1 + Doppler * comes;
            var revs = HowFast(car);
            var chance = car.Index * 0.618f % 1;
            var own = 1 + Variety * (chance - 0.5f) - PitchByLength * (World.Read<BoundsComponent>(car).Extents.Z - 2);
            var at = heard.Count - 1;
            while (at >= 0 && heard[at].Car != car)
                at--;
            if (at < 0)
            {
                at = heard.Count;
                heard.Add((car, default, default));
            }
            var (_, engine, tyres) = heard[at];
            var voice = CarVoice.Of(World, Kinds, car);
            Sound(ref engine, voice.Engine ?? Engine, place.Position, chance, (IdlePitch + revs) * own * pitch * bend * voice.EnginePitch,
                (Idle + Roar * MathF.Min(revs, 1)) * volume);
            Sound(ref tyres, Tyres, place.Position, chance, (0.8f + 0.02f * speed) * bend,
                Math.Clamp((speed - Rolls) / (Fast - Rolls), 0, 1));
            heard[at] = (car, engine, tyres);
        }
    }

    /// <summary>
    /// Starts or updates a looping sound. <paramref name="start"/> is the share of the clip at which it begins, so that no two cars sound
    /// in step.
    /// </summary>
    static void Sound(ref PlayingSound sound, SoundClip? clip, Vector3 place, float start, float pitch, float volume)
    {
        if (clip == null)
            return;
        var settings = new SoundSettings
        {
            Position = place, Pitch = pitch, Volume = volume, IsLooping = true, FadeIn = 0.3f, From = start * clip.Duration,
            FullWithin = 3, HeardWithin = Near, Group = Mixer.GroupOf("Vehicles"),
        };
        if (sound.IsPlaying)
            sound.Settings = settings;
        else
            sound = Sounds.Play(clip, settings);
    }

    /// <summary>
    /// Returns the change of pitch by the engine's revolutions, or by the speed for distant cars without a simulated engine.
    /// </summary>
    float HowFast(Entity car) => World.IsOn<VehicleOutput>(car) ? World.Read<VehicleEngine>(car).Revs * PitchByRevs
        : World.Read<SpeedComponent>(car).Value * PitchBySpeed;

    bool IsNear(Entity car)
    {
        foreach (var (_, other, _, _) in nearest)
            if (other == car)
                return true;
        return false;
    }
}
