/*
 * Pins down the game loop: the order of callbacks in a frame, the threads on which awaited code
 * continues, delayed destruction, transforms under a new parent, and the frame limit. Most tests
 * move a manual clock and call Step themselves, so times are exact. The frame limit tests let Run
 * go on until a ReadInput handler calls Quit.
 */
using System.Numerics;
using Engine;

namespace EngineTests;

public class LoopTests
{
    readonly ManualClock clock = new();
    readonly GameLoop loop;
    readonly List<string> log = [];

    public LoopTests() => loop = new GameLoop(clock);

    [Fact]
    public void Callbacks_run_in_the_order_of_the_frame()
    {
        var recorder = new SceneObject("recorder").Add<Recorder>();
        recorder.Log = log;
        loop.PhysicsStep += length => log.Add($"physics {Time.Now:0.00}");
        loop.Animate += () => log.Add("animate");
        WaitForTheLatePoint().Forget();

        // Physics runs in steps of 0.04 s, so 0.09 s holds two of them, and the rest of 0.01 s is
        // left over. Time.Now gives the time of the step during physics and that of the frame in
        // Update.
        clock.Advance(0.09);
        loop.Step();

        Assert.Equal(["start", "fixed 0.04", "physics 0.04", "fixed 0.08", "physics 0.08", "update 0.09", "animate", "late", "after late"],
            log);

        async Task WaitForTheLatePoint()
        {
            await Frame.AfterLate();
            log.Add("after late");
        }
    }

    [Fact]
    public void Tasks_continue_on_the_main_thread()
    {
        var thread = Environment.CurrentManagedThreadId;
        var work = Work();
        // The condition itself runs the loop on the test's thread, which makes that the main
        // thread. The limit of 60 s stops a task that never continues.
        SpinWait.SpinUntil(() =>
        {
            clock.Advance(0.1);
            loop.Step();
            return work.IsCompleted;
        }, TimeSpan.FromSeconds(60));
        // An assertion that fails inside the task shows up here, before the plain check of
        // completion.
        Assert.Null(work.Exception);
        Assert.True(work.IsCompleted);

        async Task Work()
        {
            var start = Time.Now;
            await Frame.Delay(0.25);
            // Delays end only at a frame: with frames of 0.1 s, 0.25 s are over in the third, at
            // 0.3.
            Assert.Equal(0.3, Time.Now - start, 3);
            await Frame.ToThreadPool();
            Assert.NotEqual(thread, Environment.CurrentManagedThreadId);
            await Frame.ToMainThread();
            Assert.Equal(thread, Environment.CurrentManagedThreadId);
        }
    }

    [Fact]
    public void A_destroyed_object_equals_null_and_its_children_are_destroyed()
    {
        var parent = new SceneObject("parent");
        var child = new SceneObject("child", parent.Transform);
        parent.Destroy();
        // Destroy takes effect during the next step, and until then the child still counts as
        // alive.
        Assert.True(child != null);
        loop.Step();
        Assert.True(child == null);
        // The variable still refers to an object that merely compares equal to null. Alive turns
        // it into a real null, on which ?. stops.
        Assert.Null(child.Alive()?.Name);
    }

    [Fact]
    public void A_new_parent_keeps_the_world_pose()
    {
        var parent = new SceneObject("parent").Transform;
        parent.SetPose(new Vector3(10, 0, 0), Angles.ToRotation(new Vector3(0, 90, 0)));
        var child = new SceneObject("child").Transform;
        child.SetPose(new Vector3(1, 2, 3), Angles.ToRotation(new Vector3(0, 45, 0)));
        child.SetParent(parent);
        Assert.Equal(0, Vector3.Distance(new Vector3(1, 2, 3), child.Position), 4);
        Assert.Equal(45, child.WorldAngles.Y, 3);
        // The parent is turned by 90, so the local angle is 45 - 90 = -45, given as 315.
        Assert.Equal(315, child.LocalAngles.Y, 3);
        parent.Position += Vector3.UnitX;
        Assert.Equal(0, Vector3.Distance(new Vector3(2, 2, 3), child.Position), 4);
    }

    sealed class Recorder : Behaviour
    {
        /// <summary>
        /// The test puts its own list here after Add. Start runs only in the first step, so its
        /// entry lands in that list.
        /// </summary>
        public List<string> Log = [];

        protected override void Start() => Log.Add("start");

        protected override void FixedUpdate() => Log.Add($"fixed {Time.Now:0.00}");

        protected override void Update() => Log.Add($"update {Time.Now:0.00}");

        protected override void LateUpdate() => Log.Add("late");
    }

    [Fact]
    public void The_loop_keeps_to_the_frame_limit()
    {
        var clock = new SystemClock();
        var limited = new GameLoop(clock) { FrameLimit = 100 };
        var frames = 0;
        limited.ReadInput += () =>
        {
            if (++frames == 20)
                limited.Quit();
        };
        limited.Run();
        // At 100 frames a second, 20 frames have 19 gaps of 10 ms between them, thus 0.19 s.
        Assert.True(clock.Now >= 0.19, $"20 frames took {clock.Now} s");
    }

    /// <summary>A clock on which each reading takes 3 ms, as on a busy machine.</summary>
    sealed class SlowClock : IClock
    {
        double now;

        /// <summary>
        /// The time moves on between two readings, so a moment that was still ahead at the first
        /// can be past at the second.
        /// </summary>
        public double Now => now += 0.003;
    }

    [Fact]
    public void The_loop_never_waits_for_a_time_that_has_passed()
    {
        var loop = new GameLoop(new SlowClock()) { FrameLimit = 100 };
        loop.ReadInput += () =>
        {
            if (Time.Frame > 50)
                loop.Quit();
        };
        // The test passes if Run returns without an exception.
        loop.Run();
    }
}
