using CitySim.Core;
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

    /// Of the clip against the speed of the car, in metres a second.
    const float IdlePitch = 0.62f, PitchBySpeed = 0.055f;

    /// No two engines sound alike, and large ones are lower.
    const float Variety = 0.16f, PitchByLength = 0.03f;

    readonly List<(Entity Car, PlayingSound Sound)> engines = [];
    readonly List<(float Distance, Entity Car)> nearest = [];
    Query cars = null!;

    public SoundClip? Engine { get; set; }

    protected override void OnCreate()
    {
        Require<CullPointTag>();
        cars = Query().All<TrafficTag, HasDriverTag, SpeedComponent, LocalTransform>().All<InViewOfCameraTag>().None<TrainComponent>();
    }

    protected override void OnUpdate()
    {
        var ear = World.Read<LocalTransform>(World.EntityOf<CullPointTag>()).Position;
        nearest.Clear();
        foreach (var rows in cars)
        {
            var transforms = rows.Read<LocalTransform>();
            foreach (var i in rows)
                if (Vector3.Distance(transforms[i].Position, ear) is var distance and < Near)
                    nearest.Add((distance, rows.Entities[i]));
        }
        nearest.Sort(static (a, b) => a.Distance.CompareTo(b.Distance));
        if (nearest.Count > MostEngines)
            nearest.RemoveRange(MostEngines, nearest.Count - MostEngines);
        PlayEngines();
    }

    protected override void OnStopRunning() => Silence();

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
        foreach (var (_, car) in nearest)
        {
            var at = engines.Count - 1;
            while (at >= 0 && engines[at].Car != car)
                at--;
            var own = 1 + Variety * (car.Index * 0.618f % 1 - 0.5f) - PitchByLength * (World.Read<BoundsComponent>(car).Extents.Z - 2);
            var settings = new SoundSettings
            {
                Position = World.Read<LocalTransform>(car).Position,
                Pitch = (IdlePitch + World.Read<SpeedComponent>(car).Value * PitchBySpeed) * own, IsLooping = true, FadeIn = 0.3f, FullWithin = 3, HeardWithin = Near, Volume = 0.5f, Group = group,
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

    bool IsNear(Entity car)
    {
        foreach (var (_, other) in nearest)
            if (other == car)
                return true;
        return false;
    }
}
