/*
 * Turns the state that ChaserController and the shooting and officer systems leave in each patrol
 * car into light, window and sound. Each update starts or refreshes the sirens of pursuing cars,
 * then silences those whose car is gone or leaving. The dictionary holds one looping siren per car
 * between updates.
 */
using CitySim.Crowd;
using CitySim.Traffic;
using Engine.Sound;
using Engine.Sound.Mixing;

namespace CitySim.Police;

/// <summary>
/// Switches the beacons of patrol cars, plays their sirens and doors, and opens the window for an officer who leans out.
/// </summary>
[UpdateIn<PresentationGroup>, Manual]
public sealed class ChaserPresentationSystem : GameSystem
{
    readonly Dictionary<ChasingCarBehaviour, PlayingSound> sirens = [];
    readonly List<ChasingCarBehaviour> gone = [];
    ChaserController chase = null!;

    public SoundClip? Siren { get; set; }

    /// <summary>Sound of the door when an officer gets out or in.</summary>
    public SoundClip? Door { get; set; }

    protected override void OnCreate() => chase = World.System<ChaserController>();

    protected override void OnUpdate()
    {
        foreach (var car in chase.Cars)
        {
            // Each shot from the car sets LeansOutUntil 5 seconds ahead, so the window stays open
            // that long plus ShortChange.
            car.Car.IsWindowOpen = Time.Now < car.LeansOutUntil + CrowdPoses.ShortChange;
            var isPursuing = car.Car.HasBeacon = car.State != ChaseState.Leave;
            if (isPursuing && Siren != null)
                Sound(car, Siren);
            if (car.IsManned != car.WasManned && Door != null)
                Sounds.Play(Door, new SoundSettings
                {
                    Position = car.Car.Transform.Position, FullWithin = 2, HeardWithin = 30, Volume = 0.6f,
                    Group = Mixer.GroupOf("Vehicles"),
                });
            // Stored even without a door clip, so that a clip set later doesn't sound for an old
            // change.
            car.WasManned = car.IsManned;
        }
        // Goes through the sirens, not chase.Cars, because removed cars are missing there and
        // their loops would play on.
        foreach (var car in sirens.Keys)
            if (car.Car.Alive() == null || car.State == ChaseState.Leave)
                gone.Add(car);
        foreach (var car in gone)
            Silence(car);
        gone.Clear();
    }

    protected override void OnStopRunning()
    {
        foreach (var siren in sirens.Values)
            siren.Stop(0.3f);
        sirens.Clear();
    }

    void Silence(ChasingCarBehaviour car)
    {
        sirens.Remove(car, out var siren);
        siren.Stop(0.5f);
    }

    void Sound(ChasingCarBehaviour car, SoundClip clip)
    {
        var way = Sounds.ListenerPosition - car.Car.Transform.Position;
        // Speed towards the listener, negative when driving away: 20 m/s straight on from 50 m
        // gives 1000 / 50 = 20. The minimum of 1 prevents division by zero.
        var comes = Vector3.Dot(car.Car.Body.Velocity, way) / MathF.Max(way.Length(), 1);
        var settings = new SoundSettings
        {
            Position = car.Car.Transform.Position, IsLooping = true, FadeIn = 0.5f, FullWithin = 6, HeardWithin = 260, Volume = 0.7f,
            // Each siren has a slightly different pitch, so that they don't sound in step.
            Pitch = (1 + 0.02f * (car.Index - 1)) * (1 + TrafficSoundSystem.Doppler * comes), Group = Mixer.GroupOf("Vehicles"),
        };
        // A playing siren only gets the new position and pitch; another Play would add a second
        // loop.
        if (sirens.TryGetValue(car, out var playing))
            playing.Settings = settings;
        else
            sirens[car] = Sounds.Play(clip, settings);
    }
}
