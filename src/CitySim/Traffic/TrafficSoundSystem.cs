using CitySim.Core;
using CitySim.Traffic.Parking;
using CitySim.Traffic.Wheels;
using CitySim.Transit;
using Engine.Sound;
using Engine.Sound.Mixing;

namespace CitySim.Traffic;

/// Lets one hear the engines of the nearest cars. Trams have none.
[UpdateIn<PresentationGroup>, Manual]
public sealed class TrafficSoundSystem : GameSystem
{
    /// More engines at once are only noise.
    const int MostEngines = 10;

    /// Metres from the player's ear.
    const float Near = 45;

    /// Of the clip against its revolutions, or against the speed of a car farther away, in metres a second.
    const float IdlePitch = 0.62f, PitchByRevs = 0.75f, PitchBySpeed = 0.04f;

    /// No two engines sound alike, and large ones are lower.
    const float Variety = 0.16f, PitchByLength = 0.03f;

    /// Seconds after which the starter has turned an engine over, and for which it runs up then: so much higher than it idles.
    const float Fires = 0.9f, RunsUpFor = 0.4f, RunsUp = 1.65f;

    /// For an engine that is switched off: seconds, by how much it falls in each, and how low.
    const float Dies = 1, Falls = 4, Last = 0.1f;

    readonly List<(Entity Car, PlayingSound Sound)> engines = [];
    readonly List<(float Distance, Entity Car, float Pitch, float Volume)> nearest = [];
    Query cars = null!;

    public SoundClip? Engine { get; set; }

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
        PlayEngines();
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
        foreach (var (_, sound) in engines)
            sound.Stop(0.3f);
        engines.Clear();
    }

    void PlayEngines()
    {
        if (Engine == null)
            return;
        for (var i = engines.Count - 1; i >= 0; i--)
            if (!engines[i].Sound.IsPlaying || !IsNear(engines[i].Car))
            {
                engines[i].Sound.Stop(0.3f);
                engines.RemoveAt(i);
            }
        var group = Mixer.GroupOf("Vehicles");
        foreach (var (_, car, pitch, volume) in nearest)
        {
            var at = engines.Count - 1;
            while (at >= 0 && engines[at].Car != car)
                at--;
            var own = 1 + Variety * (car.Index * 0.618f % 1 - 0.5f) - PitchByLength * (World.Read<BoundsComponent>(car).Extents.Z - 2);
            var settings = new SoundSettings
            {
                Position = World.Read<LocalTransform>(car).Position,
                Pitch = (IdlePitch + HowFast(car)) * own * pitch,
                IsLooping = true, FadeIn = 0.3f, FullWithin = 3, HeardWithin = Near, Volume = 0.5f * volume, Group = group,
            };
            if (at < 0)
                engines.Add((car, Sounds.Play(Engine, settings)));
            else
            {
                var sound = engines[at].Sound;
                sound.Settings = settings;
            }
        }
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
