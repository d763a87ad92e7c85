/*
 * Checks the order in which managers are updated and shut down, and that one which throws does not
 * disturb the rest. Most managers here write their calls into a shared static list; the local
 * Frame empties it, advances the clock, runs the loop once and returns a copy. Faults arrive
 * through the log instead.
 */
namespace GameTests;

public class ManagerTests
{
    static readonly List<string> calls = [];
    readonly ManualClock clock = new();

    [Fact]
    public async Task Managers_are_updated_by_priority_and_a_fault_does_not_affect_others()
    {
        var faults = new List<string>();
        Log.Written += (level, text, _) => faults.Add(text);
        var loop = new GameLoop(clock);
        var center = ManagerCenter.CreateInstance();
        await Late.CreateInstance();
        await Broken.CreateInstance();
        await Early.CreateInstance();
        // A second instance is refused with null.
        Assert.Null(await Early.CreateInstance());

        // Early was created last but has priority 1, so it goes ahead of Late, which has 100.
        Assert.Equal(["fixed 1", "fixed 100", "1", "100", "late 1", "late 100"], Frame());
        Early.Spawn = true;
        // Early creates Spawned in the middle of this frame's updates, so the new manager's update
        // is looked for in the next frame.
        Frame();
        Assert.Contains("spawned 100", Frame());
        // Three frames have failed, yet each kind of update is logged once: frame 2 and frame 3
        // are missing.
        Assert.Equal(["Broken: frame 1", "Broken: always"], faults);

        calls.Clear();
        center.Object.DestroyNow();
        // Shutdown runs in reverse, and Broken counts as gone even though its OnShutdown throws.
        Assert.Equal(["down 100", "down 1"], calls);
        Assert.False(Early.IsInstanced);
        Assert.False(Broken.IsInstanced);

        List<string> Frame()
        {
            calls.Clear();
            clock.Advance(0.04);
            loop.Step();
            return [.. calls];
        }
    }

    class Recorder<T> : BaseManager<T> where T : Recorder<T>, new()
    {
        protected override void OnUpdate(float deltaTime) => calls.Add($"{Priority}");

        protected override void OnLateUpdate() => calls.Add($"late {Priority}");

        protected override void OnFixedUpdate() => calls.Add($"fixed {Priority}");

        protected override void OnShutdown() => calls.Add($"down {Priority}");
    }

    sealed class Late : Recorder<Late>;

    sealed class Early : Recorder<Early>
    {
        public static bool Spawn;

        public override int Priority => ManagerPriority.Tavro;

        protected override void OnUpdate(float deltaTime)
        {
            base.OnUpdate(deltaTime);
            if (Spawn)
                Spawned.CreateInstance().Forget();
            Spawn = false;
        }
    }

    sealed class Spawned : BaseManager<Spawned>
    {
        protected override void OnUpdate(float deltaTime) => calls.Add($"spawned {Priority}");
    }

    sealed class Broken : BaseManager<Broken>
    {
        int frame;

        protected override void OnUpdate(float deltaTime) => throw new InvalidOperationException($"frame {++frame}");

        protected override void OnLateUpdate() => throw new InvalidOperationException("always");

        protected override void OnShutdown() => throw new InvalidOperationException("to the end");
    }
}
