/*
 * Measures two sides of the sound engine for each frame: Sounds.Update, which is the main thread's
 * share, and Sounds.Render, which mixes the samples. Run loads the banks, builds two rooms with a
 * door and 300 sounding things, and then calls both in turn. Sound is opened in memory, and the
 * samples go into a buffer that is used again.
 */
using System.Diagnostics;
using System.Numerics;
using System.Reflection;
using Engine.Assets;
using Engine.Sound;
using Engine.Sound.Mixing;

/// <summary>Times the main thread's work for sounding things, and the device's work for 64 voices in two rooms.</summary>
static class SoundFrames
{
    internal static void Run()
    {
        var clock = new ManualClock();
        var loop = new GameLoop(clock);
        _ = GameProgram.Parts;
        AssetStore.Open("sounds", new ContentFolder(ContentFolder.Built));
        Sounds.OpenInMemory();
        foreach (var name in new[] { "Mix", "City" })
            Mixer.Load(AssetStore.Default.LoadNow($"Config/AudioConfig/{name}.asset").Get<SoundBank>()!);
        // Loading goes on while the loop steps, so the first sound is posted only once the mixer
        // is ready.
        while (!Mixer.IsReady)
            loop.Step();
        foreach (var x in new[] { -6f, 6f })
        {
            var room = new SceneObject("room").Add<SoundRoom>();
            // Rooms 12 m wide with centres at -6 and 6 meet at x = 0, where the door stands.
            room.Transform.Position = new Vector3(x, 0, 0);
            room.Size = new Vector3(12, 6, 60);
        }
        new SceneObject("door").Add<SoundDoor>().Transform.Rotation = Angles.ToRotation(new Vector3(0, 90, 0));
        for (var i = 0; i < 300; i++)
        {
            var thing = new SceneObject("thing");
            thing.Transform.Position = new Vector3(i % 12 - 6, 0, i / 12 - 12);
            Mixer.Post("Thing_Fountain", thing);
        }
        var frames = new double[600];
        var device = new double[frames.Length];
        // Holds 1/60 s of sound for two channels: at a rate of 48,000 that would be 1,600 values.
        var samples = new float[SoundFile.Rate / 60 * 2];
        for (var frame = -120; frame < frames.Length; frame++)
        {
            clock.Advance(1 / 60d);
            loop.Step();
            var start = Stopwatch.GetTimestamp();
            Sounds.Update(new Vector3(2, 0, 0), Quaternion.Identity);
            var updated = Stopwatch.GetTimestamp();
            Sounds.Render(samples);
            if (frame < 0)
                continue;
            frames[frame] = Stopwatch.GetElapsedTime(start, updated).TotalMilliseconds;
            device[frame] = Stopwatch.GetElapsedTime(updated).TotalSeconds;
        }
        Array.Sort(frames);
        Array.Sort(device);
        Console.WriteLine($"300 sounding things (< 0.3 ms): median {frames[300]:0.000} ms, best {frames[0]:0.000} ms");
        // The times are in seconds, so 60 frames a second and 100 percent make the factor 6000:
        // 0.001 s a frame is 6 % of a core.
        Console.WriteLine($"{Sounds.HeardCount} voices in two rooms (< 7 % of a core): median {device[300] * 6000:0.0} %, best "
            + $"{device[0] * 6000:0.0} %");
    }
}
