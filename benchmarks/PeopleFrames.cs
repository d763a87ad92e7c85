/*
 * Measures what one animation step costs for 100 instances of the same body, each with three
 * layers in play. Run loads the body and four clips, starts the same motions on each LayerPlayer
 * and then calls Animations.Evaluate, which advances the whole crowd in one call. The players are
 * not kept in a list, since the evaluation is not given them from here. The store is opened first
 * because the body and the clips are loaded through it.
 */
using System.Diagnostics;
using System.Numerics;
using System.Reflection;
using Engine.Animation;
using Engine.Assets;

/// <summary>
/// Times the poses of a crowd. It uses plain loops instead of benchmark classes, because the poses are computed on worker threads that stay
/// alive.
/// </summary>
static class PeopleFrames
{
    internal static void Run()
    {
        _ = new GameLoop(new ManualClock());
        _ = GameProgram.Parts;
        var store = AssetStore.Open("people", new ContentFolder(ContentFolder.Built));
        var body = store.LoadNow("People/Ben.prefab").Get<Template>()!;
        var clips = new[] { "Walk", "Run", "LandStand", "Idle" }.Select(name => store.LoadNow($"People/Man/{name}.clip").Get<Clip>()!)
            .ToArray();
        var walk = new Transition
            { Motions = [new() { Clip = clips[0], At = new Vector2(0.3f, 0) }, new() { Clip = clips[1], At = new Vector2(0.7f, 0) }] };
        var land = new Transition { Motions = [new() { Clip = clips[2] }] };
        var arms = new Transition { Motions = [new() { Clip = clips[3] }] };
        var mask = new BodyMask { Bones = ["RightClavicle", "LeftClavicle"] };
        for (var i = 0; i < 100; i++)
        {
            var player = body.Instantiate(null, new Vector3(i % 10, 0, i / 10), Quaternion.Identity).Get<LayerPlayer>()!;
            // Spreads the crowd over the blend between the clips at 0.3 and 0.7: the first person
            // gets 0.3, the last 0.3 + 99 * 0.004 = 0.696.
            player.Play(walk).Parameter = new Vector2(0.3f + i * 0.004f, 0);
            player.Layer(3).Mask = mask;
            player.Layer(3).Weight = 0.8f;
            player.Play(arms, 3);
            player.Layer(4).IsAdditive = true;
            player.Layer(4).Weight = 0.5f;
            player.Play(land, 4);
        }
        var times = new double[600];
        var allocated = 0L;
        // The 300 frames below zero do the same work as warm-up, but their figures are dropped.
        for (var frame = -300; frame < times.Length; frame++)
        {
            var bytes = GC.GetTotalAllocatedBytes();
            var start = Stopwatch.GetTimestamp();
            Animations.Evaluate(1 / 60f);
            if (frame < 0)
                continue;
            times[frame] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            allocated += GC.GetTotalAllocatedBytes() - bytes;
        }
        // Sorting turns positions into ranks: 0 is the best frame, 300 of 600 the median.
        Array.Sort(times);
        Console.WriteLine($"100 people with three layers (< 3 ms): median {times[300]:0.00} ms, best {times[0]:0.00} ms, "
            + $"slowest {times[^1]:0.00} ms, {allocated / times.Length} bytes a frame");
    }
}
