using CitySim.Core;
using CitySim.Traffic.Avoidance;
using CitySim.Transit;
using Engine.Sound;
using Engine.Sound.Mixing;

namespace CitySim.Traffic;

/// <summary>Lets drivers honk when something on the road blocks them. They don't honk at red lights.</summary>
[UpdateIn<PresentationGroup>, Manual]
public sealed class TrafficHornSoundSystem : GameSystem
{
    /// <summary>Distance in metres within which a driver sees the obstacle.</summary>
    const float Before = 6;

    readonly List<(PlayingSound Sound, Entity Car, double Until)> held = [];
    Query cars = null!;
    TrafficHornConfig config = null!;

    public SoundClip? Horn { get; set; }

    /// <summary>Kinds of cars by model number, for the pitch of their horns. If empty, all horns use the common pitch.</summary>
    public CarKind[] Kinds { get; set; } = [];

    /// <summary>Looping sound of a horn that is held down.</summary>
    public SoundClip? HeldHorn { get; set; }

    /// <summary>Sound of a tram's bell, which replaces the horn.</summary>
    public SoundClip? Bell { get; set; }

    protected override void OnCreate()
    {
        Require<Config<TrafficHornConfig>>();
        cars = Query().All<TrafficTag, HasDriverTag, CarHornComponent, InViewOfCameraTag>().All<TrafficStuckInfoComponent>();
    }

    protected override void OnUpdate()
    {
        config = World.Config<TrafficHornConfig>();
        foreach (var rows in cars)
        {
            var infos = rows.Read<TrafficStuckInfoComponent>();
            var horns = rows.Write<CarHornComponent>();
            foreach (var i in rows)
                if (infos[i].AnnoyedSince == 0)
                    horns[i] = default;
                else if (Time.Now >= horns[i].NextHornTime && Time.Now - infos[i].AnnoyedSince is var waited
                    && waited > PatienceOf(rows, i))
                {
                    horns[i].NextHornTime = Time.Now + Draw(config.Delay);
                    if (World.Random.NextSingle() < config.ChanceToStart)
                        Honk(rows.Entities[i], rows.Read<LocalTransform>()[i].Position, waited, rows.Has<TrainComponent>());
                }
        }
        for (var i = held.Count - 1; i >= 0; i--)
            if (Time.Now < held[i].Until && World.Exists(held[i].Car))
                held[i].Sound.MoveTo(World.Read<LocalTransform>(held[i].Car).Position);
            else
            {
                held[i].Sound.Stop(0.07f);
                held.RemoveAt(i);
            }
    }

    protected override void OnStopRunning()
    {
        foreach (var (sound, _, _) in held)
            sound.Stop(0.07f);
        held.Clear();
    }

    float PatienceOf(in Rows rows, int row) =>
        rows.Read<TrafficNpcObstacleComponent>()[row].Gap < Before || rows.Read<TrafficRaycastObstacleComponent>()[row].Gap < Before
            ? config.IdleTimeToStart : config.IdleTimeInQueue;

    void Honk(Entity car, Vector3 place, double waited, bool isOnRails)
    {
        var isAngry = waited > config.Anger && HeldHorn != null && !isOnRails;
        if ((isOnRails ? Bell : isAngry ? HeldHorn : Horn) is not { } clip)
            return;
        var sound = Sounds.Play(clip, new SoundSettings
        {
            Position = place, FullWithin = 5, HeardWithin = 80, IsLooping = isAngry, Group = Mixer.GroupOf("Vehicles"),
            // Each car keeps its own pitch.
            Pitch = isOnRails ? 1 : (0.9f + 0.25f * (car.Index * 0.618f % 1)) * CarVoice.Of(World, Kinds, car).HornPitch,
        });
        if (isAngry)
            held.Add((sound, car, Time.Now + Draw(config.HornDuration)));
    }

    float Draw(Vector2 range) => float.Lerp(range.X, range.Y, World.Random.NextSingle());
}
