/*
 * Measures how drawing scales with 500, 5,000 and 50,000 copies. Each Measure sets up its own
 * loop, scene and camera, with a drawer that stands in for the real one and a clock moved by hand.
 * It then prints the median time and average allocation of a frame.
 */
using System.Diagnostics;
using System.Numerics;
using Engine;
using Engine.Drawing;

/// <summary>Times drawing many moving copies: each frame adds all of them again, and copies the visible ones into the packet.</summary>
static class CopyFrames
{
    internal static void Run()
    {
        foreach (var count in (int[])[500, 5000, 50_000])
            Measure(count);
    }

    static void Measure(int count)
    {
        var clock = new ManualClock();
        var loop = new GameLoop(clock);
        Graphics.DrawWith(new NullDrawer());
        loop.Render += Graphics.DrawFrame;
        using var scene = new Showing();
        var camera = new SceneObject("camera") { Tag = "MainCamera" }.Add<Camera>();
        camera.Transform.Position = new Vector3(0, 20, -250);
        var copies = new SceneObject("copies").Add<MovingCopies>();
        var builder = new MeshBuilder();
        builder.AddQuad(new(0, 0, 0), new(0, 1, 0), new(1, 1, 0), new(1, 0, 0), Color32.Rgb(0));
        var mesh = new Mesh(builder.ToMesh());
        copies.Levels = [new MeshLevel(mesh, 60), new MeshLevel(mesh, 500)];
        var (times, allocated) = (new double[600], 0L);
        for (var frame = 0; frame < 900; frame++)
        {
            // Both counters are read before the copies are cleared, so refilling them belongs to
            // the measured frame.
            var (bytes, start) = (GC.GetAllocatedBytesForCurrentThread(), Stopwatch.GetTimestamp());
            copies.Clear();
            // Rows hold 250 copies, 2 m apart: copy 251 starts at x = -248, z = 2. The frame
            // number shifts them all a little, so every matrix changes.
            for (var i = 0; i < count; i++)
                copies.Add(new MovingCopy(Matrix4x4.CreateTranslation(i % 250 * 2 - 250 + frame * 0.01f, 0, i / 250 * 2)));
            clock.Advance(0.04);
            loop.Step();
            // The first 300 frames only warm up; the other 600 are recorded.
            if (frame < 300)
                continue;
            times[frame - 300] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            allocated += GC.GetAllocatedBytesForCurrentThread() - bytes;
        }
        Array.Sort(times);
        Console.WriteLine($"{count:n0} moving copies: {times[300]:0.00} ms a frame, {allocated / 600} bytes");
    }

    /// <summary>
    /// Unloads the scene when Measure ends, so the next count starts without these copies.
    /// </summary>
    sealed class Showing : IDisposable
    {
        readonly Scene scene = Scene.Open("copies");

        public void Dispose() => scene.Unload();
    }
}
