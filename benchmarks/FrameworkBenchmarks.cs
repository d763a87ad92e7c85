/*
 * Prepares one shared set of events, timers, tweens, log and points, and lets BenchmarkDotNet time
 * one frame's worth of work on each. Fill runs before the measured calls and leaves everything
 * loaded but idle, so that FrameTimers, Wheel and Tweens measure the cost of waiting items. Octree
 * and Linear answer the same question about the same points and can be compared directly.
 */
using System.Numerics;
using BenchmarkDotNet.Attributes;
using Engine.Drawing;

/// <summary>Times parts of the framework that are used in every frame.</summary>
[MemoryDiagnoser, ShortRunJob]
public class FrameworkBenchmarks
{
    readonly EventCenter center = new();
    readonly MainTimer timers = new();
    readonly TimeWheel wheel = new();
    readonly List<Tweener> tweens = [];
    readonly PointOctree<int> octree = new(1000, Vector3.Zero, 1);
    readonly Vector3[] places = new Vector3[200];
    readonly List<int> found = [];
    readonly Dictionary<string, string> happened = new() { ["item"] = "104", ["amount"] = "1", ["reason"] = "shop" };
    /// <summary>
    /// Raised by the listeners and timers, which gives them an effect, and read by LogOff for its
    /// message.
    /// </summary>
    int calls;

    [GlobalSetup]
    public void Fill()
    {
        DataFolder.Path = Directory.CreateTempSubdirectory().FullName;
        MLog.Init(true, Core.Logging.LogLevel.Info);
        for (var i = 0; i < 10; i++)
            center.Subscribe("tick", (int n) => calls += n);
        for (var i = 0; i < 10_000; i++)
            timers.TimeLoop(1e6f, () => calls++);
        // Each timer has its own delay, from 1000 to 100,999.
        for (var i = 0; i < 100_000; i++)
            wheel.After(1000 + i, () => calls++);
        wheel.Update();
        Trace.Init("benchmark", "0");
        // With a duration of 1e6 and steps of 0.01, the tweens stay under way while they are
        // measured.
        for (var i = 0; i < 1000; i++)
        {
            var tween = Tweener.Create(Vector3.Zero, Vector3.One, 1e6f).SetEase(EaseType.QuadInOut);
            tween.Play();
            tweens.Add(tween);
        }
        // The fixed seed gives the same points in every run. The assignment inside Add fills
        // places too, so both searches see equal data.
        var random = new Random(1);
        for (var i = 0; i < places.Length; i++)
            octree.Add(i, places[i] = new Vector3(random.Next(-500, 500), random.Next(50), random.Next(-500, 500)));
    }

    [Benchmark(Description = "Event to 10 listeners (< 100 ns)")]
    public void SendEvent() => center.SendEvent("tick", 1);

    [Benchmark(Description = "10,000 frame timers, none due (< 50 us)")]
    public void FrameTimers() => timers.Update();

    [Benchmark(Description = "100,000 on the wheel, none due (< 50 us)")]
    public void Wheel() => wheel.Update();

    [Benchmark(Description = "1,000 tweens (< 100 us)")]
    public void Tweens()
    {
        foreach (var tween in tweens)
            tween.Update(0.01f);
    }

    /// <summary>
    /// If Debug is null, the operator ?. skips the argument as well, so no string is built.
    /// </summary>
    [Benchmark(Description = "Log call that is off (< 2 ns)")]
    public void LogOff() => MLog.Debug?.Log(LogModule.Gameplay + "step " + calls);

    [Benchmark(Description = "100 log lines (< 400 us)")]
    public void LogLines()
    {
        for (var i = 0; i < 100; i++)
            MLog.Info?.Log(LogModule.Gameplay + "The player entered cell " + i + " at " + 12.5f);
    }

    [Benchmark(Description = "Reporting what happened (< 20 us)")]
    public void PostEvent() => Trace.PostEvent("AddItem", null, happened);

    [Benchmark(Description = "200 points, octree")]
    public int Octree()
    {
        octree.GetNearbyNonAlloc(new Vector3(100, 0, 100), 50, found);
        return found.Count;
    }

    [Benchmark(Description = "200 points, one by one")]
    public int Linear()
    {
        found.Clear();
        // 2500 is the square of the radius 50 in Octree, which saves a square root for each point.
        for (var i = 0; i < places.Length; i++)
            if (Vector3.DistanceSquared(places[i], new Vector3(100, 0, 100)) <= 2500)
                found.Add(i);
        return found.Count;
    }
}
