using CitySim.Core;
using CitySim.Traffic.Parking;
using CitySim.Traffic.Wheels;
using CitySim.Transit;
using Engine.Sound;
using Engine.Sound.Mixing;

namespace CitySim.Traffic;

/// Lets one hear the engines and tyres of the nearest cars. Trams have none.
[UpdateIn<PresentationGroup>, Manual]
public sealed class TrafficSoundSystem : GameSystem
{
    /// More engines at once are only noise.
    const int MostEngines = 10;

    /// Metres from the player's ear.
    const float Near = 45;

    /// Of the clip against its revolutions, or against the speed of a car farther away, in metres a second.
    const float IdlePitch = 0.62f, PitchByRevs = 0.75f, PitchBySpeed = 0.04f;

    /// How loud an engine is that idles, and how much louder with all its revolutions or while the car is fast.
    const float Idle = 0.32f, Roar = 0.3f;

    /// Metres a second from which on tyres are heard, and at which they are as loud as they get in a city.
    const float Rolls = 1.5f, Fast = 15;

    /// A little more than the world's, as the share that a metre a second bends a tone of what comes or goes.
    internal const float Doppler = 1.4f / 343;

    /// No two engines sound alike, and large ones are lower.
    const float Variety = 0.16f, PitchByLength = 0.03f;

    /// Seconds after which the starter has turned an engine over, and for which it runs up then: so much higher than it idles.
    const float Fires = 0.9f, RunsUpFor = 0.4f, RunsUp = 1.65f;

    /// For an engine that is switched off: seconds, by how much it falls in each, and how low.
    const float Dies = 1, Falls = 4, Last = 0.1f;

    readonly List<(Entity Car, PlayingSound Engine, PlayingSound Tyres)> heard = [];
    readonly List<(float Distance, Entity Car, float Pitch, float Volume)> nearest = [];
    Query cars = null!;

    public SoundClip? Engine { get; set; }

    /// By the number of the model. Without them all sound alike.
    public CarKind[] Kinds { get; set; } = [];

    public SoundClip? Tyres { get; set; }

    protected override void OnCreate()
    {
        Require<CullPointTag>();
        cars = Query().All<TrafficTag, SpeedComponent, LocalTransform, InViewOfCameraTag>().None<TrainComponent>();
    }

    protected override void OnUpdate()
    {
        var ear = World.Read<LocalTransform>(World.EntityOf<CullPointTag>()).Position;
        nearest.Clear();
        foreach (var rows in cars)
        {
            var transforms = rows.Read<LocalTransform>();
            foreach (var i in rows)
                if (Vector3.Distance(transforms[i].Position, ear) is var distance and < Near
                    && HowItRuns(rows, i) is (var pitch, > 0 and var volume))
                    nearest.Add((distance, rows.Entities[i], pitch, volume));
        }
        nearest.Sort(static (a, b) => a.Distance.CompareTo(b.Distance));
        if (nearest.Count > MostEngines)
            nearest.RemoveRange(MostEngines, nearest.Count - MostEngines);
        Play(ear);
    }

    protected override void OnStopRunning() => Silence();

    /// Beside how it always does: nobody hears it at volume 0.
    static (float Pitch, float Volume) HowItRuns(in Rows rows, int row)
    {
        if (rows.IsOn<HasDriverTag>(row))
            return (1, 1);
        if (!rows.IsOn<TrafficParkingComponent>(row))
            return default;
        ref readonly var parking = ref rows.Read<TrafficParkingComponent>()[row];
        var since = (float)(Time.Now - parking.MovedAt);
        return parking.State switch
        {
            ParkingState.StoppingEngine when since < Dies => (float.Lerp(Last, 1, MathF.Exp(-since * Falls)), 1 - since / Dies),
            ParkingState.StartingEngine when since > Fires => (float.Lerp(RunsUp, 1, MathF.Min((since - Fires) / RunsUpFor, 1)), 1),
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

    /// It begins at this share of its clip, so that no two cars keep in step.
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

    /// Whose wheels one sees turn, one also hears change gears.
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
