/*
 * Sets up the game with a local player on a flat box and advances it frame by frame on a clock
 * that moves only when told. Open has to come first; it binds the systems to the loop, loads the
 * content and spawns the player. WaitFor and Measure both advance the game through Step, so
 * asynchronous work goes on only while one of them runs.
 */
using System.Diagnostics;
using System.Numerics;
using Engine.Animation;
using Engine.Assets;
using Engine.Physics;
using Engine.Sound;
using Veyra.Config;
using Veyra.Protocol;

/// <summary>The player on wide flat ground, in a game without graphics that is stepped by hand.</summary>
static class OpenGround
{
    /// <summary>
    /// Seconds of game time in a step, equal to 25 frames a second, unless the caller gives another
    /// length.
    /// </summary>
    const double Usual = 0.04;

    static readonly ManualClock clock = new();
    static readonly GameLoop loop = new(clock);

    internal static void Open()
    {
        // Bound before Start is waited for, because that wait already steps the loop.
        PhysicsWorld.RunIn(loop);
        Animations.RunIn(loop);
        loop.Render += static () => Sounds.Update(PlayerManager.PlayerTransform?.Position ?? default, Quaternion.Identity);
        // Only the reading matters here; the value is dropped.
        _ = GameProgram.Parts;
        // The layers have to be defined before the ground looks up its own by name.
        AssetStore.Open("Content", new ContentFolder(ContentFolder.Built)).LoadNow("Layers.asset").Get<LayerTable>()!.Define();
        WaitFor(Start());
        var ground = new Engine.SceneObject("ground") { Layer = Layers.Find("Grounds") };
        // The box is 1 high and its centre lies at -0.5, so its top is at height 0, where the
        // player and the others walk.
        ground.Transform.Position = new Vector3(0, -0.5f, 0);
        ground.Add<BoxCollider>().Size = new Vector3(500, 1, 500);
    }

    internal static void WaitFor(Task task)
    {
        // Blocking on the task instead would stop the loop that it may be waiting for. A task that
        // never completes keeps this running forever.
        while (!task.IsCompleted)
            Step();
        // Throws the exception of a failed task as it is, without an AggregateException around it.
        task.GetAwaiter().GetResult();
    }

    /// <summary>Returns the milliseconds and the allocated bytes of a frame.</summary>
    internal static (double Time, long Bytes) Measure(int frames, double seconds = Usual, Action? eachFrame = null)
    {
        // Needs at least 10 frames, since the average of an empty tenth throws. Of 600 frames the
        // fastest 60 count for the time, but all of them for the bytes. Both include the work of
        // eachFrame.
        var times = new double[frames];
        var bytes = 0L;
        for (var i = 0; i < frames; i++)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            var start = Stopwatch.GetTimestamp();
            eachFrame?.Invoke();
            Step(seconds);
            times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            bytes += GC.GetAllocatedBytesForCurrentThread() - before;
        }
        Array.Sort(times);
        // Averages the fastest tenth, since other programs slow the others down.
        return (times[..(frames / 10)].Average(), bytes / frames);
    }

    internal static double Step(double seconds = Usual)
    {
        // The clock moves first, so that the loop sees the new time in this step. The returned
        // time covers the loop alone.
        clock.Advance(seconds);
        var start = Stopwatch.GetTimestamp();
        loop.Step();
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }

    static async Task Start()
    {
        Veyra.Base.Framework.Define.projectType = Veyra.Base.Framework.EProjectType.Bundle;
        // These managers are created one after the other, each complete before the next begins;
        // the group below starts together. The player is spawned last, when all of them exist.
        await LoaderManager.CreateInstance();
        ConfigCenter.Init();
        BodyParts.InitPartCfg();
        await AudioManager.CreateInstance();
        await InputManager.CreateInstance();
        await TavroManager.CreateInstance();
        await NetEntityManager.CreateInstance();
        await Task.WhenAll(AnimationManager.CreateInstance(), StateConfigManager.CreateInstance(), PlayerManager.CreateInstance(),
            CameraManager.CreateInstance(), CameraControlBridge.LoadConfig());
        var data = Core.IData.Create<PlayerData>();
        // The player has the number 1. The benchmarks number their characters from 100, so they
        // don't collide with it.
        data.InitData(new PlayerDataUpdate { EntityId = 1, BaseInfo = new HumanBaseInfo { Gender = 1 },
            Transform = new() { Position = new(), Rotate = new() } });
        await PlayerManager.SpawnLocalPlayer(data);
    }
}
