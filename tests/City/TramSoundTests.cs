/*
 * Counts the sounds that play while a tram drives, stands at a stop and leaves it again. RunUntil
 * steps the city until the first tram reaches a state, and Run steps it a fixed number of frames
 * and updates the sounds each time. Sounds is shared static state, so the constructor opens it and
 * Dispose closes it.
 */
using System.Numerics;
using CitySim.Core;
using CitySim.Traffic;
using CitySim.Transit;
using Engine.Entities;
using Engine.Sound;

namespace CityTests;

public sealed class TramSoundTests : IDisposable
{
    readonly DrivenCity city = new(1024, 0, usesWorkers: false, hasLines: true);
    readonly Query trams;

    public TramSoundTests()
    {
        Sounds.OpenInMemory();
        trams = city.World.Query().All<TrainComponent, TrafficPublicIdleComponent, LocalTransform>();
    }

    public void Dispose()
    {
        Sounds.Close();
        city.Dispose();
    }

    /// <summary>A standing tram hums, a driving one also rolls, and it rings once when it leaves a stop.</summary>
    [Fact]
    public void A_tram_is_heard_on_its_rails_and_rings_before_it_starts()
    {
        city.World.AddSystem<TransitSoundSystem, PresentationGroup>().Clips =
            new TransitClips { Roll = Silence("roll"), Motor = Silence("motor"), Bell = Silence("bell") };
        RunUntil(StationState.Default);
        Run(50);
        Assert.Equal(2, Sounds.PlayingCount);
        RunUntil(StationState.Proccesing);
        Run(20);
        Assert.Equal(1, Sounds.PlayingCount);
        RunUntil(StationState.Default);
        // The bell's clip outlasts the 100 frames that follow, so it still counts when the rolling
        // sound comes back and makes three.
        Assert.Equal(2, Sounds.PlayingCount);
        Run(100);
        Assert.Equal(3, Sounds.PlayingCount);
    }

    /// <summary>Runs until the first tram is in this state. The listener rides with it.</summary>
    void RunUntil(StationState state)
    {
        for (var i = 0; i < 10_000; i++)
        {
            Run(1);
            if (trams.Count == 0)
                continue;
            var tram = trams.First;
            city.World.CullPoint = city.World.Read<LocalTransform>(tram).Position;
            if (city.World.Read<TrafficPublicIdleComponent>(tram).StationState == state)
                return;
        }
        Assert.Fail($"No tram came to {state}.");
    }

    void Run(int frames)
    {
        for (var i = 0; i < frames; i++)
        {
            city.Run();
            // During a longer run the listener stays where RunUntil last put it, while the tram
            // drives on.
            Sounds.Update(city.World.CullPoint, Quaternion.Identity);
        }
    }

    /// <summary>
    /// With 300 times Rate samples, a sound stops within these short waits only if the system stops
    /// it.
    /// </summary>
    static SoundClip Silence(string name) =>
        SoundFile.Read(new MemoryStream(SoundFile.Write(new float[SoundFile.Rate * 300], 1)), name);
}
